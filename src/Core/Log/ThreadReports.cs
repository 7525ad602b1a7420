using System.Collections;

namespace Quenvar.Log;

/// <summary>Collects the warnings and errors that this thread writes to the engine's log, until it is disposed.</summary>
public sealed class ThreadReports : IReadOnlyList<string>, IDisposable
{
    readonly int thread = Environment.CurrentManagedThreadId;
    readonly List<string> messages = [];

    public ThreadReports() => EngineLog.MessageReceived += Keep;

    public int Count => messages.Count;
    public string this[int index] => messages[index];

    void Keep(string message, string stackTrace, EngineLogType type)
    {
        if (type != EngineLogType.Log && Environment.CurrentManagedThreadId == thread)
            messages.Add(message);
    }

    public IEnumerator<string> GetEnumerator() => messages.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    public void Dispose() => EngineLog.MessageReceived -= Keep;
}
