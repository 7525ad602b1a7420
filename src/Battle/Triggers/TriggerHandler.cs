/*
 * Decides when one condition from the game data is met. The constructor maps the condition's logic
 * to the single kind of event at which it is checked, and Receive ignores the other kinds. A
 * matching event is tested either against the state of the fight or against the card, hit or
 * effect it carries, and success raises Triggered. Callers can also ask without an event, through
 * IsConditionValid and IsCardConditionValid, which fire nothing.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>Watches one condition of the game data for the perks and movesets of one fighter.</summary>
public sealed class TriggerHandler(PlayerController player, TriggerCondition condition, string conditionValue)
{
    /// <summary>
    /// Parsed once for the numeric conditions. Those that match a name, such as a status effect or
    /// defence type, compare the text of conditionValue instead.
    /// </summary>
    readonly FP number = FP.Parse(conditionValue);
    /// <summary>
    /// Stays null for a target other than Self or Enemy. The conditions on weapon, cards, health
    /// and knockdown read it without a check, so they need one of those two.
    /// </summary>
    readonly PlayerController? target = GetTarget(player, condition.Target, null);
    /// <summary>
    /// Set at the first firing and not cleared again; it matters only for one-time conditions.
    /// </summary>
    bool isTriggered;

    public event Action? Triggered;

    /// <summary>The fighter whose actions the condition is about; null if it is about the fight.</summary>
    public PlayerController? ConditionTarget => target;

    /// <summary>
    /// A new logic needs an entry here as well as in IsStateMet or IsCardMet; without one here, the
    /// constructor throws.
    /// </summary>
    public TriggerType Trigger { get; } = condition.Logic switch
    {
        TriggerLogic.TrueOnStart or TriggerLogic.WeaponType or TriggerLogic.HasUnstoppable => TriggerType.Start,
        TriggerLogic.StatusEffect => TriggerType.StatusEffect,
        TriggerLogic.HealCardUse or TriggerLogic.CardUseByStamina or TriggerLogic.CardUseWithinAttackDuration or
            TriggerLogic.CardUseAttackGetHitType or TriggerLogic.CardUseByDefenseType => TriggerType.CardUseStart,
        TriggerLogic.HealCardSuccess or TriggerLogic.CardUseDefenseSuccess or TriggerLogic.UnstoppableSuccess =>
            TriggerType.CardUseEndedNonInterrupted,
        TriggerLogic.InterruptSuccess => TriggerType.OnHit,
        TriggerLogic.RemainingRoundTime or TriggerLogic.Overtime or TriggerLogic.OnHP or TriggerLogic.OnGround or
            TriggerLogic.NotInRange or TriggerLogic.LastAttackDuration => TriggerType.Update,
        _ => throw new ArgumentOutOfRangeException(nameof(condition), condition, null),
    };

    /// <summary>Fires once in the life of the handler.</summary>
    bool IsOneTime => condition.Logic is TriggerLogic.TrueOnStart or TriggerLogic.HasUnstoppable or TriggerLogic.Overtime;

    /// <summary>
    /// Self and Enemy are relative to the given player; any other type yields the default.
    /// </summary>
    public static PlayerController? GetTarget(PlayerController player, BattleTargetType type, PlayerController? defaultTarget) =>
        type == BattleTargetType.Self ? player : type == BattleTargetType.Enemy ? player.Other : defaultTarget;

    /// <summary>
    /// The first argument is the limit, the second the measured value: a limit of 0.3 and an actual
    /// 0.25 meet LessThanOrEqual. A comparison not listed counts as strictly greater.
    /// </summary>
    public static bool Compare(FP conditionValue, FP actual, ComparisonType comparison) => comparison switch
    {
        ComparisonType.Equal => actual == conditionValue,
        ComparisonType.LessThanOrEqual => actual <= conditionValue,
        ComparisonType.GreaterThanOrEqual => actual >= conditionValue,
        _ => actual > conditionValue,
    };

    /// <summary>Fires, and returns true, if the event meets the condition.</summary>
    public bool Receive(in BattleEvent item)
    {
        if (item.Type != Trigger || !IsMet(item))
            return false;
        // Marked before the event is raised, so a listener that asks IsConditionValid of a
        // one-time condition already gets false.
        isTriggered = true;
        Triggered?.Invoke();
        return true;
    }

    /// <summary>
    /// Events about a fighter count only if that fighter is the target. A hit must also be the last
    /// of its attack and have interrupted successfully.
    /// </summary>
    bool IsMet(in BattleEvent item) => item.Type switch
    {
        TriggerType.Start or TriggerType.Update => IsConditionValid(),
        TriggerType.OnHit => item.Player == target && item.Hit is { IsLastHit: true, IsInterruptSuccess: true },
        TriggerType.StatusEffect => item.Player == target && item.Effect!.StatusEffectType?.Value == conditionValue,
        TriggerType.CardUseStart or TriggerType.CardUseEndedNonInterrupted =>
            item.Player == target && IsCardMet(item.Card!, item.IsSuccessDefense),
        _ => false,
    };

    /// <summary>Whether the condition holds now, for perks that last as long as it does.</summary>
    public bool IsConditionValid() => (!IsOneTime || !isTriggered) && IsStateMet();

    /// <summary>
    /// Tests a card without firing or marking the trigger. Only conditions on the start of a card
    /// can hold, which is why the success of a defence is passed as false.
    /// </summary>
    public bool IsCardConditionValid(PlayerController eventPlayer, PlayerBattleCard card) =>
        Trigger == TriggerType.CardUseStart && eventPlayer == target && IsCardMet(card, false);

    /// <summary>
    /// Without parameters, the value has to match exactly.
    /// </summary>
    bool Compare(FP actual) => Compare(number, actual, condition.Parameters?.ComparisonType ?? ComparisonType.Equal);

    /// <summary>Conditions on the state of the fight.</summary>
    bool IsStateMet()
    {
        // Health is compared as a fraction of the maximum, so 30 of 120 is 0.25. The remaining
        // time counts only during the normal battle, not in overtime. LastAttackDuration looks at
        // the handler's own player, whatever the target is.
        var gameplay = player.Gameplay;
        return condition.Logic switch
        {
            TriggerLogic.TrueOnStart => true,
            TriggerLogic.WeaponType => target!.PlayerBattleData.Weapon == condition.Parameters?.Weapon,
            TriggerLogic.HasUnstoppable => target!.PlayerBattleData.Cards.Any(IsUnstoppable),
            TriggerLogic.Overtime => gameplay.TimerStateMachine?.CurrentState == BattleTimerStateType.Overtime,
            TriggerLogic.RemainingRoundTime => gameplay.TimerStateMachine is { CurrentState: BattleTimerStateType.NormalBattle } timer &&
                Compare(timer.TimeLeft),
            TriggerLogic.OnHP => Compare(target!.BattleController.CurrentHP / target.BattleController.MaxHP),
            TriggerLogic.OnGround => target!.BattleController.IsKnockedDown,
            TriggerLogic.NotInRange => !gameplay.BattleRange.IsInRange(number * BattleRange.BlockRange, BattleRange.DefaultRange),
            TriggerLogic.LastAttackDuration => player.BattleController.IsLastAttackUninterrupted && Compare(SinceLastAttack),
            _ => false,
        };
    }

    /// <summary>Conditions on a card that starts or ends.</summary>
    bool IsCardMet(PlayerBattleCard card, bool isSuccessDefense)
    {
        // These filters narrow each card condition before its own test: a condition on stamina
        // cost with a CardType set is not met by a card of another type, whatever it costs.
        var filter = condition.Parameters;
        if (filter != null && !card.IsMatched(filter.CardType, filter.DefenseCategory, filter.CardID))
            return false;
        // CardUseWithinAttackDuration ignores the ComparisonType and includes the limit: with a
        // value of 2 and the last attack at 10, a card at 12 still counts. The exception is out of
        // reach as long as the Trigger mapping sends only the logics listed here to card events.
        return condition.Logic switch
        {
            TriggerLogic.HealCardUse or TriggerLogic.HealCardSuccess => card.IsHealCard,
            TriggerLogic.CardUseByStamina => Compare(card.BattleStaminaCost),
            TriggerLogic.CardUseWithinAttackDuration => player.BattleController.IsLastAttackUninterrupted && SinceLastAttack <= number,
            TriggerLogic.CardUseAttackGetHitType => card.IsAttack &&
                card.ActionsConfig.GetHitTypes.Any(type => type.Value == conditionValue),
            TriggerLogic.CardUseByDefenseType => card.ActionsConfig.DefenseCategory?.Value == conditionValue,
            TriggerLogic.CardUseDefenseSuccess => isSuccessDefense,
            TriggerLogic.UnstoppableSuccess => IsUnstoppable(card),
            _ => throw new InvalidOperationException($"{condition} is not about cards"),
        };
    }

    /// <summary>
    /// Requires an attack, so a card of another kind does not count even if its Stoppable is false.
    /// </summary>
    static bool IsUnstoppable(PlayerBattleCard card) => card is { IsAttack: true, ActionsConfig.Stoppable: false };

    /// <summary>
    /// Has meaning only while IsLastAttackUninterrupted is true; both conditions that use it test
    /// that first.
    /// </summary>
    FP SinceLastAttack => player.Gameplay.Time - player.BattleController.LastUninterruptedAttackTime;
}
