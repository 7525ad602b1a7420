using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quenvar.Build;
using Quenvar.Json;

namespace Quenvar.Backend;

/// <summary>The addresses of the remote configuration, which may have several parts. They may be relative to the server.</summary>
public sealed record RemoteConfigSettings(string RemoteConfigURL, params string[] AdditionURLs)
{
    public IEnumerable<string> GetAllURLs() => AdditionURLs.Prepend(RemoteConfigURL);
}

/// <summary>Fetches the configuration with which a game begins.</summary>
public class BaseRemoteConfigService<TConfig> : Singleton<BaseRemoteConfigService<TConfig>> where TConfig : class
{
    public delegate void ResultHandler(bool isSuccess, TConfig? config, RESTResponse response);

    static readonly JsonSerializerOptions options = new(JsonText.Options) { PropertyNameCaseInsensitive = true };

    static readonly JsonNodeOptions anyCase = new() { PropertyNameCaseInsensitive = true };

    int fetches;

    /// <summary>What the last fetch brought, null before that.</summary>
    public TConfig? Config { get; private set; }

    public void FetchRemoteConfig(string url, ResultHandler? callback = null) => FetchRemoteConfig([url], callback);

    /// <summary>
    /// Merges the parts in the order in which they arrive; the later one wins. The callback runs once: after the last
    /// part, or after the first that fails.
    /// </summary>
    public void FetchRemoteConfig(IEnumerable<string> urls, ResultHandler? callback = null)
    {
        Config = null;
        var fetch = ++fetches;
        var merged = new JsonObject(anyCase);
        var awaited = urls.Where(url => url != "").Select(TransformURL).Distinct().ToList();
        foreach (var url in awaited.ToArray())
            FileDownloadService.Instance.Download(url, (success, response) =>
            {
                // This part belongs to a fetch that has ended or was replaced.
                if (fetch != fetches || !awaited.Remove(url))
                    return;
                var isRead = success && SafeInvoke.InvokeWithResult(() => Merge(merged, response.Raw), false);
                if (!success)
                    EngineLog.Warning("Cannot get remote config");
                if (isRead && awaited.Count > 0)
                    return;
                awaited.Clear();
                callback?.Invoke(isRead, Config, response);
            }, encoding: Encoding.UTF8);
    }

    bool Merge(JsonObject merged, string part)
    {
        Merge(merged, (JsonObject)JsonNode.Parse(part, anyCase)!);
        Config = merged.Deserialize<TConfig>(options);
        return true;
    }

    static void Merge(JsonObject whole, JsonObject part)
    {
        foreach (var (name, value) in part)
            if (whole[name] is JsonObject known && value is JsonObject more)
                Merge(known, more);
            else if (value != null)
                whole[name] = value.DeepClone();
    }

    static string TransformURL(string url) =>
        ServerAddress.Resolve(url.Replace("{environment}", GameEnvironment.Value).Replace("{game_version}", BuildInfo.GetBuildNumber()));
}
