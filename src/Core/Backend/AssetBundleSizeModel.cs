using System.Text.Json.Serialization;

namespace Quenvar.AssetBundle;

/// <summary>Lists every bundle that the server has, by name.</summary>
public sealed record AssetBundleSizeModel
{
    [JsonPropertyName("asset_bundles")]
    public IReadOnlyDictionary<string, AssetBundleSizeInfo> AssetInfoDict { get; init; } = new Dictionary<string, AssetBundleSizeInfo>();
}

public sealed record AssetBundleSizeInfo
{
    /// <summary>The MD5 sum of the bundle, in lower-case hexadecimal.</summary>
    [JsonPropertyName("asset_hash")] public string AssetHash { get; init; } = "";
    [JsonPropertyName("asset_size")] public long AssetSize { get; init; }
}
