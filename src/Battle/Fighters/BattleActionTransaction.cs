namespace Quenvar.Lirra.Battle;

/// <summary>Who caused a change of health, stamina or poise.</summary>
public enum BattleTransactionSource { None, StaminaRegen, CardUsage, Battle, Overtime, StatusEffect, TournamentSpecialMode, PoiseRefill }

/// <summary>One change that waits for the end of the step, with the reaction that it asks for.</summary>
public readonly record struct BattleActionTransaction(BattleTransactionSource Source)
{
    public BattleHitInfo? HitInfo { get; init; }

    /// <summary>Negative for damage.</summary>
    public FP ChangingHP { get; init; }

    /// <summary>Takes back lent health. That is no damage, so the round can still be flawless.</summary>
    public bool IsReturn { get; init; }

    /// <summary>A heal may not lift health above its maximum.</summary>
    public bool CheckMaxHP { get; init; }
    public FP ChangingStamina { get; init; }
    public FP ChangingPoise { get; init; }
    public bool BreakDefend { get; init; }
    public bool InterruptAttack { get; init; }
    public bool AttackDeflected { get; init; }
    public HitDirection OffBalanceDirection { get; init; } = HitDirection.None;
    public CardGetHitType? GrabGetHitType { get; init; }
}

/// <summary>Sums of damage by who caused it.</summary>
public sealed class DamageBySource
{
    /// <summary>What counts as done by the opponent.</summary>
    public static BattleTransactionSource[] PlayerDamageSources { get; } =
        [BattleTransactionSource.Battle, BattleTransactionSource.StatusEffect];

    readonly FP[] values = new FP[Enum.GetValues<BattleTransactionSource>().Length];

    public FP GetValue(BattleTransactionSource source) => values[(int)source];
    public void Set(BattleTransactionSource source, FP damage) => values[(int)source] = damage;
    public void Add(BattleTransactionSource source, FP damage) => values[(int)source] += damage;
}
