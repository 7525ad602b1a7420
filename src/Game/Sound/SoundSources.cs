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
    readonly Dictionary<string, SoundIDs> overrideSoundIDs = [];

    /// <summary>Takes the replacements that the catalogue has for the weapon and for a boss; of two for one sound the later wins.</summary>
    /// <param name="model">Such as "EQ-lantern-ls".</param>
    public void Init(string? model, bool isBoss = false)
    {
        overrideSoundIDs.Clear();
        foreach (var wielder in new[] { model?[(model.IndexOf('-') + 1)..], isBoss ? "boss" : null })
            foreach (var sound in SoundIDs.Members!.Where(sound => sound.Wielders.Contains(wielder)))
                foreach (var common in sound.Replaces)
                    overrideSoundIDs[common] = sound;
    }

    public SoundIDs? TryGetOverrideSoundID(SoundIDs soundID) => overrideSoundIDs.GetValueOrDefault(soundID.Value);

    /// <summary>Heard all the time, from one's own weapon and, with a position, from the opponent's.</summary>
    public void PlayPlayerSound() => PlayIdle("idle", is2D: true);
    public void PlayOpponentSound() => PlayIdle("idleOpponent", is2D: !IsActive);

    void PlayIdle(string name, bool is2D)
    {
        Is2D = is2D;
        if (overrideSoundIDs.TryGetValue(name, out var sound))
            Play(sound.Path, true);
    }
}
