namespace Quenvar.Lirra.Sound;

/// <summary>A place that sounds from the moment in which it appears: a fire, a mill, a crowd.</summary>
public sealed class AutoPlaySoundSource : SoundSource
{
    public SoundIDs Sound { get; set; } = SoundIDs.None;
    public bool IsLoop { get; set; }

    protected override void OnStart() => Play(Sound.Path, IsLoop);
}

/// <summary>What a weapon sounds like where it differs from others of its kind.</summary>
public sealed class WeaponSoundConfig : SoundSource
{
    IReadOnlyDictionary<string, string> sounds = new Dictionary<string, string>();

    /// <param name="overrides">By the value of the common sound.</param>
    public void Init(IReadOnlyDictionary<string, string>? overrides) => sounds = overrides ?? new Dictionary<string, string>();

    public SoundIDs? TryGetOverrideSoundID(SoundIDs soundID) => Find(soundID.Value);

    /// <summary>Heard all the time, from one's own weapon and from the other's.</summary>
    public void PlayPlayerSound() => PlayIdle("idle");
    public void PlayOpponentSound() => PlayIdle("idleOpponent");

    void PlayIdle(string name)
    {
        if (Find(name) is { } sound)
            Play(sound.Path, true);
    }

    SoundIDs? Find(string name) => sounds.TryGetValue(name, out var value) ? SoundIDs.FromString(value) : null;
}
