using Microsoft.Data.Sqlite;
using System.Text.Json;
using Quenvar.Json;

namespace Quenvar.Lirra.Server;

/// <summary>
/// All state: JSON documents by class and id. Whoever changes one inside <see cref="Run"/> need not say so: what differs
/// at the end is stored, everything or nothing. Not for several threads at once.
/// </summary>
sealed class Documents : IDisposable
{
    static readonly TimeSpan tidyingInterval = TimeSpan.FromSeconds(10);

    /// <summary>What SQLite answers when something else has written over a file.</summary>
    const int NotADatabase = 26;

    readonly CancellationTokenSource stop = new();
    readonly Task tidying;
    readonly SqliteConnection database;
    readonly SqliteCommand select;
    readonly SqliteCommand selectIDs;
    readonly SqliteCommand upsert;
    readonly SqliteCommand delete;

    /// <summary>What the current run has touched; a removed document is null.</summary>
    readonly Dictionary<(string Kind, string ID), (object? Document, byte[] Stored)> touched = [];

    public Documents(string path)
    {
        database = OpenOrBeginAnew(path);
        // FULL: what was answered survives a power cut too.
        Command("pragma synchronous=full").ExecuteNonQuery();
        Command("pragma wal_autocheckpoint=0").ExecuteNonQuery();
        Command("create table if not exists documents (kind text, id text, json blob not null, primary key (kind, id)) without rowid").ExecuteNonQuery();
        select = Command("select json from documents where kind=$kind and id=$id", "$kind", "$id");
        selectIDs = Command("select id from documents where kind=$kind", "$kind");
        upsert = Command("insert into documents values ($kind, $id, $json) on conflict do update set json=$json", "$kind", "$id", "$json");
        delete = Command("delete from documents where kind=$kind and id=$id", "$kind", "$id");
        tidying = Task.Run(() => Tidy(path));
    }

    /// <summary>A file that is no database any more steps aside: the players can begin anew, and nothing is deleted.</summary>
    static SqliteConnection OpenOrBeginAnew(string path)
    {
        var connection = Open(path);
        // It holds the players' keys. Its log takes the same rights.
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(path, UnixFileMode.UserRead | UnixFileMode.UserWrite);
        try
        {
            using var log = connection.CreateCommand();
            log.CommandText = "pragma journal_mode=wal";
            log.ExecuteNonQuery();
            return connection;
        }
        catch (SqliteException failure) when (failure.SqliteErrorCode == NotADatabase)
        {
            connection.Dispose();
            var aside = $"{path}.damaged-{DateTime.UtcNow:yyyyMMddHHmmss}";
            EngineLog.Error($"The players' records cannot be read and start anew. What was there is kept in {aside}");
            foreach (var part in (string[])["", "-wal", "-shm"])
                if (File.Exists(path + part))
                    File.Move(path + part, aside + part);
            return OpenOrBeginAnew(path);
        }
    }

    static SqliteConnection Open(string path)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        connection.Open();
        return connection;
    }

    /// <summary>Moves what was stored from the log to its place. Beside the requests, so that none has to wait for it.</summary>
    async Task Tidy(string path)
    {
        using var connection = Open(path);
        using var tidy = connection.CreateCommand();
        tidy.CommandText = "pragma wal_checkpoint(passive)";
        using var timer = new PeriodicTimer(tidyingInterval);
        try
        {
            while (await timer.WaitForNextTickAsync(stop.Token))
                SafeInvoke.Invoke(() => tidy.ExecuteNonQuery());
        }
        catch (OperationCanceledException)
        {
            // The database tidies up by itself when it is closed.
        }
    }

    SqliteCommand Command(string text, params ReadOnlySpan<string> parameters)
    {
        var command = database.CreateCommand();
        command.CommandText = text;
        foreach (var parameter in parameters)
            command.Parameters.Add(new() { ParameterName = parameter });
        return command;
    }

    static SqliteCommand With(SqliteCommand command, params ReadOnlySpan<object> values)
    {
        for (var i = 0; i < values.Length; i++)
            command.Parameters[i].Value = values[i];
        return command;
    }

    /// <summary>Runs one change. If it fails, nothing of it happened.</summary>
    public T Run<T>(Func<T> change)
    {
        try
        {
            var result = change();
            Store();
            return result;
        }
        finally
        {
            touched.Clear();
        }
    }

    /// <summary>The document, the same object however often it is asked for; null when there is none.</summary>
    public T? Find<T>(string id) where T : class
    {
        if (touched.TryGetValue((typeof(T).Name, id), out var known))
            return (T?)known.Document;
        if (With(select, typeof(T).Name, id).ExecuteScalar() is not byte[] json)
            return null;
        var document = JsonText.Read<T>(json)!;
        touched[(typeof(T).Name, id)] = (document, json);
        return document;
    }

    /// <summary>The ids of all stored documents of a class.</summary>
    public IReadOnlyList<string> GetIDs<T>()
    {
        using var reader = With(selectIDs, typeof(T).Name).ExecuteReader();
        List<string> ids = [];
        while (reader.Read())
            ids.Add(reader.GetString(0));
        return ids;
    }

    public T Add<T>(string id, T document) where T : class
    {
        touched[(typeof(T).Name, id)] = (document, []);
        return document;
    }

    public void Remove<T>(string id) where T : class => touched[(typeof(T).Name, id)] = (null, []);

    void Store()
    {
        SqliteTransaction? transaction = null;
        try
        {
            foreach (var ((kind, id), (document, stored)) in touched)
            {
                var json = document == null ? null : JsonSerializer.SerializeToUtf8Bytes(document, document.GetType(), JsonText.Options);
                if (json != null && json.AsSpan().SequenceEqual(stored))
                    continue;
                transaction ??= database.BeginTransaction();
                var command = json == null ? With(delete, kind, id) : With(upsert, kind, id, json);
                command.Transaction = transaction;
                command.ExecuteNonQuery();
            }
            transaction?.Commit();
        }
        finally
        {
            transaction?.Dispose();
            upsert.Transaction = delete.Transaction = null;
        }
    }

    public void Dispose()
    {
        stop.Cancel();
        tidying.Wait();
        database.Dispose();
    }
}
