using Microsoft.Data.Sqlite;

namespace Quenvar.Lirra.Server;

/// <summary>
/// Writes a new store with every document of another one. A document that the store has lost, or cannot read, comes from the newest copy
/// that has it in a readable form.
/// </summary>
sealed class DocumentCollector(string targetPath)
{
    readonly HashSet<DocumentName> found = [];

    /// <summary>Documents that cannot be read. They are kept as they are if no copy is better.</summary>
    readonly Dictionary<DocumentName, byte[]> unreadable = [];

    /// <summary>All documents that there should be; null until a store could name them.</summary>
    HashSet<DocumentName>? wanted;
    int? version;

    bool HasAll => wanted?.IsSubsetOf(found) == true;

    /// <summary>The number of documents that came from the store itself.</summary>
    public int SavedCount { get; private set; }
    public int RestoredCount => found.Count - SavedCount;
    public int LostCount => wanted?.Except(found).Count() ?? 0;

    /// <summary>No copy was needed, and nothing is lost.</summary>
    public bool IsWhole => CopyTime == null && HasAll;

    /// <summary>The time of the newest copy that was needed.</summary>
    public DateTime? CopyTime { get; private set; }

    /// <param name="storePath">Null when the store's file is gone.</param>
    /// <param name="copies">In the order in which they are to be asked.</param>
    /// <param name="isClosed">No server uses the store, so its pages can be read one by one.</param>
    public void Collect(string? storePath, IEnumerable<(string Path, DateTime Time)> copies, bool isClosed = false)
    {
        using var target = new Database(targetPath);
        // An unfinished file is thrown away, and the caller flushes it.
        target.Scalar("pragma journal_mode=off");
        target.Scalar("pragma synchronous=off");
        target.Write(Documents.Schema);
        if (storePath != null)
        {
            Add(target, storePath);
            if (isClosed && !HasAll)
                AddFromPages(target, storePath);
            SavedCount = found.Count;
        }
        foreach (var (path, time) in copies)
        {
            if (HasAll)
                break;
            if (Add(target, path) > 0)
                CopyTime ??= time;
        }
        foreach (var (name, json) in unreadable.Where(document => !found.Contains(document.Key)))
            Write(target, name, json);
        target.Version = version ?? StoreUpgrade.All.Count;
        target.Commit();
    }

    /// <summary>Adds what is still missing and returns the number of documents.</summary>
    int Add(Database target, string path)
    {
        // SQLite does not even open a file whose first page the disk cannot read.
        using var reader = StoreReader.Try(() => Open(path));
        if (reader is not { Names.Count: > 0 })
            return 0;
        version ??= reader.Version;
        var before = found.Count;
        foreach (var name in reader.Names.Where(IsMissing))
            if (reader.Find(name) is { } json)
                Add(target, name, json);
        if (reader.IsComplete)
            wanted ??= reader.Names;
        return found.Count - before;
    }

    void AddFromPages(Database target, string path)
    {
        using var pages = new StorePages(path);
        foreach (var (name, json) in pages.ReadAll().Where(document => IsMissing(document.Name)))
            Add(target, name, json);
    }

    bool IsMissing(DocumentName name) => wanted?.Contains(name) != false && !found.Contains(name);

    void Add(Database target, DocumentName name, byte[] json)
    {
        if (version < StoreUpgrade.All.Count || StoreReader.IsReadable(name, json))
        {
            Write(target, name, json);
            found.Add(name);
        }
        else
        {
            unreadable.TryAdd(name, json);
        }
    }

    static void Write(Database target, DocumentName name, byte[] json) =>
        target.Write("insert into documents values ($1, $2, $3)", name.Kind, name.ID, json);

    /// <summary>A copy of an earlier version gets the upgrades that the store has had.</summary>
    StoreReader Open(string path)
    {
        var reader = new StoreReader(path);
        if (!(reader.Version < version))
            return reader;
        reader.Dispose();
        var upgraded = $"{targetPath}-upgraded";
        File.Copy(path, upgraded, overwrite: true);
        using (var database = new Database(upgraded))
            try
            {
                StoreUpgrade.ApplyMissing(database, version.Value);
                database.Commit();
            }
            catch (SqliteException failure) when (StoreReader.IsDamage(failure))
            {
                EngineLog.Warning($"{path} is damaged, too: {failure.Message}");
            }
        return new(upgraded);
    }
}
