using System.Text.Json;
using Quenvar.Json;

namespace Quenvar.Engine;

/// <summary>
/// Authored things by path, without extension. Rooms that can make something register how; records are read from JSON files.
/// </summary>
public sealed class AssetStore
{
    readonly Dictionary<Type, Delegate> providers = [];
    readonly Dictionary<Type, Delegate> placeholders = [];
    readonly Dictionary<(Type, string), object> loaded = [];

    public AssetStore() => Register(ReadText, path => path);

    /// <summary>Says how a kind of asset is found, and what stands in for one that is missing.</summary>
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
            asset = placeholders.GetValueOrDefault(typeof(T)) is Func<string, T> placeholder ? placeholder(path) : Activator.CreateInstance<T>();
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

    public void Unload(string path)
    {
        foreach (var key in loaded.Keys.Where(key => key.Item2 == path).ToArray())
            loaded.Remove(key);
    }

    /// <summary>Forgets everything; what is still in use lives on with those who use it.</summary>
    public void UnloadAll() => loaded.Clear();

    static T? ReadRecord<T>(string path) where T : class =>
        ContentFiles.IsExist(path + ".json") ? JsonText.Read<T>(ContentFiles.ReadText(path + ".json")) : null;

    static string? ReadText(string path) =>
        new[] { path, path + ".txt", path + ".json" }.FirstOrDefault(ContentFiles.IsExist) is { } file ? ContentFiles.ReadText(file) : null;
}
