using System.Buffers.Binary;

namespace Quenvar.Lirra.Server;

/// <summary>
/// The write-ahead log that a crash leaves beside a store. SQLite takes any log, and ruins the store with one of another moment, as a
/// backup or a cloud folder may bring it. So <see cref="Database.Commit"/> numbers the commits.
/// </summary>
static class StoreLog
{
    /// <summary>In the log, each page stands behind a header that begins with its number.</summary>
    const int HeaderSize = 32, PageHeaderSize = 24;

    /// <summary>Where a store's first page says whether it may have a log, and keeps the "application_id".</summary>
    const int LogMode = 18, CommitNumber = 68;

    public static void PutAsideIfForeign(string storePath)
    {
        var (log, aside) = ($"{storePath}-wal", $"{storePath}-wal.foreign");
        if (!File.Exists(log) || !SafeInvoke.InvokeWithResult(() => IsForeign(storePath, log), false))
            return;
        File.Move(log, aside, overwrite: true);
        EngineLog.Warning($"The log beside the server's store does not belong to it, and is kept in {aside}");
    }

    /// <summary>Whether the log ends before the store's last commit, or begins after the next one.</summary>
    static bool IsForeign(string storePath, string logPath)
    {
        var store = new byte[CommitNumber + sizeof(int)];
        using (var file = File.OpenRead(storePath))
            file.ReadAtLeast(store, store.Length, throwOnEndOfStream: false);
        // The log may hold what a damaged store has lost.
        if (!store.AsSpan().StartsWith("SQLite format 3"u8))
            return false;
        // A daily copy has no log, so whoever puts it in the place of the store leaves a foreign one there.
        if (store[LogMode] != 2)
            return true;
        var stored = ReadNumber(store, CommitNumber);
        var logged = ReadCommitNumbers(File.ReadAllBytes(logPath));
        return logged.Count > 0 && (logged.Max() < stored || logged[0] > stored + 1);
    }

    /// <summary>Each commit writes the first page. Behind the last commit, the log may go on with former ones.</summary>
    static List<int> ReadCommitNumbers(byte[] log)
    {
        List<int> numbers = [];
        for (var i = HeaderSize; i + PageHeaderSize + StorePages.PageSize <= log.Length; i += PageHeaderSize + StorePages.PageSize)
            if (ReadNumber(log, i) == 1)
                numbers.Add(ReadNumber(log, i + PageHeaderSize + CommitNumber));
        return numbers;
    }

    static int ReadNumber(byte[] bytes, int offset) => BinaryPrimitives.ReadInt32BigEndian(bytes.AsSpan(offset));
}
