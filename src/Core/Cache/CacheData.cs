using System.Text;
using System.Text.Json.Serialization;

namespace Quenvar.Cache;

/// <summary>The metadata of a cache entry.</summary>
public sealed class CacheMetadata
{
    [JsonPropertyName("id")] public string ID { get; init; } = "";
    [JsonPropertyName("expiredTime")] public DateTime ExpiredTime { get; set; }
    [JsonPropertyName("lastModified")] public DateTime LastModified { get; set; }

    [JsonIgnore] public bool IsExpired => DateTime.UtcNow > ExpiredTime;
    [JsonIgnore] internal CacheRawData? Data { get; set; }
}

/// <summary>The bytes of an entry, a downloaded picture for example.</summary>
public class CacheRawData
{
    CacheManager manager = null!;
    byte[] data = [];
    bool isDirty;

    public CacheMetadata Metadata { get; private set; } = null!;

    internal void Attach(CacheManager manager, CacheMetadata metadata, byte[] data)
    {
        this.manager = manager;
        this.data = data;
        Metadata = metadata;
    }

    public void SetData(byte[] data)
    {
        this.data = data;
        isDirty = true;
        Metadata.LastModified = DateTime.UtcNow;
    }

    /// <summary>False when the entry has expired, which deletes it.</summary>
    public bool TryGetData(out byte[] data)
    {
        data = Metadata.IsExpired ? [] : this.data;
        if (Metadata.IsExpired)
            manager.Delete(Metadata.ID);
        return !Metadata.IsExpired;
    }

    /// <summary>Writes the changed data to the disk. After a disk fault the next call tries again.</summary>
    public void Save() => isDirty = !manager.Save(Metadata, isDirty ? data : null);
}

/// <summary>A text in the cache.</summary>
public sealed class TextCacheData : CacheRawData
{
    public string GetText(string defaultText = "") =>
        TryGetData(out var data) && data.Length > 0 ? Encoding.UTF8.GetString(data) : defaultText;

    public TextCacheData SetText(string text)
    {
        SetData(Encoding.UTF8.GetBytes(text));
        return this;
    }
}
