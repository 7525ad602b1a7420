namespace Quenvar.Lirra.Server;

/// <summary>
/// A store belongs to one server at a time: two would undo each other's changes. Others learn where that server is. A killed
/// one owns nothing any more.
/// </summary>
sealed class StoreOwner : IDisposable
{
    public const string FileName = "lirra.db";

    static readonly TimeSpan patience = TimeSpan.FromSeconds(5);

    readonly FileStream ownership;
    readonly string addressFile;

    /// <summary>Fails with an <see cref="IOException"/> when the store has an owner.</summary>
    public StoreOwner(string folder)
    {
        ownership = Own(folder);
        addressFile = AddressFileIn(folder);
        File.Delete(addressFile);
    }

    /// <summary>Gives up the ownership when the store cannot be opened.</summary>
    public Documents OpenDocuments()
    {
        try
        {
            return new(Path.Combine(Path.GetDirectoryName(addressFile)!, FileName));
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    public void Tell(string address) => FileWrapper.Save(addressFile, address);

    /// <summary>The address of the server that has the store; null when none has it.</summary>
    public static string? FindAddress(string folder)
    {
        for (var end = DateTime.UtcNow + patience; Directory.Exists(folder); Thread.Sleep(20))
            try
            {
                Own(folder).Dispose();
                return null;
            }
            catch (IOException) when (DateTime.UtcNow < end)
            {
                // It tells as soon as it is ready.
                if (File.Exists(AddressFileIn(folder)))
                    return File.ReadAllText(AddressFileIn(folder));
            }
        return null;
    }

    static string AddressFileIn(string folder) => Path.Combine(Path.GetFullPath(folder), "address");
    static FileStream Own(string folder) => new(Path.Combine(folder, "owned"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);

    public void Dispose() => ownership.Dispose();
}
