using System.Text.Json;
using Quenvar.Json;

namespace Quenvar.Engine;

/// <summary>Downloaded files that do not ship with the game. Each stays in memory while it is referenced.</summary>
public interface IAssetBundles
{
    bool HasAssetFullPath(string file);

    /// <summary>Takes a reference; null when no bundle has the file.</summary>
    byte[]? LoadAsset(string file);

    void UnloadAsset(string file);
}

/// <summary>
/// Loads assets by path, without extension. Types with a registered provider come from it; other types are read from JSON files.
/// </summary>
public sealed class AssetStore
{
    readonly Dictionary<Type, Delegate> providers = [];
    readonly Dictionary<Type, Delegate> placeholders = [];
    readonly Dictionary<(Type, string), object> loaded = [];

    /// <summary>The bundled files that this store references.</summary>
    readonly Dictionary<string, byte[]> bundled = [];

    public AssetStore() => Register(ReadText, path => path);

    /// <summary>Asked for files that do not ship with the game; null until bundles have been downloaded.</summary>
    public IAssetBundles? Bundles
    {
        get;
        set
        {
            Release();
            field = value;
        }
    }

    /// <param name="file">A path with its extension.</param>
    public bool Has(string file) => ContentFiles.IsExist(file) || Bundles?.HasAssetFullPath(file) == true;

    /// <summary>Sets how a type of asset is loaded, and what replaces a missing one.</summary>
    public void Register<T>(Func<string, T?> provide, Func<string, T> placeholder) where T : class
    {
        providers[typeof(T)] = provide;
        placeholders[typeof(T)] = placeholder;
    }

    /// <summary>Never null: what is missing is reported once and replaced.</summary>
    public T Load<T>(string path, bool keep = true) where T : class
    {
        if (loaded.TryGetValue((typeof(T), path), out var found))
            return (T)found;
        var asset = TryLoad<T>(path);
        if (asset == null)
        {
            EngineLog.Error($"There is no {typeof(T).Name} at {path}");
            asset = placeholders.GetValueOrDefault(typeof(T)) is Func<string, T> placeholder ? placeholder(path)
                : Activator.CreateInstance<T>();
            keep = true;
        }
        if (keep)
            loaded[(typeof(T), path)] = asset;
        return asset;
    }

    /// <summary>Null when there is none.</summary>
    public T? TryLoad<T>(string path) where T : class
    {
        if (loaded.TryGetValue((typeof(T), path), out var found))
            return (T)found;
        try
        {
            return providers.GetValueOrDefault(typeof(T)) is Func<string, T?> provide ? provide(path) : ReadRecord<T>(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or JsonException or FormatException)
        {
            EngineLog.Error($"{path} can't be read: {e.Message}");
            return null;
        }
    }

    /// <summary>Empties the cache. Assets in use stay valid for those who hold them.</summary>
    public void UnloadAll()
    {
        loaded.Clear();
        Release();
    }

    void Release()
    {
        foreach (var file in bundled.Keys)
            Bundles!.UnloadAsset(file);
        bundled.Clear();
    }

    T? ReadRecord<T>(string path) where T : class =>
        ReadFile(path + ".json") is { } json ? AuthoredFile.Parse<T>(System.Text.Encoding.UTF8.GetBytes(json), path + ".json") : null;

    string? ReadText(string path) => ReadFile(path) ?? ReadFile(path + ".txt") ?? ReadFile(path + ".json");

    string? ReadFile(string file)
    {
        if (ContentFiles.IsExist(file))
            return ContentFiles.ReadText(file);
        if (!bundled.TryGetValue(file, out var bytes) && (bytes = Bundles?.LoadAsset(file)) != null)
            bundled[file] = bytes;
        return bytes == null ? null : System.Text.Encoding.UTF8.GetString(bytes);
    }
}
