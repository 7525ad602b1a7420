using Quenvar.Engine;

namespace Quenvar.Framework;

/// <summary>The audio sources of one object, as many as ever played there at once.</summary>
sealed class AudioSourcePool(SceneObject owner)
{
    readonly Queue<AudioSource> idle = [];

    public SceneObject Owner => owner;

    /// <param name="ended">Called each time the source has ended a sound.</param>
    public AudioSource Take(Action<AudioSource> ended)
    {
        if (idle.TryDequeue(out var waiting))
            return waiting;
        var made = owner.Add<AudioSource>();
        made.Ended += () => ended(made);
        return made;
    }

    public void Return(AudioSource source) => idle.Enqueue(source);
}
