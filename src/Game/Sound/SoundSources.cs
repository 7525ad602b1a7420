namespace Quenvar.Lirra.Sound;

/// <summary>Starts its sound by itself, for places such as a fire, a mill or a crowd.</summary>
public sealed class AutoPlaySoundSource : SoundSource
{
    public SoundIDs Sound { get; set; } = SoundIDs.None;
    public bool IsLoop { get; set; }

    protected override void OnStart() => Play(Sound.Path, IsLoop);
}

/// <summary>The special sounds of a weapon, which replace the common ones.</summary>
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

    /// <summary>Plays the ambient sound of the player's own weapon, or with a position that of the opponent's.</summary>
    public void PlayPlayerSound() => PlayIdle("idle", is2D: true);
    public void PlayOpponentSound() => PlayIdle("idleOpponent", is2D: !IsActive);

    void PlayIdle(string name, bool is2D)
    {
        Is2D = is2D;
        if (overrideSoundIDs.TryGetValue(name, out var sound))
            Play(sound.Path, true);
    }
}
