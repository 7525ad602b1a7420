using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Quenvar.Lirra.Server;

/// <summary>The daily copies of a store, in the folder "copies" beside it, and the recovery from them.</summary>
sealed class StoreCopies(string storePath)
{
    public const int KeptCopies = 3;

    const string TimeFormat = "yyyyMMdd-HHmmss";

    static readonly TimeSpan flushInterval = TimeSpan.FromMilliseconds(5);

    readonly string folder = Path.Combine(Path.GetDirectoryName(storePath)!, "copies");

    /// <summary>The newest first.</summary>
    List<(string Path, DateTime Time)> GetAll() =>
    [
        .. from path in Directory.Exists(folder) ? Directory.GetFiles(folder, "*.db") : []
           let time = ParseTime(Path.GetFileNameWithoutExtension(path))
           where time != null
           orderby time descending
           select (path, time.Value),
    ];

    /// <summary>
    /// Copies the store unless that was done today. Requests go on meanwhile. What is damaged is taken from the copy before, so that the
    /// last sound state of a document is never deleted.
    /// </summary>
    public void MakeDaily(DateTime now, CancellationToken stop)
    {
        var former = GetAll();
        if (former.Exists(copy => copy.Time.Date == now.Date))
            return;
        try
        {
            var documents = TryCopyWhole(stop) ? null : Collect(storePath, former);
            File.Move(Unfinished, Path.Combine(folder, $"{now.ToString(TimeFormat, CultureInfo.InvariantCulture)}.db"));
            if (documents?.IsWhole == false)
                EngineLog.Error($"{documents.RestoredCount + documents.LostCount} of the server's records cannot be read. Today's copy "
                    + "keeps them as they were before. Start the server again to repair its store.");
        }
        catch (Exception failure) when (stop.IsCancellationRequested || failure is SqliteException || FileWrapper.IsDiskFault(failure))
        {
            if (!stop.IsCancellationRequested)
                EngineLog.Error($"The daily copy of the server's records has failed and is tried again: {failure.Message}");
        }
        finally
        {
            DeleteUnfinished();
        }
        // Under a wrong clock, earlier versions made copies that are dated in the future. They go first.
        foreach (var old in GetAll().OrderBy(copy => copy.Time > now).Skip(KeptCopies))
            File.Delete(old.Path);
    }

    /// <summary>
    /// Replaces a damaged store by all that can be read of it; the rest comes from the newest copy that has it. Null when nobody can have
    /// lost anything.
    /// </summary>
    public StoreRecovery? RecoverIfDamaged()
    {
        var (exists, former) = (File.Exists(storePath), GetAll());
        if (exists)
            StoreLog.PutAsideIfForeign(storePath);
        if (exists ? IsSound(storePath) : former.Count == 0)
            return null;
        var documents = Collect(exists ? storePath : null, former, isClosed: true);
        var now = DateTime.UtcNow;
        var aside = $"{storePath}.damaged-{now.ToString(TimeFormat + "fff", CultureInfo.InvariantCulture)}";
        foreach (var part in (string[])["-wal", "-shm"])
            if (File.Exists(storePath + part))
                File.Move(storePath + part, aside + part);
        // Replacing the file leaves no moment without a store, but only on one disk. The copies may be on another.
        var repaired = $"{storePath}.repaired";
        File.Move(Unfinished, repaired, overwrite: true);
        if (exists)
            File.Replace(repaired, storePath, aside);
        else
            File.Move(repaired, storePath);
        DeleteUnfinished();
        EngineLog.Error($"Some of the server's records cannot be read. {documents.SavedCount} were saved, {documents.RestoredCount} go on "
            + $"from their last copy, and {documents.LostCount} are lost. What was there is kept in {aside}");
        return documents.IsWhole ? null : new(now, documents.CopyTime) { IsPartial = documents.SavedCount > 0 };
    }

    /// <summary>The newest copy of a document that can be read; null when there is none.</summary>
    public byte[]? Find(DocumentName name)
    {
        foreach (var copy in GetAll())
        {
            using var reader = new StoreReader(copy.Path);
            if (reader.Version == StoreUpgrade.All.Count && reader.Find(name) is { } json && StoreReader.IsReadable(name, json))
                return json;
        }
        return null;
    }

    string Unfinished => Path.Combine(folder, "unfinished");

    /// <summary>Also what a killed server has left, such as a journal, which would damage the next copy.</summary>
    void DeleteUnfinished()
    {
        foreach (var left in Directory.GetFiles(folder, "unfinished*"))
            File.Delete(left);
    }

    /// <summary>SQLite copies a sound store with the least effort. False when a page or a document is damaged.</summary>
    bool TryCopyWhole(CancellationToken stop)
    {
        try
        {
            Write(() =>
            {
                using var connection = Database.Open(storePath);
                SQLitePCL.raw.sqlite3_progress_handler(connection.Handle, 1000, _ => stop.IsCancellationRequested ? 1 : 0, null);
                using var vacuum = new SqliteCommand("vacuum into $1", connection) { Parameters = { new("$1", Unfinished) } };
                vacuum.ExecuteNonQuery();
            });
        }
        catch (SqliteException failure) when (StoreReader.IsDamage(failure))
        {
            return false;
        }
        using var copy = new StoreReader(Unfinished);
        return copy.Names.All(name =>
        {
            stop.ThrowIfCancellationRequested();
            // Reading thousands of accounts at once would delay the replies.
            Thread.Sleep(1);
            return copy.Find(name) is { } json && StoreReader.IsReadable(name, json);
        });
    }

    /// <inheritdoc cref="DocumentCollector.Collect"/>
    DocumentCollector Collect(string? store, List<(string Path, DateTime Time)> former, bool isClosed = false)
    {
        var collector = new DocumentCollector(Unfinished);
        Write(() => collector.Collect(store, former, isClosed));
        return collector;
    }

    /// <summary>Runs what writes the unfinished copy, and flushes it meanwhile.</summary>
    void Write(Action copy)
    {
        Directory.CreateDirectory(folder);
        DeleteUnfinished();
        File.WriteAllBytes(Unfinished, []);
        Database.KeepPrivate(Unfinished);
        using var written = File.OpenHandle(Unfinished, FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite);
        var copying = Task.Run(copy);
        try
        {
            // One large flush at the end would hold up the store's own, and with it every reply.
            while (Task.WaitAny([copying], flushInterval) < 0)
                RandomAccess.FlushToDisk(written);
        }
        finally
        {
            // A flush fails on a full disk; the file must stay until nothing writes to it.
            copying.GetAwaiter().GetResult();
        }
        RandomAccess.FlushToDisk(written);
    }

    /// <summary>SQLite takes an emptied file for a new database.</summary>
    static bool IsSound(string path) => new FileInfo(path).Length > 0 && StoreReader.Try(() =>
    {
        using var connection = Database.Open(path);
        using var check = new SqliteCommand("pragma quick_check(1)", connection);
        return check.ExecuteScalar() is "ok";
    });

    static DateTime? ParseTime(string name) => DateTime.TryParseExact(name, TimeFormat, CultureInfo.InvariantCulture,
        DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal, out var time) ? time : null;
}
