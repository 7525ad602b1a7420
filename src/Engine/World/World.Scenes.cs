namespace Quenvar.Engine;

public sealed partial class World
{
    readonly List<Scene> scenes = [];
    readonly Dictionary<string, Action> sceneBuilders = [];
    readonly List<SceneLoad> loads = [];

    public Scene ActiveScene { get; private set; }

    /// <summary>Raised with the name when another scene has become the active one.</summary>
    public event Action<string>? ActiveSceneChanged;

    /// <summary>Sets the function that creates the objects of a scene.</summary>
    public void DefineScene(string name, Action build) => sceneBuilders[name] = build;

    /// <summary>Loads a scene at the end of this frame: it replaces all others, or is added to them.</summary>
    public SceneLoad LoadScene(string name, bool additive = false)
    {
        var load = new SceneLoad(name, additive);
        loads.Add(load);
        return load;
    }

    void Unload(Scene scene)
    {
        while (scene.Roots.Count > 0)
            scene.Roots[^1].DestroyNow();
        scenes.Remove(scene);
    }

    void SwitchScenes()
    {
        if (loads.Count == 0)
            return;
        SceneLoad[] due = [.. loads];
        loads.Clear();
        foreach (var load in due)
            Switch(load);
    }

    void Switch(SceneLoad load)
    {
        if (!sceneBuilders.TryGetValue(load.Name, out var build))
            EngineLog.Warning($"Nothing defines the scene {load.Name}; it stays empty");
        if (!load.IsAdditive)
        {
            while (scenes.Count > 0)
                Unload(scenes[^1]);
            Stage = null;
        }
        var scene = new Scene(load.Name);
        scenes.Add(scene);
        var before = ActiveScene;
        ActiveScene = scene;
        if (build != null)
            SafeInvoke.Invoke(build);
        load.IsDone = true;
        if (load.IsAdditive)
            ActiveScene = before;
        if (!load.IsAdditive)
            SafeInvoke.Invoke(() => ActiveSceneChanged?.Invoke(load.Name));
    }
}
