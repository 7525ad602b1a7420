using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Quenvar.Lirra.Server;

/// <summary>The daily copies of a store, in the folder "copies" beside it, and the recovery from them.</summary>
sealed class StoreCopies(string storePath)
{
    public const int KeptCopies = 3;

    const string TimeFormat = "yyyyMMdd-HHmmss";

    /// <summary>SQLite's error codes for a malformed file and for one that is no database.</summary>
    const int Corrupt = 11, NotADatabase = 26;

    static readonly TimeSpan flushInterval = TimeSpan.FromMilliseconds(5);

    readonly string folder = Path.Combine(Path.GetDirectoryName(storePath)!, "copies");

    /// <summary>The newest first.</summary>
    IEnumerable<(string Path, DateTime Time)> All =>
        from path in Directory.Exists(folder) ? Directory.GetFiles(folder, "*.db") : []
        let time = ParseTime(Path.GetFileNameWithoutExtension(path))
        where time != null
        orderby time descending
        select (path, time.Value);

    /// <summary>Copies the store unless that was done today. Requests go on meanwhile; a damaged store fails to be copied.</summary>
    public void MakeDaily(DateTime now)
    {
        if (All.Any(copy => copy.Time.Date == now.Date))
            return;
        var unfinished = Path.Combine(folder, "unfinished");
        Directory.CreateDirectory(folder);
        try
        {
            File.WriteAllBytes(unfinished, []);
            Database.KeepPrivate(unfinished);
            using (var connection = Database.Open(storePath))
            using (var vacuum = new SqliteCommand("vacuum into $1", connection) { Parameters = { new("$1", unfinished) } })
            using (var written = File.OpenHandle(unfinished, FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite))
            {
                var copying = Task.Run(vacuum.ExecuteNonQuery);
                try
                {
                    // One large flush at the end would hold up the store's own, and with it every reply.
                    while (Task.WaitAny([copying], flushInterval) < 0)
                        RandomAccess.FlushToDisk(written);
                }
                finally
                {
                    // A flush fails on a full disk; the connection must stay open until the copy has ended.
                    copying.GetAwaiter().GetResult();
                }
                RandomAccess.FlushToDisk(written);
            }
            File.Move(unfinished, Path.Combine(folder, $"{now.ToString(TimeFormat, CultureInfo.InvariantCulture)}.db"));
        }
        finally
        {
            File.Delete(unfinished);
        }
        foreach (var old in All.Skip(KeptCopies))
            File.Delete(old.Path);
    }

    /// <summary>Moves a damaged store aside and puts the newest sound copy in its place. Null when the store is sound, or new.</summary>
    public StoreRecovery? RecoverIfDamaged()
    {
        if (File.Exists(storePath) ? IsSound(storePath) : !All.Any())
            return null;
        var now = DateTime.UtcNow;
        var aside = $"{storePath}.damaged-{now.ToString(TimeFormat + "fff", CultureInfo.InvariantCulture)}";
        foreach (var part in (string[])["", "-wal", "-shm"])
            if (File.Exists(storePath + part))
                File.Move(storePath + part, aside + part);
        var (path, time) = All.FirstOrDefault(copy => IsSound(copy.Path));
        if (path != null)
            File.Copy(path, storePath);
        EngineLog.Error($"The players' records cannot be read and {(path == null ? "start anew" : $"go on from {path}")}. "
            + $"What was there is kept in {aside}");
        return new(now, path == null ? null : time);
    }

    static bool IsSound(string path)
    {
        // SQLite takes an emptied file for a new database.
        if (new FileInfo(path).Length == 0)
            return false;
        try
        {
            using var connection = Database.Open(path);
            using var check = new SqliteCommand("pragma quick_check(1)", connection);
            return check.ExecuteScalar() is "ok";
        }
        catch (SqliteException failure) when (failure.SqliteErrorCode is Corrupt or NotADatabase)
        {
            return false;
        }
    }

    static DateTime? ParseTime(string name) => DateTime.TryParseExact(name, TimeFormat, CultureInfo.InvariantCulture,
        DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal, out var time) ? time : null;
}
