using System.IO.Compression;
using System.Net;
using System.Security.Cryptography;
using Quenvar.AssetBundle;

namespace Quenvar.Lirra.Server;

/// <summary>Serves each folder of "content/bundles" as a zip archive of its name, and the table of their hashes and sizes.</summary>
sealed class BundleShelf(string contentFolder)
{
    const string TableName = "AssetBundleSize.json";

    /// <summary>The same for all entries, so that the same files always make the same hash.</summary>
    static readonly DateTime entryTime = new(2020, 1, 1);

    readonly Lazy<Dictionary<string, HttpAnswer>> files = new(() => PackAll(new(Path.Combine(contentFolder, "bundles"))));

    public HttpAnswer Find(string name) => files.Value.GetValueOrDefault(name, HttpAnswer.NotFound);

    static Dictionary<string, HttpAnswer> PackAll(DirectoryInfo shelf)
    {
        var bundles = (shelf.Exists ? shelf.GetDirectories() : []).ToDictionary(folder => folder.Name, folder => Pack(folder.FullName));
        var table = new AssetBundleSizeModel
        {
            AssetInfoDict = bundles.ToDictionary(bundle => bundle.Key, bundle => new AssetBundleSizeInfo
            {
                AssetHash = Convert.ToHexStringLower(MD5.HashData(bundle.Value)), AssetSize = bundle.Value.Length,
            }),
        };
        return new(bundles.ToDictionary(bundle => bundle.Key, bundle => new HttpAnswer(HttpStatusCode.OK, bundle.Value, "application/zip")))
        {
            [TableName] = HttpAnswer.Json(table),
        };
    }

    static byte[] Pack(string folder)
    {
        var bytes = new MemoryStream();
        using (var archive = new ZipArchive(bytes, ZipArchiveMode.Create))
            foreach (var file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
            {
                var entry = archive.CreateEntry(Path.GetRelativePath(folder, file).Replace('\\', '/'));
                entry.LastWriteTime = entryTime;
                using var content = entry.Open();
                content.Write(File.ReadAllBytes(file));
            }
        return bytes.ToArray();
    }
}
