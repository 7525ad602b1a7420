/*
 * Checks the log file and the log history in memory. Both tests work on the static QVLogger, so
 * each clears it and the second puts back the settings and handlers it changes.
 */
namespace Quenvar.Tests;

/// <summary>Alone, because the log belongs to the whole process.</summary>
[CollectionDefinition(DisableParallelization = true)]
[Collection<LogFileTests>]
public sealed class LogFileTests
{
    [Fact]
    public void The_file_says_why_without_secrets_and_a_flood_stays_small()
    {
        var folder = Directory.CreateTempSubdirectory("lirra-");
        using (new LogFile(folder.FullName))
        {
            // With two dollar signs only double braces insert a value, so the JSON braces are
            // plain text. Three things must be masked: the JSON value, the query value and the run
            // of 64 letters.
            QVLogger.Log(LogLevel.Warning, LogChannel.Backend,
                $$"""The connection ended: {"secret":"sesame"} ?passwd=open {{new string('a', 64)}}""");
            // 100 million characters in all, which must still fit into MaxBytes.
            for (var i = 0; i < 1000; i++)
                EngineLog.Warning(new string('z', 100_000));
        }
        QVLogger.ClearLog();
        // Read only after the using block has closed the log.
        var text = string.Concat(folder.GetFiles().Select(file => File.ReadAllText(file.FullName)));
        folder.Delete(recursive: true);
        Assert.Contains("""The connection ended: {"secret":"***"} ?passwd=*** ***""", text);
        Assert.InRange(text.Length, 0, LogFile.MaxBytes);
    }

    [Fact]
    public void The_history_loses_its_oldest_entries_and_holds_each_only_once()
    {
        var (maximum, changes) = (QVLogger.GetMaximumLogCount(), new List<string>());
        void OnAdded(int id, LogLevel level, string message) => changes.Add($"+{id} {message}");
        void OnRemoved(int id) => changes.Add($"-{id}");
        QVLogger.ClearLog();
        QVLogger.SetMaximumLogCount(2);
        QVLogger.SetEnable(true);
        QVLogger.LogAdded += OnAdded;
        QVLogger.LogRemoved += OnRemoved;
        // Brings engine messages into the history. An entry made by QVLogger itself must not
        // return this way, or "a" would be listed twice.
        EngineLog.MessageReceived += QVLogger.AddEngineEntry;
        QVLogger.Log(LogLevel.Info, LogChannel.Sound, "a");
        QVLogger.Log(LogLevel.Info, LogChannel.None, "never");
        EngineLog.Info("b");
        QVLogger.Log(LogLevel.Verbose, LogChannel.Sound, "c");
        EngineLog.MessageReceived -= QVLogger.AddEngineEntry;
        QVLogger.LogAdded -= OnAdded;
        QVLogger.LogRemoved -= OnRemoved;
        QVLogger.SetEnable(false);
        QVLogger.SetMaximumLogCount(maximum);
        QVLogger.ClearLog();
        // "never" takes no number, as its channel is None. With room for two, "a" leaves before
        // "c" is announced.
        Assert.Equal(["+0 a", "+1 b", "-0", "+2 c"], changes);
    }
}
