namespace Quenvar.Collections;

/// <summary>The result of a function that began to run on another thread when this was made.</summary>
public sealed class Future<T>(Func<T> func)
{
    readonly Task<T> task = Task.Run(func);

    public bool IsDone => task.IsCompleted;

    /// <summary>Waits for the result; rethrows the function's exception each time.</summary>
    public T Value => task.GetAwaiter().GetResult();
}
