using Microsoft.Data.Sqlite;

namespace Quenvar.Lirra.Server;

/// <summary>The SQLite file of a store. Statements are prepared once, and name their parameters $1, $2 and so on.</summary>
sealed class Database(string path) : IDisposable
{
    static readonly TimeSpan checkpointInterval = TimeSpan.FromSeconds(.25), copyCheckInterval = TimeSpan.FromSeconds(30);

    /// <summary>
    /// Under steady writes a background checkpoint never catches up, and the log cannot start over. At this size the writer itself
    /// moves the little that is left.
    /// </summary>
    const int MaxLogPages = 8192, MaxLogBytes = 64 << 20;

    /// <summary>Room for the indexes of a large server; a small store takes only what it needs.</summary>
    const int CacheKilobytes = 64 << 10;

    readonly CancellationTokenSource stop = new();
    readonly Dictionary<string, SqliteCommand> commands = [];
    readonly SqliteConnection connection = Open(path);
    readonly Lock flushGate = new();
    readonly string logPath = $"{path}-wal";
    Task flush = Task.CompletedTask, upkeep = Task.CompletedTask;
    bool isInTransaction;
    long commits, flushedCommits;

    /// <summary>Prepares the file for a server that writes all the time, and copies it once a day.</summary>
    /// <param name="clock">Dates the copies.</param>
    public void StartUpkeep(StoreCopies copies, ServerClock clock)
    {
        // The write-ahead log inherits these rights.
        KeepPrivate(path);
        // A commit survives a kill at once, and a power cut after FlushToDisk. Free pages are cleared, for StorePages.
        Prepare($"""
            pragma journal_mode=wal; pragma synchronous=normal; pragma secure_delete=on; pragma cache_size=-{CacheKilobytes};
            pragma wal_autocheckpoint={MaxLogPages}; pragma journal_size_limit={MaxLogBytes}
            """, []).ExecuteNonQuery();
        upkeep = Task.WhenAll(Task.Run(Checkpoint), Repeat(copyCheckInterval, () => copies.MakeDaily(clock.Now, stop.Token)));
    }

    /// <summary>The number of the last upgrade that was applied. Setting it is part of the open transaction.</summary>
    public int Version
    {
        get => (int)(long)Scalar("pragma user_version")!;
        set => Write($"pragma user_version={value}");
    }

    /// <summary>Whether the open transaction has changed something.</summary>
    public bool HasWritten { get; private set; }

    /// <summary>Runs a statement that changes something. The first one begins a transaction.</summary>
    public void Write(string sql, params ReadOnlySpan<object> values)
    {
        Begin();
        HasWritten = true;
        Prepare(sql, values).ExecuteNonQuery();
    }

    /// <summary>Outside a transaction, each read locks and unlocks the file by itself.</summary>
    public void Begin()
    {
        if (!isInTransaction)
            Prepare("begin", []).ExecuteNonQuery();
        isInTransaction = true;
    }

    public void Commit()
    {
        if (HasWritten)
            NumberCommit();
        if (isInTransaction)
            Prepare("commit", []).ExecuteNonQuery();
        if (HasWritten)
            Interlocked.Increment(ref commits);
        isInTransaction = HasWritten = false;
    }

    /// <summary>Writes the number into the first page, for <see cref="StoreLog"/>.</summary>
    void NumberCommit()
    {
        using var pragma = new SqliteCommand($"pragma application_id={(long)Scalar("pragma application_id")! + 1}", connection);
        pragma.ExecuteNonQuery();
    }

    /// <summary>How many transactions have changed something.</summary>
    public long Commits => Interlocked.Read(ref commits);

    /// <summary>
    /// Completes when this many commits are on the disk. Safe on every thread: the next transaction runs meanwhile, and one flush serves
    /// all who wait.
    /// </summary>
    public async ValueTask FlushToDisk(long wanted)
    {
        while (Interlocked.Read(ref flushedCommits) < wanted)
            await JoinFlush();
    }

    /// <summary>The running flush, or a new one. It may have begun too early for the newest commits.</summary>
    Task JoinFlush()
    {
        lock (flushGate)
            return flush = flush.IsCompleted ? Task.Run(Flush, stop.Token) : flush;
    }

    void Flush()
    {
        var covered = Commits;
        using var log = File.OpenHandle(logPath, FileMode.Open, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete);
        RandomAccess.FlushToDisk(log);
        Interlocked.Exchange(ref flushedCommits, covered);
    }

    /// <summary>Drops what was written since the last commit.</summary>
    public void Rollback()
    {
        // SQLite has rolled back by itself after some errors, such as a full disk.
        if (isInTransaction && SQLitePCL.raw.sqlite3_get_autocommit(connection.Handle) == 0)
            Prepare("rollback", []).ExecuteNonQuery();
        isInTransaction = HasWritten = false;
    }

    /// <summary>The first column of the first row; null without rows.</summary>
    public object? Scalar(string sql, params ReadOnlySpan<object> values) => Prepare(sql, values).ExecuteScalar();

    /// <summary>Reads rows as they are enumerated. The same statement cannot run again meanwhile.</summary>
    public IEnumerable<T> Rows<T>(Func<SqliteDataReader, T> read, string sql, params object[] values)
    {
        using var reader = Prepare(sql, values).ExecuteReader();
        while (reader.Read())
            yield return read(reader);
    }

    SqliteCommand Prepare(string sql, ReadOnlySpan<object> values)
    {
        if (!commands.TryGetValue(sql, out var command))
        {
            commands[sql] = command = new(sql, connection);
            for (var i = 1; i <= values.Length; i++)
                command.Parameters.Add(new() { ParameterName = $"${i}" });
        }
        for (var i = 0; i < values.Length; i++)
            command.Parameters[i].Value = values[i];
        return command;
    }

    /// <summary>A store holds the players' keys, so only its owner may read it.</summary>
    public static void KeepPrivate(string path)
    {
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(path, UnixFileMode.UserRead | UnixFileMode.UserWrite);
    }

    public static SqliteConnection Open(string path)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        connection.Open();
        return connection;
    }

    /// <summary>Moves the write-ahead log into the file, on a connection of its own so that no request waits for it.</summary>
    async Task Checkpoint()
    {
        using var own = Open(path);
        using var checkpoint = new SqliteCommand("pragma wal_checkpoint(passive)", own);
        await Repeat(checkpointInterval, () => checkpoint.ExecuteNonQuery());
    }

    async Task Repeat(TimeSpan interval, Action step)
    {
        using var timer = new PeriodicTimer(interval);
        try
        {
            while (await timer.WaitForNextTickAsync(stop.Token).ConfigureAwait(false))
                SafeInvoke.Invoke(step);
        }
        catch (OperationCanceledException)
        {
            // Closing the last connection makes the final checkpoint.
        }
    }

    public void Dispose()
    {
        stop.Cancel();
        upkeep.Wait();
        connection.Dispose();
    }
}

/// <summary>The store was written by a later version of the game, whose documents this one would damage.</summary>
public sealed class NewerStoreException(string path, int version, int highestVersion) : Exception(
    $"The saved game in {path} was made by a newer Lirra (store version {version}; this one reads up to {highestVersion}). " +
    "It was left as it is. Open it with the newer Lirra, or name another place with --folder.");
