namespace Quenvar.Utilities;

/// <summary>An event that can be passed as an argument, so that a component can follow it for as long as it lives.</summary>
public abstract class SignalSource
{
    /// <summary>Calls the listener each time the signal is raised, until the result is disposed.</summary>
    public abstract IDisposable Listen(Action listener);
}

/// <summary>A signal without a value.</summary>
public sealed class Signal : SignalSource
{
    Action? listeners;

    public override IDisposable Listen(Action listener)
    {
        listeners += listener;
        return new Subscription(() => listeners -= listener);
    }

    public void Raise() => listeners?.Invoke();
}

/// <summary>A signal that carries a value.</summary>
public sealed class Signal<T> : SignalSource
{
    Action<T>? listeners;

    public override IDisposable Listen(Action listener) => Listen(_ => listener());

    public IDisposable Listen(Action<T> listener)
    {
        listeners += listener;
        return new Subscription(() => listeners -= listener);
    }

    public void Raise(T value) => listeners?.Invoke(value);
}

/// <summary>Runs an action when it is first disposed.</summary>
public sealed class Subscription(Action end) : IDisposable
{
    Action? end = end;

    public void Dispose() => Interlocked.Exchange(ref end, null)?.Invoke();
}
