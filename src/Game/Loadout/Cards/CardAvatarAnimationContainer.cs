using Quenvar.Lirra.Effects;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Loadout;

/// <summary>The player's fighter performing a card's move, with a weapon of the card's type, its trail, effects and sounds.</summary>
public sealed class CardAvatarAnimationContainer : Component
{
    /// <summary>The fighter stands left of the middle, since most moves reach to the right.</summary>
    static readonly Vector3 place = new(-.35f, 0, 0);

    static readonly Vector3 dust = new(.8f, .62f, .55f);

    [Element] AvatarRenderer avatarRenderer = null!;

    GameDataCard card = null!;
    StageEffects effects = null!;
    FXController fx = null!;
    AnimationSoundPlayer source = null!;
    Routine? playing;

    [Element] public Button PlayPreviewButton { get; private set; } = null!;

    /// <summary>The preset whose armour the fighter wears.</summary>
    public Preset AvatarPreset { get; private set; } = null!;

    Avatar Avatar => avatarRenderer.Avatar;
    static FighterStudio Studio => FighterStudio.Instance;

    public void Init(GameDataCard shown)
    {
        card = shown;
        var player = CurrentPlayer.Player;
        var weaponType = card.WeaponType!;
        var own = player.PresetManager.GetActiveSequenceByWeaponType(weaponType);
        AvatarPreset = own.IsEquipmentValid ? own : player.PresetManager.ActivePreset;
        var weapon = player.EquipmentSkinManager.GetPreset(weaponType).GetSkins().FirstOrDefault(skin => skin.IsWeapon)
            ?? (own.IsEquipmentValid ? own.Weapon!.GetGameData() : null)
            ?? GameData.Current.GetEquipmentWeaponById(GameData.Current.GameConfig.GetDefaultWeaponIDByWeaponType(weaponType));
        var look = player.GetLook(AvatarPreset, Studio.Wardrobe, tryOn: weapon);

        effects = new(avatarRenderer.Stage, Studio.Effects);
        source.Init(look, new());
        fx = new(Avatar, effects, dust);
        Avatar.Placement.LocalPosition = place;
        Avatar.Play(AnimationState.Idle);
        Avatar.Wear(look);
    }

    /// <summary>Plays the move once from its start, as soon as the figure is made.</summary>
    public void PlayAnimation()
    {
        ResetAnimationState();
        playing = StartRoutine(Perform());
    }

    /// <summary>Ends the move and silences it. Its sounds are of several types, so the source stops them, not the sound manager.</summary>
    public void ResetAnimationState()
    {
        if (playing is { IsRunning: true })
            Avatar.Play(AnimationState.Idle);
        if (Avatar.IsReady)
            fx.LoadFX();
        playing?.Stop();
        Avatar.UnfreezeWeapon();
        source.StopAll();
    }

    protected override void OnWake()
    {
        source = Object.Add<AnimationSoundPlayer>();
        source.StopAllOnDestroy = true;
        PlayPreviewButton.Clicked += PlayAnimation;
    }

    protected override void OnFrame()
    {
        fx?.Advance(Clock.Delta);
        effects?.Advance(Clock.Delta);
    }

    IEnumerator Perform()
    {
        yield return Wait.Until(() => Avatar.IsReady);
        var state = GameData.Current.GetAnimationState(card);
        var animator = Avatar.Animator!;
        Avatar.Play(state, blend: .08f);
        var clip = animator.State;
        var move = FighterMotion.FindMove(Studio.Moves, animator.Weapon.Name, clip);
        var sounds = new MoveSounds(source);
        sounds.Begin(state, move, card.WeaponType!.WeaponSet);
        fx.LoadFX(move);
        var activation = move?.Activate / 1000f;
        while (animator.State == clip && animator.NormalizedTime < 1)
        {
            sounds.Advance(animator.Time);
            HoldWeapon(move, animator.Time * 1000);
            if (animator.Time >= activation)
            {
                activation = null;
                var isHealing = state is AnimationState.Healing or AnimationState.FirstAid;
                source.PlayAnimationSound(isHealing ? SoundIDs.Healing : SoundIDs.PositiveSup);
            }
            yield return null;
        }
        // A defence loops until another state follows.
        if (animator.IsLooping && animator.State == clip)
            Avatar.Play(AnimationState.Idle);
    }

    /// <summary>Some moves let go of the weapon for a while: it stays in place until the hand takes it again.</summary>
    void HoldWeapon(Move? move, float milliseconds)
    {
        if (move?.WeaponFreeze is [var released, var retaken] && milliseconds >= released && milliseconds < retaken)
            Avatar.FreezeWeapon();
        else
            Avatar.UnfreezeWeapon();
    }
}
