/*
 * Decides when one perk acts. The owner's controller passes events to Receive: an inactive perk
 * asks its Trigger, an active one checks its ending. Activation only queues the perk with the
 * controller of EffectTarget, which may be the opponent's; that controller applies the effect
 * later, and finds out from IsActive that a lasting perk has ended. The constructor needs a
 * PerkEffect and a PerkCondition, and PlayerPerkController.Init filters for both.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>One perk of a fighter: active from the moment its condition is met until it expires.</summary>
public sealed class PlayerPerk
{
    /// <summary>
    /// PerkExpirationValue is one string with several readings, chosen by expiration.Logic: a
    /// number for Duration and LastAttackDuration, a status effect for StatusEffect, a card type
    /// for the endings by card use.
    /// </summary>
    readonly FP expirationValue;
    readonly StatusEffectType? expirationStatus;
    readonly PerkExpirationType expiration;

    public PlayerPerk(PlayerController owner, OwnedPerk perk)
    {
        Owner = owner;
        GameData = perk.GameData;
        PerkValue = perk.Value;
        MinorEffect1 = FP.Parse(GameData.MinorEffect1);
        Effect = PerkEffects.Get(GameData.PerkEffect!.Kind);
        Trigger = new(owner, GameData.PerkCondition!, GameData.PerkConditionValue);
        EffectTarget = GameData.PerkEffect.Target == BattleTargetType.Enemy ? owner.Other : owner;
        expiration = GameData.PerkExpiration ?? PerkExpirationType.Never;
        expirationValue = FP.Parse(GameData.PerkExpirationValue);
        expirationStatus = expiration.Logic == PerkExpirationLogic.StatusEffect
            ? StatusEffectType.FromString(GameData.PerkExpirationValue) : null;
        // Reads the condition's target from Trigger, so Trigger has to be built first.
        ExpirationTarget = TriggerHandler.GetTarget(owner, expiration.Target, Trigger.ConditionTarget) ?? owner;
    }

    public PlayerController Owner { get; }
    public GameDataPerk GameData { get; }
    public FP PerkValue { get; }

    /// <summary>A second number, which means something else for each kind of perk.</summary>
    public FP MinorEffect1 { get; }
    public PerkEffect Effect { get; }
    public TriggerHandler Trigger { get; }
    public PlayerController EffectTarget { get; }

    /// <summary>The fighter whose events end the perk: the owner, unless the ending or the condition names the opponent.</summary>
    public PlayerController ExpirationTarget { get; }
    /// <summary>
    /// OnHit, OnGetHit and StaminaCost perks count as passive as well: the controller keeps them
    /// until they end instead of executing them once.
    /// </summary>
    public bool IsPassive => Effect.Execution != ExecutionType.OnActivation;
    public bool IsActive { get; private set; }
    public int ActivationNetworkFrame { get; private set; }
    public FP ElapsedActiveTime { get; private set; }

    /// <summary>The status effect that activated it, or null.</summary>
    public StatusEffect? TriggeredStatusEffect { get; private set; }

    public bool IsEffectCard(PlayerBattleCard card) => card.IsMatched(GameData.CardType, GameData.DefenseCategory, GameData.CardID);

    /// <summary>Whether the price of a card is lower with this perk.</summary>
    public bool IsStaminaCostReduced(PlayerBattleCard card) =>
        card.GameData.StaminaCost >= MinorEffect1 && IsEffectCard(card) &&
        (GameData.PerkEffect!.Kind != PerkEffectKind.MultiHitStaminaCostReduce ||
            (card.IsAttack && card.ActionsConfig.GetHitDistanceRatios.Length > 1));

    void Activate()
    {
        IsActive = true;
        ActivationNetworkFrame = Owner.Gameplay.CurrentNetworkFrame;
        ElapsedActiveTime = FP.Zero;
        EffectTarget.PerkController.AddEffect(this);
    }

    /// <summary>
    /// Only lowers the flag. The controller sees it in its next ProcessPassivePerks and calls Hold
    /// with sign -1 there; calling Hold here too would take the value off twice.
    /// </summary>
    void Deactivate()
    {
        IsActive = false;
        TriggeredStatusEffect = null;
    }

    public void Execute()
    {
        // Deactivates first, so the effect runs with IsActive false and TriggeredStatusEffect
        // null, and the next event can trigger the perk again. Execute is set for the OnActivation
        // kinds alone, hence only non-passive perks may get here.
        Deactivate();
        Effect.Execute!(this);
    }

    public void Receive(in BattleEvent item)
    {
        if (!IsActive)
        {
            if (!Trigger.Receive(item))
                return;
            TriggeredStatusEffect = item.Effect;
            Activate();
            // The event that activates a perk neither adds time to it nor ends it.
            return;
        }
        // Time is added before the check, so a Duration of three steps ends at the third Update
        // after the activation.
        if (item.Type == TriggerType.Update)
            ElapsedActiveTime += MainGameplayManager.StepTime;
        if (IsExpired(item))
            Deactivate();
    }

    bool IsExpired(in BattleEvent item) => item.Type switch
    {
        TriggerType.Update => IsExpired(),
        TriggerType.OnGetHit =>
            expiration.Logic == PerkExpirationLogic.OnGetHit && item.Player == ExpirationTarget && item.Hit!.IsLastHit,
        TriggerType.CardUseEndedNonInterrupted or TriggerType.CardUseInterrupted =>
            item.Player == ExpirationTarget && IsExpired(item.Card!),
        _ => false,
    };

    /// <summary>Checks the endings that depend on time or on the state of the fight; events report the others.</summary>
    bool IsExpired() => expiration.Logic switch
    {
        PerkExpirationLogic.Duration => ElapsedActiveTime >= expirationValue,
        PerkExpirationLogic.ConditionFalse => !Trigger.IsConditionValid(),
        PerkExpirationLogic.StatusEffect => !ExpirationTarget.StatusEffectController.HasEffect(expirationStatus),
        PerkExpirationLogic.NotOnGround => !ExpirationTarget.BattleController.IsKnockedDown && !Owner.PlayerBattleState.IsAttacking,
        PerkExpirationLogic.LastAttackDuration => !Owner.BattleController.IsLastAttackUninterrupted ||
            TriggerHandler.Compare(expirationValue, Owner.Gameplay.Time - Owner.BattleController.LastUninterruptedAttackTime,
                expiration.Parameters!.ComparisonType),
        _ => false,
    };

    /// <summary>A card that ends in the frame of the activation does not count.</summary>
    bool IsExpired(PlayerBattleCard card)
    {
        if (expiration.Logic is not (PerkExpirationLogic.CardUseEnd or PerkExpirationLogic.NextCardUseEnd) ||
            ActivationNetworkFrame == Owner.Gameplay.CurrentNetworkFrame)
            return false;
        // Skips a card that was already in use. With an activation in frame 100, a latest card use
        // in frame 90 gives 100 >= 90 and the perk stays; one in frame 105 lets it end.
        if (expiration.Logic == PerkExpirationLogic.NextCardUseEnd && ActivationNetworkFrame >= ExpirationTarget.LatestCardUseFrame)
            return false;
        return GameData.PerkExpirationValue == "" || card.CardType?.Value == GameData.PerkExpirationValue;
    }

    public override string ToString() => GameData.ID;
}
