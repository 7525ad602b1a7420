using System.Buffers;
using System.Text.Json;

namespace Quenvar.Lirra.Server;

/// <summary>
/// All state: JSON documents by kind (<see cref="StoredAttribute"/>) and id. Documents are simply changed inside <see cref="Run"/>: at its
/// end all that differ are stored with their index entries, or none. Not thread-safe.
/// </summary>
sealed class Documents : IDisposable
{
    /// <summary>Creates the table of documents.</summary>
    public const string Schema =
        "create table if not exists documents (kind text, id text, json blob not null, primary key (kind, id))";

    readonly ServerClock clock;
    readonly StoreCopies copies;
    readonly Database database;
    readonly IndexTable indexes;

    /// <summary>What the current run has found, added or removed.</summary>
    readonly Dictionary<(Type Type, string ID), Tracked> tracked = [];

    /// <summary>Reused for every document that is compared with its stored form.</summary>
    readonly ArrayBufferWriter<byte> text = new();
    readonly Utf8JsonWriter writer;

    /// <summary>Documents that could not be read. Each is logged once.</summary>
    readonly HashSet<(Type Type, string ID)> unreadable = [];

    /// <summary>Opens or creates the store, applies the upgrades that it lacks and builds its indexes, in one transaction.</summary>
    /// <param name="clock">Goes on from the time of the last change.</param>
    public Documents(string path, ServerClock clock)
    {
        this.clock = clock;
        writer = new(text, new() { Encoder = JsonText.Options.Encoder, SkipValidation = true });
        copies = new(path);
        Recovery = copies.RecoverIfDamaged();
        database = new(path);
        try
        {
            // Before anything is written.
            if (database.Version > StoreUpgrade.All.Count)
                throw new NewerStoreException(path, database.Version, StoreUpgrade.All.Count);
            database.StartUpkeep(copies, clock);
            database.Write(Schema);
            StoreUpgrade.ApplyMissing(database, StoreUpgrade.All.Count);
            indexes = new(database);
            database.Commit();
            var last = Run(() => Find<LastChange>(""));
            clock.GoOnFrom(last?.Time ?? default, last?.MachineTime);
        }
        catch
        {
            database.Dispose();
            throw;
        }
    }

    /// <summary>Null unless the file was found damaged when it was opened.</summary>
    public StoreRecovery? Recovery { get; }

    /// <inheritdoc cref="Database.FlushToDisk"/>
    public ValueTask FlushToDisk(long commits) => database.FlushToDisk(commits);

    /// <inheritdoc cref="Database.Commits"/>
    public long Commits => database.Commits;

    /// <summary>Runs one transaction. An exception undoes all of its changes.</summary>
    public T Run<T>(Func<T> change)
    {
        try
        {
            database.Begin();
            var result = change();
            Flush(null);
            if (database.HasWritten)
            {
                Add("", new LastChange(clock.Now, clock.MachineTime));
                Flush(typeof(LastChange));
            }
            database.Commit();
            return result;
        }
        finally
        {
            tracked.Clear();
            database.Rollback();
        }
    }

    /// <summary>
    /// The document, the same object however often it is asked for; null when there is none. An unreadable one is replaced by its newest
    /// copy, and also null if it has none.
    /// </summary>
    public T? Find<T>(string id) where T : class
    {
        if (tracked.TryGetValue((typeof(T), id), out var known))
            return (T?)known.Document;
        if (database.Scalar("select json from documents where kind=$1 and id=$2", Kind<T>.Name, id) is not byte[] json)
            return null;
        var document = TryRead<T>(json, out var failure);
        if (document == null)
        {
            if (unreadable.Contains((typeof(T), id)))
                return null;
            document = copies.Find(new(Kind<T>.Name, id)) is { } former ? TryRead<T>(former, out _) : null;
            EngineLog.Error($"The stored {Kind<T>.Name} \"{id}\" cannot be read"
                + $"{(document == null ? "" : " and goes on from its last copy")}: {failure}");
        }
        if (document == null)
            unreadable.Add((typeof(T), id));
        else
            tracked[(typeof(T), id)] = new(Kind<T>.Name, document) { Written = json };
        return document;
    }

    static T? TryRead<T>(byte[] json, out string failure) where T : class
    {
        failure = "It is null";
        try
        {
            return JsonText.Read<T>(json);
        }
        catch (JsonException exception)
        {
            failure = exception.Message;
            return null;
        }
    }

    /// <summary>Whether <see cref="Find"/> has met this document and could not read it.</summary>
    public bool IsUnreadable<T>(string id) => unreadable.Contains((typeof(T), id));

    public T FindOrAdd<T>(string id) where T : class, new() => Find<T>(id) ?? Add(id, new T());

    public T Add<T>(string id, T document) where T : class
    {
        tracked[(typeof(T), id)] = new(Kind<T>.Name, document);
        return document;
    }

    public void Remove<T>(string id) where T : class => tracked[(typeof(T), id)] = new(Kind<T>.Name, null);

    /// <summary>The ids of all documents of a class. Where there may be thousands, an index is the better way.</summary>
    public IReadOnlyList<string> GetIDs<T>() where T : class
    {
        Flush(typeof(T));
        return [.. database.Rows(row => row.GetString(0), "select id from documents where kind=$1", Kind<T>.Name)];
    }

    /// <summary>One group of an index, with all that the current run has changed so far. Its queries read no document.</summary>
    public IndexQuery<TRow> Query<TDocument, TRow>(DocumentIndex<TDocument, TRow> index, string group = "") where TDocument : class
    {
        Flush(typeof(TDocument));
        return new(database, IndexTable.NameOf(index), group);
    }

    /// <summary>Writes the changed documents of one class, or of all, into the open transaction.</summary>
    void Flush(Type? only)
    {
        foreach (var ((type, id), entry) in tracked)
        {
            if (only != null && type != only)
                continue;
            var current = entry.Document == null ? [] : ToText(entry.Document, type);
            (entry.Document as Account)?.CheckLength(entry.Written?.Length ?? 0, current.Length);
            if (entry.Written != null && current.SequenceEqual(entry.Written))
                continue;
            var json = current.ToArray();
            if (entry.Document == null)
                database.Write("delete from documents where kind=$1 and id=$2", entry.Kind, id);
            else
                database.Write("insert into documents values ($1, $2, $3) on conflict do update set json=$3", entry.Kind, id, json);
            indexes.Update(type, id, entry.Document);
            entry.Written = json;
        }
    }

    /// <summary>Valid until the next call.</summary>
    ReadOnlySpan<byte> ToText(object document, Type type)
    {
        text.ResetWrittenCount();
        writer.Reset(text);
        JsonSerializer.Serialize(writer, document, type, JsonText.Options);
        return text.WrittenSpan;
    }

    public void Dispose() => database.Dispose();

    /// <summary>The server's time, and the machine's, at the end of the last transaction that changed something.</summary>
    [Stored("last_change")]
    sealed record LastChange(
        [property: JsonPropertyName("time")] DateTime Time, [property: JsonPropertyName("machine_time")] DateTime? MachineTime);

    /// <param name="Document">Null once it is removed.</param>
    sealed record Tracked(string Kind, object? Document)
    {
        /// <summary>What the database holds of it; null while that is unknown.</summary>
        public byte[]? Written { get; set; }
    }

    static class Kind<T>
    {
        public static string Name => field ??= StoredAttribute.KindOf(typeof(T));
    }
}
