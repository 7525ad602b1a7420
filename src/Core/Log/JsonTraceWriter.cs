using System.Diagnostics;
using Quenvar.Collections;

namespace Quenvar.Lirra.Utilities;

/// <summary>Keeps the last steps of reading or writing JSON and logs them when one fails, so that the log shows what led to it.</summary>
public sealed class JsonTraceWriter(int traceSize, TraceLevel traceLevel)
{
    readonly RingBuffer<(TraceLevel Level, string Message)> traces = new(traceSize);

    public TraceLevel LevelFilter => traceLevel;

    public void Trace(TraceLevel level, string message, Exception? exception = null)
    {
        lock (traces)
        {
            traces.Add((level, exception == null ? message : $"{message}: {exception.Message}"));
            if (level != TraceLevel.Error)
                return;
            foreach (var trace in traces)
                QVLogger.Log(GetLogLevel(trace.Level), LogChannel.Utility, trace.Message);
            traces.Clear();
        }
    }

    public static LogLevel GetLogLevel(TraceLevel level) => level switch
    {
        TraceLevel.Error => LogLevel.Error,
        TraceLevel.Warning => LogLevel.Warning,
        _ => LogLevel.Info,
    };
}
