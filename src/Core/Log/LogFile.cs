using System.Text.RegularExpressions;
using Quenvar.Build;
using Quenvar.ErrorTracker;

namespace Quenvar.Log;

/// <summary>
/// Writes warnings and errors to "lirra.log" in a folder until it is disposed: without secrets, at a bounded rate and to a bounded size.
/// A full file becomes "lirra.old.log". Until then <see cref="QVLogger"/> is enabled from warnings up: it says why a connection ended.
/// </summary>
public sealed partial class LogFile : IDisposable
{
    public const int MaxBytes = 1 << 20, EntriesPerMinute = 120;

    readonly Lock gate = new();
    readonly LogLimiter limiter = new(new() { MessageOverDurationTime = 60, MessageOverDurationLimit = EntriesPerMinute });
    readonly string path;
    readonly TextWriter? echo;
    readonly (bool IsEnabled, LogLevel Level, LogLevel StackTraceLevel) loggerBefore =
        (QVLogger.IsEnabled(), QVLogger.GetAcceptableLogLevel(), QVLogger.GetAcceptableStackTraceLevel());
    int skipped;

    /// <param name="echo">Gets the same entries, such as the console.</param>
    public LogFile(string folder, TextWriter? echo = null)
    {
        path = Path.Combine(folder, "lirra.log");
        this.echo = echo;
        SetUpLogger((true, LogLevel.Warning, LogLevel.Error));
        Append($"Lirra {BuildInfo.GetBuildNumber()} starts on {System.Runtime.InteropServices.RuntimeInformation.OSDescription}");
        EngineLog.MessageReceived += Write;
    }

    /// <summary>Passwords, secrets and tickets are long hexadecimal numbers, or stand behind their names. Player ids are shorter.</summary>
    [GeneratedRegex("""[0-9a-f]{40,}|(?<=(secret|passwd|password|signature|ticket|\bkey|\biv)\\?"?\s?[:=]\s?\\?"?)[^\s"&,\\]+""",
        RegexOptions.IgnoreCase)]
    private static partial Regex Secret { get; }

    public static string HideSecrets(string text) => Secret.Replace(text, "***");

    void Write(string message, string stackTrace, EngineLogType type)
    {
        if (type == EngineLogType.Log)
            return;
        lock (gate)
        {
            if (!limiter.CheckLimit())
            {
                skipped++;
                return;
            }
            // A warning or an error names its cause, such as a lost connection. The others are faults of the program.
            var trace = type is EngineLogType.Warning or EngineLogType.Error ? "" : stackTrace;
            var entry = HideSecrets($"{type}: {message}\n{trace}".TrimEnd());
            if (skipped > 0)
                entry = $"({skipped} entries were left out) {entry}";
            skipped = 0;
            echo?.WriteLine(entry);
            Append(entry);
        }
    }

    void Append(string entry)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            if (new FileInfo(path) is { Exists: true, Length: > MaxBytes })
                File.Move(path, Path.ChangeExtension(path, "old.log"), overwrite: true);
            File.AppendAllText(path, $"{DateTime.UtcNow:u} {entry}\n");
        }
        catch (Exception failure) when (FileWrapper.IsDiskFault(failure))
        {
            // The code that saves the player's files reports a full or read-only disk.
        }
    }

    static void SetUpLogger((bool IsEnabled, LogLevel Level, LogLevel StackTraceLevel) state)
    {
        QVLogger.SetEnable(state.IsEnabled);
        QVLogger.SetAcceptableLogLevel(state.Level);
        QVLogger.SetAcceptableStackTraceLevel(state.StackTraceLevel);
    }

    public void Dispose()
    {
        EngineLog.MessageReceived -= Write;
        SetUpLogger(loggerBefore);
    }
}
