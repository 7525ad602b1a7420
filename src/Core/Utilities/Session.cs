namespace Quenvar.Utilities;

/// <summary>One run of the game for one player: it owns every plain singleton of that run.</summary>
public sealed class Session : IDisposable
{
    [ThreadStatic] static Session? current;

    readonly Dictionary<Type, Singleton> instances = [];
    readonly List<Singleton> byAge = [];

    /// <summary>The session whose frame this thread is running.</summary>
    public static Session Current => current ?? throw new InvalidOperationException("No session is current on this thread.");

    public static bool HasCurrent => current != null;

    /// <summary>What hosts this session's scene objects, set by the engine.</summary>
    public object? World { get; set; }

    /// <summary>Where the player's files lie. The folder may not exist yet.</summary>
    public string DataFolder { get; init; } = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Lirra");

    /// <summary>Where built figures and sounds are kept. They belong to no player, so several data folders may share them.</summary>
    public string CacheFolder { get => field ?? DataFolder; init; }

    /// <summary>The address of the server's remote configuration.</summary>
    public string RemoteConfigURL { get; set; } = "";

    /// <summary>Makes this session the current one of this thread until the result is disposed.</summary>
    public Scope Enter()
    {
        var scope = new Scope(current);
        current = this;
        return scope;
    }

    internal T? Find<T>() where T : Singleton => instances.TryGetValue(typeof(T), out var found) ? (T)found : null;

    internal void Add(Type type, Singleton singleton)
    {
        instances[type] = singleton;
        byAge.Add(singleton);
    }

    internal void Forget(Type type) => instances.Remove(type);

    /// <summary>Clears the singletons whose exact type is not kept, the newest first: it may use older ones.</summary>
    public void ClearSingletons(IReadOnlySet<Type>? kept = null)
    {
        for (var i = byAge.Count - 1; i >= 0; i--)
        {
            // A Clear may itself clear or create others.
            if (i >= byAge.Count || kept?.Contains(byAge[i].GetType()) == true)
                continue;
            var singleton = byAge[i];
            byAge.RemoveAt(i);
            singleton.Clear();
        }
    }

    public void Dispose()
    {
        using (Enter())
            ClearSingletons();
    }

    /// <summary>Makes the session current again that was so before.</summary>
    public readonly struct Scope(Session? previous) : IDisposable
    {
        public void Dispose() => current = previous;
    }
}
