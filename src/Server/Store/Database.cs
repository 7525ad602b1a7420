using Microsoft.Data.Sqlite;

namespace Quenvar.Lirra.Server;

/// <summary>The SQLite file of the store. Statements are prepared once, and name their parameters $1, $2 and so on.</summary>
sealed class Database : IDisposable
{
    static readonly TimeSpan checkpointInterval = TimeSpan.FromSeconds(10);

    /// <summary>SQLite's error code for a file that something else has overwritten.</summary>
    const int NotADatabase = 26;

    readonly CancellationTokenSource stop = new();
    readonly Dictionary<string, SqliteCommand> commands = [];
    readonly SqliteConnection connection;
    readonly Task checkpoints;
    bool isInTransaction;

    /// <summary>Throws <see cref="NewerStoreException"/>, before anything is written, when the file's version is higher.</summary>
    public Database(string path, int highestVersion)
    {
        connection = OpenOrBeginAnew(path, highestVersion);
        // It holds the players' keys. The write-ahead log inherits these rights.
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(path, UnixFileMode.UserRead | UnixFileMode.UserWrite);
        // Synchronous FULL: what was answered survives a power cut too.
        Prepare("pragma journal_mode=wal; pragma synchronous=full; pragma wal_autocheckpoint=0", []).ExecuteNonQuery();
        checkpoints = Task.Run(() => Checkpoint(path));
    }

    /// <summary>The number of the last upgrade that was applied. Setting it is part of the open transaction.</summary>
    public int Version
    {
        get => ReadVersion(connection);
        set => Write($"pragma user_version={value}");
    }

    /// <summary>Runs a statement that changes something. The first one begins a transaction.</summary>
    public void Write(string sql, params ReadOnlySpan<object> values)
    {
        if (!isInTransaction)
            Prepare("begin", []).ExecuteNonQuery();
        isInTransaction = true;
        Prepare(sql, values).ExecuteNonQuery();
    }

    public void Commit()
    {
        if (isInTransaction)
            Prepare("commit", []).ExecuteNonQuery();
        isInTransaction = false;
    }

    /// <summary>Drops what was written since the last commit.</summary>
    public void Rollback()
    {
        // SQLite has rolled back by itself after some errors, such as a full disk.
        if (isInTransaction && SQLitePCL.raw.sqlite3_get_autocommit(connection.Handle) == 0)
            Prepare("rollback", []).ExecuteNonQuery();
        isInTransaction = false;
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

    /// <summary>A file that is no database any more is moved aside: the players can begin anew, and nothing is deleted.</summary>
    static SqliteConnection OpenOrBeginAnew(string path, int highestVersion)
    {
        var connection = Open(path);
        try
        {
            var version = ReadVersion(connection);
            if (version <= highestVersion)
                return connection;
            connection.Dispose();
            throw new NewerStoreException(path, version, highestVersion);
        }
        catch (SqliteException failure) when (failure.SqliteErrorCode == NotADatabase)
        {
            connection.Dispose();
            var aside = $"{path}.damaged-{DateTime.UtcNow:yyyyMMddHHmmss}";
            EngineLog.Error($"The players' records cannot be read and start anew. What was there is kept in {aside}");
            foreach (var part in (string[])["", "-wal", "-shm"])
                if (File.Exists(path + part))
                    File.Move(path + part, aside + part);
            return Open(path);
        }
    }

    static SqliteConnection Open(string path)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        connection.Open();
        return connection;
    }

    static int ReadVersion(SqliteConnection connection)
    {
        using var command = new SqliteCommand("pragma user_version", connection);
        return (int)(long)command.ExecuteScalar()!;
    }

    /// <summary>Moves the write-ahead log into the file, on a connection of its own so that no request waits for it.</summary>
    async Task Checkpoint(string path)
    {
        using var own = Open(path);
        using var checkpoint = new SqliteCommand("pragma wal_checkpoint(passive)", own);
        using var timer = new PeriodicTimer(checkpointInterval);
        try
        {
            while (await timer.WaitForNextTickAsync(stop.Token))
                SafeInvoke.Invoke(() => checkpoint.ExecuteNonQuery());
        }
        catch (OperationCanceledException)
        {
            // Closing the last connection makes the final checkpoint.
        }
    }

    public void Dispose()
    {
        stop.Cancel();
        checkpoints.Wait();
        connection.Dispose();
    }
}

/// <summary>The store was written by a later version of the game, whose documents this one would damage.</summary>
public sealed class NewerStoreException(string path, int version, int highestVersion) : Exception(
    $"The saved game in {path} was made by a newer Lirra (store version {version}; this one reads up to {highestVersion}). " +
    "It was left as it is. Open it with the newer Lirra, or name another place with --folder.");
