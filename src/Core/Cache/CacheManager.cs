using System.Security.Cryptography;
using System.Text;
using Quenvar.Json;

namespace Quenvar.Cache;

/// <summary>Keeps data for a while, also across restarts. Nothing reaches the disk before its <see cref="CacheRawData.Save"/>.</summary>
public sealed class CacheManager : Singleton<CacheManager>
{
    const string CacheFolder = "Cache/";
    const string MetadataPath = CacheFolder + "Metadata.json";

    static readonly TimeSpan defaultCacheDuration = TimeSpan.FromHours(1);

    Dictionary<string, CacheMetadata> entries = FileWrapper.LoadJson<Dictionary<string, CacheMetadata>>(MetadataPath);

    public CacheManager() => CleanUp();

    /// <summary>
    /// The data kept under an id, or new and empty data that lives for the given time, an hour if none is given.
    /// Null while the id is held in memory as data of another kind.
    /// </summary>
    public T? Get<T>(string id, TimeSpan? duration = null, bool memoryCache = true) where T : CacheRawData, new()
    {
        if (!IsExists(id))
        {
            Delete(id);
            entries[id] = new() { ID = id };
            SetDuration(id, duration ?? defaultCacheDuration);
        }
        var entry = entries[id];
        if (entry.Data is { } held)
            return held as T;
        var data = new T();
        data.Attach(this, entry, ReadData(id));
        if (memoryCache)
            entry.Data = data;
        return data;
    }

    /// <summary>Whether something is kept under the id and has not expired.</summary>
    public bool IsExists(string id) => entries.TryGetValue(id, out var entry) && !entry.IsExpired;

    /// <summary>Lets what is kept under the id live for the given time from now on.</summary>
    public void SetDuration(string id, TimeSpan duration)
    {
        if (duration > TimeSpan.Zero && entries.TryGetValue(id, out var entry))
            entry.ExpiredTime = DateTime.UtcNow + duration;
    }

    public void Delete(string id)
    {
        if (!entries.Remove(id))
            return;
        FileWrapper.TryDelete(PathOf(id));
        SaveMetadata();
    }

    public void RemoveAll()
    {
        DirectoryWrapper.DeleteDirectory(CacheFolder, recursive: true);
        entries = [];
        SaveMetadata();
    }

    /// <summary>False after a disk fault.</summary>
    internal bool Save(CacheMetadata entry, byte[]? changedData)
    {
        if (entry.IsExpired)
        {
            Delete(entry.ID);
            return true;
        }
        try
        {
            if (changedData != null)
                FileWrapper.Save(PathOf(entry.ID), changedData, flushToDisk: false);
        }
        catch (Exception failure) when (FileWrapper.IsDiskFault(failure))
        {
            EngineLog.Warning($"The cache cannot keep {entry.ID}: {failure.Message}");
            return false;
        }
        entries[entry.ID] = entry;
        SaveMetadata();
        return true;
    }

    void SaveMetadata() => FileWrapper.TrySave(MetadataPath, JsonText.Write(entries), flushToDisk: false);

    /// <summary>Drops what has expired, and every file that belongs to no entry.</summary>
    public void CleanUp()
    {
        foreach (var (id, entry) in entries)
            if (entry.IsExpired)
                entries.Remove(id);
        var kept = entries.Keys.Select(PathOf).Append(MetadataPath).Select(DirectoryWrapper.GetAbsolutePath);
        if (DirectoryWrapper.IsExist(CacheFolder))
            foreach (var file in Directory.GetFiles(DirectoryWrapper.GetAbsolutePath(CacheFolder)).Except(kept))
                FileWrapper.TryDelete(file);
        SaveMetadata();
    }

    static byte[] ReadData(string id)
    {
        try
        {
            return FileWrapper.IsExist(PathOf(id)) ? FileWrapper.LoadAsByteArray(PathOf(id)) : [];
        }
        catch (Exception failure) when (FileWrapper.IsDiskFault(failure))
        {
            return [];
        }
    }

    /// <summary>Ids come from outside, addresses of pictures for example: as a path they could lead anywhere.</summary>
    static string PathOf(string id) => CacheFolder + Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(id)));
}
