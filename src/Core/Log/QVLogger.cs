using System.Collections.Concurrent;
using System.Drawing;

namespace Quenvar.Log;

public enum LogLevel { Verbose = 10, Info = 20, Warning = 30, Error = 40 }

/// <summary>The parts of the program that write to the log; a mask selects which are shown.</summary>
[Flags]
public enum LogChannel
{
    None = 0,
    Backend = 1 << 0, Analytics = 1 << 1, InAppPurchase = 1 << 2, Authentication = 1 << 3,
    FileAndCache = 1 << 4, AssetBundle = 1 << 5, GameState = 1 << 6, GameScene = 1 << 7,
    BuildService = 1 << 8, Notification = 1 << 9, ResourceManager = 1 << 10, Utility = 1 << 11,
    Dialog = 1 << 12, Sound = 1 << 13, Channel15 = 1 << 14, Channel16 = 1 << 15,
    GameChannel1 = 1 << 16, GameChannel2 = 1 << 17, GameChannel3 = 1 << 18, GameChannel4 = 1 << 19,
    GameChannel5 = 1 << 20, GameChannel6 = 1 << 21, GameChannel7 = 1 << 22, GameChannel8 = 1 << 23,
    GameChannel9 = 1 << 24, GameChannel10 = 1 << 25, GameChannel11 = 1 << 26, GameChannel12 = 1 << 27,
    GameChannel13 = 1 << 28, GameChannel14 = 1 << 29, GameChannel15 = 1 << 30, GameChannel16 = 1 << 31,
    All = -1,
}

/// <summary>One entry of the history.</summary>
public sealed record QVLogData(int ID, string Message, LogLevel Level, DateTime Time);

/// <summary>
/// The log of the log console: filtered by its settings, with a bounded history, to which the console adds what reaches the engine's log.
/// Only traces that the console switches on are written here; whatever went wrong is written to <see cref="EngineLog"/>.
/// </summary>
public static class QVLogger
{
    static readonly Lock gate = new();
    static readonly LinkedList<QVLogData> history = [];
    static readonly ConcurrentDictionary<LogChannel, Color> colors = [];
    static bool isEnabled;
    static LogLevel acceptLevel;
    static LogChannel acceptChannel = LogChannel.All;
    static LogLevel stackTraceLevel = LogLevel.Warning;
    static int maximumLogCount = 255;
    static int nextID;

    /// <summary>This thread passes an entry on to the engine's log, which must not add it to the history again.</summary>
    [ThreadStatic] static bool isForwarding;

    public static event Action<int, LogLevel, string>? LogAdded;
    public static event Action<int>? LogRemoved;
    public static event Action? LogCleared;
    public static event Action<int>? MaximumLogCountChanged;

    /// <summary>While a restart runs, entries are forwarded but not kept.</summary>
    public static bool IsHistoryPaused { get; set; }

    public static void Log(LogLevel level, LogChannel channel, string message)
    {
        if (!isEnabled || (channel & acceptChannel) == 0 || level < acceptLevel)
            return;
        var stackTrace = level >= stackTraceLevel ? GetStackTrace() : "";
        var isKnown = Enum.IsDefined(level);
        if (isKnown)
            Remember(level, message, stackTrace);
        isForwarding = true;
        if (!isKnown)
            EngineLog.Error("Incorrect Log Level");
        EngineLog.Write(level switch
        {
            LogLevel.Verbose or LogLevel.Info => EngineLogType.Log,
            LogLevel.Warning => EngineLogType.Warning,
            _ => EngineLogType.Error,
        }, message, stackTrace);
        isForwarding = false;
    }

    /// <summary>Adds an entry of the engine's log to the history, unless it comes from here.</summary>
    public static void AddEngineEntry(string message, string stackTrace, EngineLogType type)
    {
        if (!isForwarding)
            Remember(type switch { EngineLogType.Log => LogLevel.Info, EngineLogType.Warning => LogLevel.Warning, _ => LogLevel.Error },
                message, stackTrace);
    }

    static void Remember(LogLevel level, string message, string stackTrace)
    {
        if (IsHistoryPaused)
            return;
        message = $"{message}\n{stackTrace}".TrimEnd();
        List<int> removed = [];
        QVLogData added;
        lock (gate)
        {
            while (history.Count >= maximumLogCount)
            {
                removed.Add(history.First!.Value.ID);
                history.RemoveFirst();
            }
            added = new(nextID++, message, level, DateTime.Now);
            history.AddLast(added);
        }
        foreach (var id in removed)
            LogRemoved?.Invoke(id);
        LogAdded?.Invoke(added.ID, level, message);
    }

    public static void SetEnable(bool enable) => isEnabled = enable;
    public static bool IsEnabled() => isEnabled;
    public static void SetAcceptableLogLevel(LogLevel level) => acceptLevel = level;
    public static LogLevel GetAcceptableLogLevel() => acceptLevel;
    public static void SetAcceptableLogChannel(LogChannel channel) => acceptChannel = channel;
    public static void AddAcceptableLogChannel(LogChannel channel) => acceptChannel |= channel;
    public static void RemoveAcceptableLogChannel(LogChannel channel) => acceptChannel &= ~channel;
    public static LogChannel GetAcceptableLogChannel() => acceptChannel;
    public static void SetAcceptableStackTraceLevel(LogLevel level) => stackTraceLevel = level;
    public static LogLevel GetAcceptableStackTraceLevel() => stackTraceLevel;
    public static int GetMaximumLogCount() => maximumLogCount;

    /// <summary>Bounds the history; a bound below 1 could hold nothing and is refused.</summary>
    public static void SetMaximumLogCount(int count)
    {
        if (!Check.That(count >= 1, $"The log must hold at least one entry, not {count}"))
            return;
        maximumLogCount = count;
        MaximumLogCountChanged?.Invoke(count);
    }

    public static IReadOnlyList<QVLogData> GetAllLogs()
    {
        lock (gate)
            return [.. history];
    }

    public static IReadOnlyList<QVLogData> GetAllLogsByLevel(LogLevel level) => [.. GetAllLogs().Where(log => log.Level == level)];
    public static string GetAllLogsAsText() => AsText(GetAllLogs());
    public static string GetAllLogsByLevelAsText(LogLevel level) => AsText(GetAllLogsByLevel(level));

    /// <summary>Without secrets, since the text is mailed and saved.</summary>
    static string AsText(IEnumerable<QVLogData> logs) => LogFile.HideSecrets(logs.Select(log => log.Message).GetPrettyString());

    public static void SaveLog(string path) => FileWrapper.Save(path, GetAllLogsAsText());
    public static void SaveLogByLevel(string path, LogLevel level) => FileWrapper.Save(path, GetAllLogsByLevelAsText(level));

    public static void ClearLog()
    {
        lock (gate)
        {
            history.Clear();
            nextID = 0;
        }
        LogCleared?.Invoke();
    }

    public static void SetColor(LogChannel channel, Color color) => colors[channel] = color;

    public static string GetColoredString(string text, LogChannel channel) =>
        colors.TryGetValue(channel, out var color) ? $"<color=#{color.R:X2}{color.G:X2}{color.B:X2}>{text}</color>" : text;

    /// <summary>The call stack without the logger's own frames.</summary>
    public static string GetStackTrace() => new System.Diagnostics.StackTrace(2, true).ToString();
}
