namespace Quenvar.Engine;

/// <summary>The point from which the sounds of a world are heard. Only the first active one counts.</summary>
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
