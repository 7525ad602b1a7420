using Quenvar.Forge;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.BattleUI;

/// <summary>Plays the sounds of a fighter: footsteps, swings, and the hits that he takes.</summary>
public sealed class FighterSounds : AnimationSoundPlayer
{
    const float StepLength = .62f;

    BattleFighter fighter = null!;
    MoveSounds moveSounds = null!;
    float lastStep;
    bool isWalking;

    internal void Follow(BattleFighter fighter, BattleSoundManager choice, Look look)
    {
        var player = fighter.Player;
        this.fighter = fighter;
        moveSounds = new(this);
        Init(look, choice, player);
        player.PlayerBattleState.GotHit += OnGotHit;
        player.PlayerBattleState.AttackInterrupted += ForceInterrupt;
        player.PlayerBattleState.DefenseState.DefenseSuccess += category =>
        {
            if (category == CardDefenseCategory.Parry)
                PlayAnimationSound(SoundIDs.Parry);
        };
        player.PlayerBattleState.SupportState.SupportSuccess += card =>
            PlayAnimationSound(card.IsHealCard ? SoundIDs.Healing : SoundIDs.PositiveSup);
    }

    /// <summary>Plays the winner's voice and weapon, or the loser's voice and armour.</summary>
    public void PlayExecution(GameDataExecution execution, bool isWinner)
    {
        var weapon = execution.WeaponType!.WeaponSet switch { AnimationWeaponSet.LS => "LS", AnimationWeaponSet.SAS => "SAS", _ => "GW" };
        var name = $"EXS_{weapon}_{execution.Rarity.Value}_";
        foreach (var part in isWinner ? new[] { "Winner", "Weapon" } : ["Loser", "Armor"])
            if (SoundIDs.FromString(name + part) is { } sound)
                PlayAnimationSound(sound);
    }

    /// <summary>The sound that is named like the clip of an emote, if there is one.</summary>
    public void PlayEmote(string clip)
    {
        if (SoundIDs.FromString(clip) is { } sound)
            PlayAnimationSound(sound);
    }

    /// <summary>Fades out all sounds, after an execution or emote has ended or was skipped.</summary>
    public void FadeOut()
    {
        if (!IsAlive || !SoundManager.HasInstance)
            return;
        IsStopFading = true;
        StopFadingTime = SoundFadeVolume.BattleConfig.FadingTime;
        StopAll();
        IsStopFading = false;
    }

    /// <summary>A hit that interrupts is heard as the loss of poise. Without any, the blow is heard, but no cry.</summary>
    void OnGotHit(BattleHitInfo hit)
    {
        var isGuarded = hit.BlockResult == BlockResultType.Blocked || fighter.Player.PlayerBattleState.GetHitState.IsDefenseBreaking;
        if (hit.IsInterruptSuccess)
        {
            ForceInterrupt();
            if (hit.BlockResult == BlockResultType.Blocked || !hit.IsPoiseDamageEnabled || hit.PoiseDamage.Raw == 0)
                PlayBlow(isGuarded);
        }
        else
        {
            PlayHit(isGuarded);
        }
    }

    public void PlayHit(bool isGuarded = false)
    {
        PlayBlow(isGuarded);
        PlayAnimationSound(SoundIDs.OverGetHit);
    }

    /// <summary>Plays the sound of the striking weapon, or of the blocking one.</summary>
    void PlayBlow(bool isGuarded)
    {
        Choice.OnBlow();
        PlayAnimationSound(SoundIDs.GetHit, weapon: isGuarded ? Weapon : fighter.Other.Sounds.Weapon);
    }

    /// <summary>Plays the sound with which a curse or another negative status begins.</summary>
    public void PlayAura(StatusEffectType type)
    {
        if (type.SoundType == StatusEffectSoundType.AuraCurse)
            PlayAnimationSound(SoundIDs.Curse);
        else if (type.SoundType == StatusEffectSoundType.AuraDebuff)
            PlayAnimationSound(SoundIDs.NegativeSup);
    }

    internal void OnStateEntered(AnimationState state, Move? move)
    {
        moveSounds.Begin(state, move, fighter.Player.AnimationController.WeaponSet);
        isWalking = state is AnimationState.WalkForward or AnimationState.WalkBackward;
        lastStep = fighter.X;
    }

    internal void Advance(FighterAnimator animator)
    {
        if (isWalking && MathF.Abs(fighter.X - lastStep) > StepLength)
        {
            lastStep = fighter.X;
            PlayAnimationSound(SoundIDs.Footstep);
        }
        moveSounds.Advance(animator.Time);
    }
}
