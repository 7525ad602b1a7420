using System.IO.Compression;
using System.Security.Cryptography;

namespace Quenvar.AssetBundle;

/// <summary>The bundles on this machine. Each is a zip archive.</summary>
static class AssetBundleCacheService
{
    const string BundleFolder = "AssetBundles/";

    public static bool IsBundleCached(string name, string hash) =>
        FileWrapper.IsExist(PathOf(name, hash)) && IsSound(FileWrapper.LoadAsByteArray(PathOf(name, hash)), hash);

    /// <summary>False when the bytes are not those of the hash; then nothing is kept.</summary>
    public static bool Save(string name, string hash, byte[] bundle)
    {
        if (!IsSound(bundle, hash))
            return false;
        FileWrapper.Save(PathOf(name, hash), bundle);
        return true;
    }

    public static ZipArchive Open(string name, string hash) => ZipFile.OpenRead(DirectoryWrapper.GetAbsolutePath(PathOf(name, hash)));

    /// <summary>Deletes bundles that the server no longer has, and outdated versions of the others.</summary>
    public static void KeepOnly(AssetBundleSizeModel table)
    {
        if (!DirectoryWrapper.IsExist(BundleFolder))
            return;
        var kept = table.AssetInfoDict.Select(bundle => Path.GetFileName(PathOf(bundle.Key, bundle.Value.AssetHash))).ToHashSet();
        foreach (var bundle in Directory.GetFiles(DirectoryWrapper.GetAbsolutePath(BundleFolder)))
            if (!kept.Contains(Path.GetFileName(bundle)))
                File.Delete(bundle);
    }

    static bool IsSound(byte[] bundle, string hash) => Convert.ToHexStringLower(MD5.HashData(bundle)) == hash;

    /// <summary>Names come from the server: as a path they could lead anywhere.</summary>
    static string PathOf(string name, string hash) => BundleFolder + Encryption.CheckSum($"{name}/{hash}");
}
