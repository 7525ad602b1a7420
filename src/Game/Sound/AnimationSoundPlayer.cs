namespace Quenvar.Lirra.Sound;

/// <summary>
/// Plays the sounds of a fighter, by his weapon, armour and voice. In a battle the opponent's come from his position.
/// </summary>
public class AnimationSoundPlayer : SoundSource
{
    /// <summary>Further than the listener ever is: a position changes the direction of a sound, not its volume.</summary>
    const float FullVolumeDistance = 12;
    const float OverVolume = .7f;

    readonly List<int> stopOnInterruptedPlayingIDs = [];
    SoundingFighter sounding = new();

    protected BattleSoundManager Choice { get; private set; } = new();

    public WeaponSoundConfig Weapon { get; private set; } = null!;

    protected override void OnWake()
    {
        base.OnWake();
        Weapon = Object.Add<WeaponSoundConfig>();
        Weapon.Distance = Distance = FullVolumeDistance;
    }

    public void Init(Forge.Look look, BattleSoundManager choice, Battle.PlayerController? controller = null)
    {
        Choice = choice;
        sounding = SoundingFighter.Of(look) with { Controller = controller };
        Weapon.Init(look.Weapon?.Model, isBoss: look.Creature != null);
    }

    /// <param name="weapon">The weapon whose replacement sounds apply, if not the fighter's own.</param>
    public void PlayAnimationSound(
        SoundIDs sound, float volumeMultiplier = 1, bool stopOnInterrupted = false, WeaponSoundConfig? weapon = null)
    {
        sound = (weapon ?? Weapon).TryGetOverrideSoundID(sound) ?? sound;
        if (Choice.GetSound(sound, sounding) is not { Clip: not null } found)
            return;
        Is2D = !found.Is3D || !sounding.IsOpponent || !IsActive;
        Start(found, volumeMultiplier);
        if (Choice.GetOver(sound, sounding) is { } over)
            Start(found with { Clip = over, Pitch = 1 }, volumeMultiplier * OverVolume);

        void Start(SoundReference reference, float volume)
        {
            var playID = Play(reference, isLoop: false, volume);
            if (stopOnInterrupted && IsPlaying(playID))
                stopOnInterruptedPlayingIDs.Add(playID);
        }
    }

    /// <summary>Stops the sounds that belong to an interrupted action.</summary>
    public void ForceInterrupt()
    {
        foreach (var playID in stopOnInterruptedPlayingIDs.ToArray())
            Stop(playID);
    }

    protected override void OnSoundEnded(int playID) => stopOnInterruptedPlayingIDs.Remove(playID);
}
