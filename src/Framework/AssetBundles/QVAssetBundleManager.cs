using System.Collections;
using System.IO.Compression;
using System.Net.NetworkInformation;
using Quenvar.Backend;
using Quenvar.Build;
using Quenvar.Engine;
using Quenvar.Json;

namespace Quenvar.AssetBundle;

/// <summary>Downloads bundles of assets that do not ship with the game, and provides them to the <see cref="AssetStore"/>.</summary>
public sealed class QVAssetBundleManager : MonoSingleton<QVAssetBundleManager>, IAssetBundles
{
    const int RetryLimit = 10;

    readonly Dictionary<string, ZipArchive> bundles = [];

    /// <summary>By the path of an asset, in lower case and without extension.</summary>
    readonly Dictionary<string, ZipArchiveEntry> assets = [];

    /// <summary>The unpacked assets, each with the number of its references.</summary>
    readonly Dictionary<string, (byte[] Bytes, int Count)> referenced = [];
    readonly AssetDownloadEstimatedTimeHelper estimate = new();
    AssetBundleSizeModel table = new();
    string urlTemplate = "";
    string loading = "";
    long finishedSize;

    /// <summary>Raised when the list of bundles has arrived.</summary>
    public event Action? BundlesSizeDataReady;
    public event Action? AllBundlesDownloadFinished;

    /// <summary>Raised when a download has failed for good, with the reason.</summary>
    public event Action<string>? DownloadFailed;
    public event Action<string>? DownloadRetrying;

    /// <summary>The downloaded and the total bytes; raised in each frame of a download.</summary>
    public event Action<long, long>? TotalProgressChanged;

    /// <summary>The remaining seconds; raised every second, once there is an estimate.</summary>
    public event Action<int>? EstimatedDownloadTimeUpdate;

    /// <summary>The bytes of all bundles that were missing when their list arrived.</summary>
    public long TotalAssetBundleSize { get; private set; }
    public long DownloadedSize => finishedSize + (FileDownloadService.Instance.GetFileDownload(loading)?.DownloadedBytes ?? 0);
    public bool IsDownloadingBundle { get; private set; }
    public bool AreAllAssetBundlesReady { get; private set; }

    /// <summary>Downloads the list of bundles.</summary>
    /// <param name="urlTemplate">May hold {base_url}, {environment}, {game_version}, {platform} and {bundle_name}.</param>
    public void Init(string manifestName, string urlTemplate)
    {
        this.urlTemplate = urlTemplate;
        StartRoutine(FetchTable(manifestName), failure => Fail(failure.Message));
    }

    /// <summary>Downloads the missing bundles, one after the other, and opens all.</summary>
    public void StartDownloadAssetBundle()
    {
        if (!Check.That(!IsDownloadingBundle, "The bundles are on their way already"))
            return;
        IsDownloadingBundle = true;
        finishedSize = 0;
        StartRoutine(DownloadAll(), failure => Fail(failure.Message));
        StartRoutine(EstimateTime());
    }

    public bool HasAssetFullPath(string file) => assets.ContainsKey(KeyOf(file));
    public bool HasReference(string file) => referenced.ContainsKey(KeyOf(file));

    /// <summary>Takes a reference to an asset, by its path in any case, with or without extension; null when no bundle has it.</summary>
    public byte[]? LoadAsset(string file)
    {
        var key = KeyOf(file);
        if (!assets.TryGetValue(key, out var entry))
            return null;
        var (bytes, count) = referenced.TryGetValue(key, out var known) ? known : (Unpack(entry), 0);
        referenced[key] = (bytes, count + 1);
        return bytes;
    }

    /// <summary>Releases a reference; the last one frees the asset.</summary>
    public void UnloadAsset(string file)
    {
        if (!Check.That(HasReference(file), $"Nobody holds a reference to {file}"))
            return;
        var key = KeyOf(file);
        if (referenced[key] is { Count: > 1 } known)
            referenced[key] = known with { Count = known.Count - 1 };
        else
            referenced.Remove(key);
    }

    static string KeyOf(string file) => Path.ChangeExtension(file, null).Replace('\\', '/').ToLowerInvariant();

    static byte[] Unpack(ZipArchiveEntry entry)
    {
        using var stream = entry.Open();
        var bytes = new byte[entry.Length];
        stream.ReadExactly(bytes);
        return bytes;
    }

    public string ConstructDownloadUrl(string fileName) => urlTemplate
        .Replace("{base_url}", BackendService.Instance.GetConnection(ConnectionType.GameServer).GetAssetBundleBaseURL())
        .Replace("{environment}", GameEnvironment.Value).Replace("{game_version}", BuildInfo.GetBuildNumber())
        .Replace("{platform}", "android").Replace("{bundle_name}", fileName);

    IEnumerable<KeyValuePair<string, AssetBundleSizeInfo>> GetMissing() =>
        table.AssetInfoDict.Where(bundle => !AssetBundleCacheService.IsBundleCached(bundle.Key, bundle.Value.AssetHash));

    IEnumerator FetchTable(string manifestName)
    {
        yield return Fetch(manifestName, bytes => table = JsonText.Read<AssetBundleSizeModel>(bytes)!);
        AssetBundleCacheService.KeepOnly(table);
        TotalAssetBundleSize = GetMissing().Sum(bundle => bundle.Value.AssetSize);
        BundlesSizeDataReady?.Invoke();
    }

    IEnumerator DownloadAll()
    {
        foreach (var (name, info) in GetMissing().ToArray())
        {
            yield return Fetch(name, bytes =>
            {
                if (!AssetBundleCacheService.Save(name, info.AssetHash, bytes))
                    throw new InvalidDataException("It is not what the server has listed");
            });
            finishedSize += info.AssetSize;
        }
        foreach (var (name, info) in table.AssetInfoDict.Where(bundle => !bundles.ContainsKey(bundle.Key)))
            Open(name, info.AssetHash);
        // The open bundles survive a restart of the game, which would only open them again.
        DestroyOnGameRestart = false;
        World.Assets.Bundles = this;
        IsDownloadingBundle = false;
        AreAllAssetBundlesReady = true;
        AllBundlesDownloadFinished?.Invoke();
    }

    /// <summary>Downloads one file, with a limited number of retries. One more failure ends the whole download.</summary>
    IEnumerator Fetch(string fileName, Action<byte[]> take)
    {
        for (var retries = RetryLimit; ; retries--)
        {
            string? problem = null;
            var isAnswered = false;
            loading = ConstructDownloadUrl(fileName);
            FileDownloadService.Instance.Download(loading, (isSuccess, response) =>
            {
                isAnswered = true;
                problem = isSuccess ? TryTake(take, response.RawBytes) : response.ExceptionMessage;
            });
            yield return Wait.Until(() => isAnswered);
            if (problem == null)
                yield break;
            if (retries == 0 || !NetworkInterface.GetIsNetworkAvailable())
            {
                Fail(retries == 0 ? $"Run out of Retry: {problem}" : problem);
                yield break;
            }
            DownloadRetrying?.Invoke(problem);
        }
    }

    void Fail(string problem)
    {
        IsDownloadingBundle = false;
        DownloadFailed?.Invoke(problem);
        StopAllRoutines();
    }

    static string? TryTake(Action<byte[]> take, byte[] bytes)
    {
        try
        {
            take(bytes);
            return null;
        }
        catch (Exception failure)
        {
            return failure.Message;
        }
    }

    protected override void OnFrame()
    {
        if (IsDownloadingBundle && TotalAssetBundleSize > 0)
            TotalProgressChanged?.Invoke(Math.Min(DownloadedSize, TotalAssetBundleSize), TotalAssetBundleSize);
    }

    IEnumerator EstimateTime()
    {
        while (IsDownloadingBundle)
        {
            yield return Wait.RealSeconds(1);
            if (estimate.Sample(DownloadedSize, TotalAssetBundleSize) is { } seconds)
                EstimatedDownloadTimeUpdate?.Invoke(seconds);
        }
    }

    void Open(string name, string hash)
    {
        var bundle = bundles[name] = AssetBundleCacheService.Open(name, hash);
        foreach (var entry in bundle.Entries)
            assets[KeyOf(entry.FullName)] = entry;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (World.Assets.Bundles == this)
            World.Assets.Bundles = null;
        foreach (var bundle in bundles.Values)
            bundle.Dispose();
    }
}
