namespace Quenvar.Engine;

public sealed partial class World
{
    int pendingWork;

    /// <summary>The 3D scene that fills the window behind the interface; null for none.</summary>
    public Stage? Stage { get; set; }

    /// <summary>Set in each frame in which the interface hides the whole stage, which is then not drawn.</summary>
    public bool IsStageCovered { get; set; }

    /// <summary>Registers work on another thread whose result will be shown, so that a screenshot can wait for it.</summary>
    public T Expect<T>(T work) where T : Task
    {
        // Only counted: a list of the tasks would keep their results, such as whole arenas, in memory.
        Interlocked.Increment(ref pendingWork);
        work.ContinueWith(_ => Interlocked.Decrement(ref pendingWork), TaskScheduler.Default);
        return work;
    }

    /// <summary>True when all registered work is done, and no photo or posted action is waiting.</summary>
    public bool IsComplete => Volatile.Read(ref pendingWork) == 0 && Photos.Count == 0 && posted.IsEmpty;
}
