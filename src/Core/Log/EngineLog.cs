using System.Runtime.CompilerServices;

namespace Quenvar.Log;

/// <summary>Kinds of engine log entries.</summary>
public enum EngineLogType { Error, Assert, Warning, Log, Exception }

/// <summary>The engine's log: passes each entry to the listeners, on the thread that wrote it.</summary>
public static class EngineLog
{
    const int MaxMessageLength = 8000;

    /// <summary>Message, stack trace and kind of each entry.</summary>
    public static event Action<string, string, EngineLogType>? MessageReceived;

    public static void Info(string message) => Write(EngineLogType.Log, message);
    public static void Warning(string message) => Write(EngineLogType.Warning, message);
    public static void Error(string message) => Write(EngineLogType.Error, message);
    public static void Exception(Exception exception) =>
        Write(EngineLogType.Exception, $"{exception.GetType().Name}: {exception.Message}", exception.StackTrace);

    [MethodImpl(MethodImplOptions.NoInlining)]
    public static void Write(EngineLogType type, string message, string? stackTrace = null)
    {
        if (MessageReceived is not { } listeners)
            return;
        // A message may quote input of any length.
        if (message.Length > MaxMessageLength)
            message = $"{message.AsSpan(0, MaxMessageLength)}... ({message.Length} characters)";
        stackTrace ??= type is EngineLogType.Log ? "" : Environment.StackTrace;
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(message, stackTrace, type);
            }
            catch (Exception failure)
            {
                // An exception in a listener must not reach the other listeners or the caller.
                Console.Error.WriteLine(failure);
            }
        }
    }
}
