/*
 * Applies the effects of cards and times the casting of support cards. InitialEffect applies its
 * effects and ends within its start. CastSupport plays an animation and applies the remaining
 * effects once, at SupportActivate or at the latest when it moves on; a casting duration in
 * SupportState takes precedence over the animation's length.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>Applies a card's initial effects.</summary>
public sealed class InitialEffect : PlayerBattleAction
{
    public override bool ShouldPerformAction => CurrentCard?.InitialEffects.Length > 0;

    protected override void OnStart()
    {
        // Only a HealWhileCasting result is kept for later, and only if the current state is a
        // support state.
        foreach (var effect in CurrentCard!.InitialEffects)
            if (effect.Apply(Player, CurrentCard) is HealWhileCasting casting)
                (BattleState as PlayerStateSupport)?.AddCastingEffect(casting);
        NextAction();
    }
}

/// <summary>Casts a support card, for the duration that its effects name or else for that of its animation.</summary>
public sealed class CastSupport : PlayerBattleAction
{
    FP totalDuration;

    CardActionsConfig Config => CurrentCard!.ActionsConfig;

    protected override void OnStart()
    {
        totalDuration = FP.Zero;
        PlayAnimation(Config.SupportType?.AnimationState ?? AnimationState.Idle);
        SupportState.SetIsNextCardConsumptionAllowed(Config.CancelAllowed && Config.MovementDelay.Raw == 0);
    }

    public override void OnAnimationEvent(in AnimationEvent item)
    {
        // With a casting duration of 3 s and an animation of 1 s, AnimationEnd is ignored here and
        // OnUpdate ends the cast after 3 s.
        if (item.EventType == AnimationEventType.SupportActivate)
            TryActivateEffects();
        else if (item.EventType == AnimationEventType.AnimationEnd && SupportState.EffectCastingDuration.Raw <= 0)
            NextAction();
    }

    protected override void OnUpdate(FP deltaTime)
    {
        totalDuration += deltaTime;
        if (SupportState.EffectCastingDuration.Raw > 0 && totalDuration > SupportState.EffectCastingDuration)
            NextAction();
        else if (Config.CancelAllowed && totalDuration >= Config.MovementDelay && !SupportState.IsNextCardConsumptionAllowed)
            SupportState.SetIsNextCardConsumptionAllowed(true);
    }

    void TryActivateEffects()
    {
        // The event and NextAction both come here; the test keeps the effects from being applied
        // twice.
        if (SupportState.IsSupportSucceed)
            return;
        foreach (var effect in CurrentCard!.PostActionEffects)
            effect.Apply(Player, CurrentCard);
        SupportState.OnSupportSuccess();
    }

    protected override void NextAction()
    {
        // Covers animations without a SupportActivate event. A cast that ends without NextAction
        // before that event applies none of these effects.
        TryActivateEffects();
        base.NextAction();
    }

    protected override void OnEnd() => SupportState.StopCastingEffects();
}
