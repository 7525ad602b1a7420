using Quenvar.Json;

namespace Quenvar.Backend;

/// <summary>Who wants to hear of one pushed event, and in which record it comes.</summary>
abstract class EventListeners
{
    public abstract object? ReadModel(ReadOnlySpan<byte> json);
    public abstract void Tell(object? model);
}

sealed class EventListeners<T> : EventListeners where T : class
{
    Action<T>[] listeners = [];

    public void Add(Action<T> listener) => listeners = [.. listeners, listener];

    public void Remove(Action<T> listener)
    {
        var place = Array.IndexOf(listeners, listener);
        listeners = [.. listeners.Where((_, i) => i != place)];
    }

    public override object? ReadModel(ReadOnlySpan<byte> json) => typeof(T) == typeof(NoData) ? new NoData()
        : JsonText.Read<T>(json) ?? throw new FormatException("Error parsing server response to model data format!");

    /// <summary>Those who listened when the event came hear it, whatever one of them does meanwhile.</summary>
    public override void Tell(object? model)
    {
        foreach (var listener in listeners)
            SafeInvoke.Invoke(() => listener((T)model!));
    }
}
