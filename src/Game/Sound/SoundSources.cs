using Quenvar.Framework;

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
    /// <summary>Heard all the time, from one's own weapon and from the other's.</summary>
    public SoundIDs PlayerSound { get; set; } = SoundIDs.None;
    public SoundIDs OpponentSound { get; set; } = SoundIDs.None;
    public SoundIDs ParrySound { get; set; } = SoundIDs.None;
    public IReadOnlyDictionary<SoundIDs, SoundIDs> OverrideSoundIDs { get; set; } = new Dictionary<SoundIDs, SoundIDs>();

    public SoundIDs? TryGetOverrideSoundID(SoundIDs soundID) => OverrideSoundIDs.GetValueOrDefault(soundID);
    public void PlayPlayerSound() => PlayIdle(PlayerSound);
    public void PlayOpponentSound() => PlayIdle(OpponentSound);

    void PlayIdle(SoundIDs sound)
    {
        if (sound != SoundIDs.None)
            Play(sound.Path, true);
    }
}
