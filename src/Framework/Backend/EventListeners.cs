using Quenvar.Json;

namespace Quenvar.Backend;

/// <summary>The listeners of one pushed event, and the type of its record.</summary>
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

    /// <summary>Calls all current listeners, even if one of them adds or removes listeners meanwhile.</summary>
    public override void Tell(object? model)
    {
        foreach (var listener in listeners)
            SafeInvoke.Invoke(() => listener((T)model!));
    }
}
