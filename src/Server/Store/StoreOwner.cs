namespace Quenvar.Lirra.Server;

/// <summary>
/// Locks a store for one server at a time, because two would undo each other's changes, and publishes that server's address. The lock ends
/// with the process.
/// </summary>
sealed class StoreOwner : IDisposable
{
    public const string FileName = "lirra.db";

    /// <summary>The error of a file that another process has locked. A full or read-only disk has others.</summary>
    const int LockedOnLinux = 11, LockedOnWindows = unchecked((int)0x80070020);

    static readonly TimeSpan timeout = TimeSpan.FromSeconds(5);

    readonly FileStream ownership;
    readonly string addressFile;

    /// <summary>Fails with an <see cref="IOException"/> when the store has an owner.</summary>
    public StoreOwner(string folder)
    {
        ownership = Own(folder);
        addressFile = AddressFileIn(folder);
        File.Delete(addressFile);
    }

    /// <summary>Releases the lock when the store cannot be opened.</summary>
    public Documents OpenDocuments(ServerClock clock)
    {
        try
        {
            return new(Path.Combine(Path.GetDirectoryName(addressFile)!, FileName), clock);
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>Copies a store, which may be in use, into a folder that ends with the process.</summary>
    public static string CopyStore(string folder)
    {
        var store = Path.Combine(folder, FileName);
        var copy = Directory.CreateTempSubdirectory("lirra-").FullName;
        AppDomain.CurrentDomain.ProcessExit += (_, _) => SafeInvoke.Invoke(() => Directory.Delete(copy, recursive: true));
        if (File.Exists(store))
            new DocumentCollector(Path.Combine(copy, FileName)).Collect(store, []);
        return copy;
    }

    public void PublishAddress(string address) => FileWrapper.Save(addressFile, address);

    /// <summary>The address of the server that has the store; null when none has it.</summary>
    public static string? FindAddress(string folder)
    {
        for (var end = DateTime.UtcNow + timeout; Directory.Exists(folder); Thread.Sleep(20))
            try
            {
                Own(folder).Dispose();
                return null;
            }
            catch (IOException failure) when (failure.HResult is LockedOnLinux or LockedOnWindows && DateTime.UtcNow < end)
            {
                // The server publishes its address as soon as it is ready.
                if (File.Exists(AddressFileIn(folder)))
                    return File.ReadAllText(AddressFileIn(folder));
            }
        return null;
    }

    static string AddressFileIn(string folder) => Path.Combine(Path.GetFullPath(folder), "address");
    static FileStream Own(string folder) => new(Path.Combine(folder, "owned"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);

    public void Dispose() => ownership.Dispose();
}
