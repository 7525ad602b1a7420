using System.Globalization;
using Quenvar.DeviceManagement;

namespace Quenvar.ErrorTracker;

/// <summary>
/// Hands every error, failed assertion and exception of the engine's log to the trackers, from any thread and not too often.
/// </summary>
public static class ErrorTrackerManager
{
    static readonly Lock gate = new();
    static volatile ErrorTrackerBase[] trackers = [];
    static volatile LogLimiter limiter = new(new());
    static bool isInitialized;
    static bool isLowMemoryLogged;

    public static ErrorTrackerUser UserData { get; } = new();

    /// <summary>Describes the machine in a report of low memory; a line for each figure.</summary>
    public static string DeviceInfo { get; set; } = "";

    /// <summary>The server's clock, once there is a server; read on any thread.</summary>
    public static Func<DateTime>? ServerTime { get; set; }

    /// <summary>Starts listening to the log. Only the first call of a process counts: a restart of the game keeps the trackers.</summary>
    public static void Initialize(ErrorTrackerSettings settings)
    {
        lock (gate)
        {
            if (isInitialized)
                return;
            isInitialized = true;
        }
        limiter = new(settings);
        if (settings.DSN.Length > 0)
            AddErrorTracker(new CrashReportErrorTracker(new(settings.DSN), UserData));
        EngineLog.MessageReceived += OnLogMessageReceived;
        MemoryWatch.LowMemory += OnLowMemory;
    }

    public static void AddErrorTracker(ErrorTrackerBase tracker)
    {
        lock (gate)
            trackers = [.. trackers, tracker];
    }

    public static void Log(string message, string stackTrace, EngineLogType type)
    {
        var note = !limiter.CheckLimit() ? "Skipping over limit error(s)"
            : !limiter.CheckDuplicate(message) ? "Skipping duplicated error(s): " + message
            : null;
        if (note == null)
        {
            if (stackTrace.Length == 0)
                stackTrace = Environment.StackTrace;
            foreach (var tracker in trackers)
                tracker.Log(message, stackTrace, type);
        }
        else if (limiter.CheckDuplicate(note))
        {
            // A warning, because warnings are not reported.
            EngineLog.Warning(note);
        }
    }

    /// <summary>Waits until the pending reports are sent, at most for the timeout. Called before the program ends.</summary>
    public static void Flush(TimeSpan timeout)
    {
        foreach (var tracker in trackers.OfType<CrashReportErrorTracker>())
            tracker.Flush(timeout);
    }

    static void OnLogMessageReceived(string message, string stackTrace, EngineLogType type)
    {
        if (FaultLog.IsFault(type))
            Log(message, stackTrace, type);
    }

    static void OnLowMemory()
    {
        const int Million = 1_000_000;
        var text = string.Create(CultureInfo.InvariantCulture, $"""
            Low Memory, serverTime: {ServerTime?.Invoke() ?? DateTime.MinValue:s}, deviceTime: {DateTime.UtcNow:s}
            device: {DeviceInfo}
            managedMemory {GC.GetTotalMemory(forceFullCollection: false) / Million}MB
            assetMemory {Environment.WorkingSet / Million}MB
            """);
        if (!Interlocked.Exchange(ref isLowMemoryLogged, true))
            Log(text, "", EngineLogType.Exception);
        EngineLog.Warning(text);
    }
}
