using Quenvar.Forge;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Fighters;
using Quenvar.Numerics;

namespace Quenvar.Lirra.BattleUI;

/// <summary>What a fighter sounds like: his steps, his swings before they land, and what hits him.</summary>
public sealed class FighterSounds : SoundSource
{
    const float StepLength = .62f;

    BattleFighter fighter = null!;
    BattleSoundManager choice = null!;
    SoundingFighter sounding = null!;
    MoveSounds moveSounds = null!;
    float lastStep;
    bool isWalking;

    internal void Follow(BattleFighter fighter, BattleSoundManager choice, Look look)
    {
        (this.fighter, this.choice) = (fighter, choice);
        // Both are always in the middle of the picture.
        Is2D = true;
        var player = fighter.Player;
        sounding = SoundingFighter.Of(look) with { Controller = player };
        moveSounds = new(sound => Play(sound));
        player.PlayerBattleState.GotHit += OnGotHit;
        player.PlayerBattleState.AttackInterrupted += StopSwings;
        player.Parried += () => Play(SoundIDs.Parry);
        player.PlayerBattleState.SupportState.SupportSuccess += card => Play(card.IsHealCard ? SoundIDs.Healing : SoundIDs.PositiveSup);
    }

    /// <summary>Both have a voice in an execution; the winner's weapon and the loser's armour are heard, too.</summary>
    public void PlayExecution(GameDataExecution execution, bool isWinner)
    {
        var name = $"EXS_{execution.WeaponType!.WeaponSet switch { AnimationWeaponSet.LS => "LS", AnimationWeaponSet.SAS => "SAS", _ => "GW" }}_{execution.Rarity.Value}_";
        foreach (var part in isWinner ? new[] { "Winner", "Weapon" } : ["Loser", "Armor"])
            if (SoundIDs.FromString(name + part) is { } sound)
                Play(sound);
    }

    /// <summary>The sound that is named like the clip of an emote, if there is one.</summary>
    public void PlayEmote(string clip)
    {
        if (SoundIDs.FromString(clip) is { } sound)
            Play(sound);
    }

    /// <summary>An execution or an emote is over, or nobody wants to see it to its end.</summary>
    public void FadeOut()
    {
        if (!IsAlive || !SoundManager.HasInstance)
            return;
        (IsStopFading, StopFadingTime) = (true, SoundFadeVolume.BattleConfig.FadingTime);
        StopAll();
        IsStopFading = false;
    }

    /// <summary>Whoever is stopped in what he did has no breath left: one hears the blow, but no cry.</summary>
    void OnGotHit(BattleHitInfo hit)
    {
        var isGuarded = hit.BlockResult == BlockResultType.Blocked || hit.GetHitAnimStateParams.Strength == HitStrength.BlockBreak;
        if (hit.IsInterruptSuccess)
        {
            StopSwings();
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
        Play(SoundIDs.OverGetHit);
    }

    /// <summary>One hears the weapon that strikes, or the one that is in its way.</summary>
    void PlayBlow(bool isGuarded)
    {
        choice.OnBlow();
        Play(SoundIDs.GetHit, isGuarded ? fighter : fighter.Other);
    }

    int Play(SoundIDs sound, BattleFighter? wielder = null) => choice.GetSound((wielder ?? fighter).WeaponSounds.TryGetOverrideSoundID(sound) ?? sound, sounding) is { } found ? Play(found) : SoundManager.NoPlay;

    /// <summary>What weakens a fighter is heard when it takes hold of him.</summary>
    public void PlayAura(StatusEffectType type)
    {
        if (type.SoundType == StatusEffectSoundType.AuraCurse)
            Play(SoundIDs.Curse);
        else if (type.SoundType == StatusEffectSoundType.AuraDebuff)
            Play(SoundIDs.NegativeSup);
    }

    /// <summary>A blow that never comes is not heard to the end.</summary>
    void StopSwings()
    {
        foreach (var playID in moveSounds.Swinging)
            if (SoundManager.Instance.GetSoundTypeIDByPlayID(playID) != null)
                Stop(playID);
        moveSounds.Swinging.Clear();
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
            Play(SoundIDs.Footstep);
        }
        moveSounds.Advance(animator.Time);
    }
}
