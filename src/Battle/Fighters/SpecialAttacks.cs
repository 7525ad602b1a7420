/*
 * Decides whether a card gets its special strike from the state the opponent is in at the moment
 * of the call. The card is filtered first: it must not be a defence, and its condition must belong
 * to the timing asked about. Only then is the enemy's state read, and nothing is stored between
 * calls.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>When a card strikes harder than usual.</summary>
public static class SpecialAttacks
{
    public static bool IsSpecialAttack(PlayerController attacker, PlayerBattleCard card, ConditionTimeType timing) =>
        !card.IsDefense && card.ActionsConfig.SpecialAttackCondition is { } condition && condition.ConditionTime == timing &&
        IsMet(condition, attacker.Other, card);

    static bool IsMet(CardSpecialAttackConditionType condition, PlayerController enemy, PlayerBattleCard card)
    {
        if (condition == CardSpecialAttackConditionType.EnemyIdle)
            return IsIdle(enemy.PlayerBattleState);
        if (condition == CardSpecialAttackConditionType.EnemyMidAir)
            return enemy.BattleController.IsMidAir;
        if (condition == CardSpecialAttackConditionType.EnemyOnGround)
            return enemy.BattleController.IsKnockedDown;
        // Strictly below the limit: at a limit of 3, exactly 3 does not count. A card with this
        // condition must have AttackParams.
        if (condition == CardSpecialAttackConditionType.EnemyStamina)
            return enemy.BattleController.CurrentStamina < card.AttackParams!.EnemyStamina;
        if (condition == CardSpecialAttackConditionType.EnemyCurse)
            return enemy.StatusEffectController.HasEffect<Curse>();
        // A new condition needs its own branch above, or checking it at its timing throws.
        throw new ArgumentOutOfRangeException(nameof(condition), condition, null);
    }

    /// <summary>A fighter who defends too early or too late counts as idle.</summary>
    static bool IsIdle(PlayerBattleStateController states) =>
        states.IdleState.IsRunning || states.GetHitState.IsRunning ||
            (states.DefenseState.IsRunning && !states.DefenseState.IsDefenseActive);
}
