namespace Quenvar.Engine;

/// <summary>The ears of a world; those of its first one count.</summary>
public sealed class AudioListener : Component
{
    protected internal override void OnEnable() => World.Listener ??= this;

    protected internal override void OnDisable()
    {
        if (World.Listener == this)
            World.Listener = World.FindAll<AudioListener>().Find(other => other != this && other.IsActive);
    }
}

public sealed partial class World
{
    internal AudioListener? Listener { get; set; }
}
