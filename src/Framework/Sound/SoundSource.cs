using Quenvar.Engine;

namespace Quenvar.Framework;

/// <summary>A source of sounds, such as a weapon, a fighter or a fire. It remembers what it plays, to stop it.</summary>
public class SoundSource : Component
{
    readonly HashSet<int> playing = [];

    /// <summary>Plays sounds without a position.</summary>
    public bool Is2D { get; set; }

    /// <summary>The distance up to which its sounds keep their volume.</summary>
    public float Distance { get; set; } = 1;
    public bool StopAllOnDestroy { get; set; }
    public bool IsStopFading { get; set; }
    public float StopFadingTime { get; set; }

    internal AudioSourcePool Pool => field ??= new(Object);

    /// <summary>The number of the play, or <see cref="SoundManager.NoPlay"/>.</summary>
    public int Play(SoundReference sound, bool isLoop = false, float volumeMultiplier = 1)
    {
        var manager = SoundManager.Instance;
        var playID = Is2D ? manager.Play(sound, isLoop, volumeMultiplier) : manager.PlayAt(sound, isLoop, this, volumeMultiplier);
        // On an object that is switched off it has ended already.
        if (manager.GetSoundTypeIDByPlayID(playID) != null)
            playing.Add(playID);
        return playID;
    }

    public int Play(string soundPath, bool isLoop = false) =>
        World.Assets.TryLoad<SoundReference>(soundPath) is { } sound ? Play(sound, isLoop) : SoundManager.NoPlay;

    public void Stop(int playID)
    {
        Check.That(playing.Contains(playID), $"stopping playID({playID}) is not playing in this source");
        SoundManager.Instance.Stop(playID, IsStopFading, StopFadingTime);
    }

    public void StopAll()
    {
        foreach (var playID in playing.ToArray())
            Stop(playID);
    }

    protected override void OnWake() => SoundManager.Instance.SoundEnded += Forget;

    protected override void OnDestroy()
    {
        if (!SoundManager.HasInstance)
            return;
        if (StopAllOnDestroy)
            StopAll();
        SoundManager.Instance.SoundEnded -= Forget;
    }

    protected bool IsPlaying(int playID) => playing.Contains(playID);

    protected virtual void OnSoundEnded(int playID) { }

    void Forget(int playID)
    {
        if (playing.Remove(playID))
            OnSoundEnded(playID);
    }
}
