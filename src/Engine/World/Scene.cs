namespace Quenvar.Engine;

/// <summary>Objects that are created and destroyed together.</summary>
public sealed class Scene(string name)
{
    readonly List<SceneObject> roots = [];

    public string Name { get; } = name;
    public IReadOnlyList<SceneObject> Roots => roots;

    internal void Take(SceneObject root)
    {
        roots.Add(root);
        root.Scene = this;
    }

    internal void Forget(SceneObject root)
    {
        roots.Remove(root);
        root.Scene = null;
    }
}

/// <summary>A scene that is being loaded; a routine can wait for it.</summary>
public sealed class SceneLoad(string name, bool isAdditive) : Wait
{
    public string Name { get; } = name;
    public bool IsAdditive { get; } = isAdditive;
    public bool IsDone { get; internal set; }
    public override bool KeepWaiting => !IsDone;
}
