/*
 * Subscribes to the engine's log on construction and queues the message of each fault, without its
 * stack trace, until Dispose unsubscribes.
 */
using System.Collections.Concurrent;

namespace Quenvar.Log;

/// <summary>Collects the errors, exceptions and failed assertions of every thread until it is disposed.</summary>
public sealed class FaultLog : IDisposable
{
    /// <summary>
    /// Concurrent because entries can arrive from several threads while another reads; the messages
    /// stay readable after disposal.
    /// </summary>
    readonly ConcurrentQueue<string> faults = [];

    public FaultLog() => EngineLog.MessageReceived += Keep;

    public bool IsEmpty => faults.IsEmpty;

    public static bool IsFault(EngineLogType type) => type is EngineLogType.Error or EngineLogType.Assert or EngineLogType.Exception;

    void Keep(string message, string stackTrace, EngineLogType type)
    {
        if (IsFault(type))
            faults.Enqueue(message);
    }

    public override string ToString() => string.Join('\n', faults);
    public void Dispose() => EngineLog.MessageReceived -= Keep;
}
