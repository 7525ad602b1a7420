/*
 * Ties kinds of perks to what they do in the fight, as delegates that get the perk as an argument.
 * PlayerPerk looks up its entry once, when it is built. From then on PlayerPerkController calls
 * Hold when the perk starts or stops counting and OnHit at hits while it counts, and reaches
 * Execute through PlayerPerk.Execute. Hold has to take back at sign -1 the values, list entries
 * and card levels that it gave at sign 1. Effects with a chance draw from the Randomizer of the
 * fight, so the order of the conditions around a draw decides which numbers later draws get.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>When the effect of an active perk is executed.</summary>
public enum ExecutionType { OnActivation, OnHit, OnGetHit, StaminaCost, None }

/// <summary>The effect of one kind of perk. The values come from the perk.</summary>
/// <param name="Hold">Adds the perk's value when it begins (sign 1) and removes it when it ends (sign -1).</param>
/// <param name="Execute">Called once, when the perk is activated.</param>
/// <param name="OnHit">Called at each hit that the fighter deals or takes.</param>
public sealed record PerkEffect(ExecutionType Execution, Action<PlayerPerk, int>? Hold = null, Action<PlayerPerk>? Execute = null,
    Action<PlayerPerk, BattleHitInfo>? OnHit = null);

/// <summary>The effects of all kinds of perks.</summary>
public static class PerkEffects
{
    /// <summary>
    /// One entry serves all perks of its kind, so it may hold no state of a single perk. The
    /// StaminaCost entries have no delegate: PlayerPerkController reads those perks itself when it
    /// sets the card prices.
    /// </summary>
    static readonly Dictionary<PerkEffectKind, PerkEffect> table = new()
    {
        [PerkEffectKind.IncreaseForwardMovementSpeed] = Value(PerkEffectValueKeys.ForwardMovementSpeed),
        [PerkEffectKind.IncreaseAttack] = Value(PerkEffectValueKeys.BaseDamage),
        [PerkEffectKind.IncreaseDefense] = Value(PerkEffectValueKeys.BaseDefense),
        [PerkEffectKind.IncreaseDamage] = Value(PerkEffectValueKeys.FinalDamage),
        [PerkEffectKind.IncreaseCurseDamage] = Value(PerkEffectValueKeys.CurseDamage),
        [PerkEffectKind.IncreaseCurseDuration] = Value(PerkEffectValueKeys.CurseDuration),
        [PerkEffectKind.IncreaseStaminaRegen] = Value(PerkEffectValueKeys.StaminaRegen),
        [PerkEffectKind.IncreaseBlockBreakChance] = Value(PerkEffectValueKeys.BlockBreakChance),
        [PerkEffectKind.DecreaseBlockBreakChance] = Value(PerkEffectValueKeys.BlockBreakChance, -1),
        [PerkEffectKind.IncreaseBlockDuration] = Value(PerkEffectValueKeys.BlockDuration),
        [PerkEffectKind.IncreaseStunChance] = Value(PerkEffectValueKeys.StunChance),
        [PerkEffectKind.IncreaseHealEffectiveness] = Value(PerkEffectValueKeys.HealEffectiveness),
        [PerkEffectKind.IncreaseMaxHP] = new(ExecutionType.None, Hold: IncreaseMaxHP),
        [PerkEffectKind.IncreaseCardLevel] = new(ExecutionType.None, Hold: IncreaseCardLevel),
        [PerkEffectKind.DamageReduction] = Member(values => values.RandomDamageReductionPerks),
        [PerkEffectKind.Unstoppable] = Member(values => values.RandomUnstoppablePerks),
        [PerkEffectKind.StaminaCostReduce] = new(ExecutionType.StaminaCost),
        [PerkEffectKind.MultiHitStaminaCostReduce] = new(ExecutionType.StaminaCost),
        [PerkEffectKind.Heal] = new(ExecutionType.OnActivation, Execute: Heal),
        [PerkEffectKind.ExtraStamina] = new(ExecutionType.OnActivation,
            Execute: perk => perk.EffectTarget.BattleController.ModifyStamina(perk.PerkValue, BattleTransactionSource.Battle)),
        [PerkEffectKind.ReduceCurseTime] = new(ExecutionType.OnActivation,
            Execute: perk => GetCurse(perk.Owner)?.ModifyDuration(-(perk.PerkValue * 1000))),
        [PerkEffectKind.ReflectCurse] = new(ExecutionType.OnActivation, Execute: ReflectCurse),
        [PerkEffectKind.StealHPOnHit] = new(ExecutionType.OnHit, OnHit: StealHP),
        [PerkEffectKind.ReflectDamageOnGetHit] = new(ExecutionType.OnGetHit, OnHit: ReflectDamage),
        [PerkEffectKind.StunOnHit] = new(ExecutionType.OnHit, OnHit: StunOnHit),
        [PerkEffectKind.CurseOnHit] = new(ExecutionType.OnHit, OnHit: CurseOnHit),
        [PerkEffectKind.ExtendCurseTimeOnHit] = new(ExecutionType.OnHit, OnHit: ExtendCurseTime),
    };

    /// <summary>
    /// Throws KeyNotFoundException for a kind without an entry, which stops the PlayerPerk
    /// constructor that calls it.
    /// </summary>
    public static PerkEffect Get(PerkEffectKind kind) => table[kind];

    /// <summary>
    /// A factor of -1 lets two kinds share one sum. DecreaseBlockBreakChance with a PerkValue of
    /// 0.2 adds 0.2 * (1 * -1) = -0.2 when it begins and 0.2 * (-1 * -1) = 0.2 when it ends.
    /// </summary>
    static PerkEffect Value(PerkEffectValueKeys key, int factor = 1) =>
        new(ExecutionType.None,
            Hold: (perk, sign) => perk.EffectTarget.PerkController.EffectValues.ModifyValue(key, perk.PerkValue * (sign * factor)));

    static PerkEffect Member(Func<PerkEffectValues, List<PlayerPerk>> getList) => new(ExecutionType.None, Hold: (perk, sign) =>
    {
        // Looked up at each call, since PlayerPerkController.Init replaces the EffectValues object
        // and a kept list would belong to the old one.
        var list = getList(perk.EffectTarget.PerkController.EffectValues);
        if (sign > 0)
            list.Add(perk);
        else
            list.Remove(perk);
    });

    /// <summary>The health that comes with it is not taken back.</summary>
    static void IncreaseMaxHP(PlayerPerk perk, int sign)
    {
        perk.Owner.PerkController.EffectValues.ModifyValue(PerkEffectValueKeys.MaxHP, perk.PerkValue * sign);
        var target = perk.EffectTarget.BattleController;
        if (sign > 0)
            target.ModifyHP(target.MaxHP * perk.PerkValue, BattleTransactionSource.Battle, true);
    }

    static void IncreaseCardLevel(PlayerPerk perk, int sign)
    {
        // Rounds before the sign is applied. A value of 1.2 gives 2 levels and later takes 2 back;
        // rounding -1.2 up would give -1 and leave one level on the card.
        var levels = (int)FPMath.Ceiling(perk.PerkValue) * sign;
        var filter = perk.GameData.PerkEffect!.Parameters;
        foreach (var card in perk.EffectTarget.PlayerBattleData.Cards)
            if (perk.IsEffectCard(card) && (filter == null || card.IsMatched(filter.CardType, filter.DefenseCategory, filter.CardID)))
                card.AddPerkLevelModification(levels);
    }

    static void Heal(PlayerPerk perk)
    {
        // HealEffectiveness is a bonus on top of 1: with 0.5, a PerkValue of 0.1 becomes (1 + 0.5)
        // * 0.1 = 0.15.
        var percent = (FP.One + perk.Owner.PerkController.EffectValues[PerkEffectValueKeys.HealEffectiveness]) * perk.PerkValue;
        perk.EffectTarget.BattleController.AddHPPercentage(percent, BattleTransactionSource.Battle, true);
    }

    static Curse? GetCurse(PlayerController player) => player.StatusEffectController.GetEffect<Curse>();

    /// <summary>Draws a random number even for a curse that was reflected already.</summary>
    static void ReflectCurse(PlayerPerk perk)
    {
        // Without a curse no number is drawn. Moving Draw within this condition would shift the
        // numbers that later draws get from the same seed.
        if (GetCurse(perk.Owner) is { } curse && Draw(perk) <= perk.PerkValue && !curse.IsReflected)
            curse.Reflect();
    }

    static void StealHP(PlayerPerk perk, BattleHitInfo hit)
    {
        var amount = hit.FinalDamage * perk.PerkValue;
        if (amount.Raw <= 0)
            return;
        perk.EffectTarget.PerkController.EffectValues.IsStealHP = true;
        perk.EffectTarget.BattleController.ModifyHP(amount, BattleTransactionSource.Battle, true);
    }

    static void ReflectDamage(PlayerPerk perk, BattleHitInfo hit)
    {
        // MinorEffect1 is the chance here and PerkValue the share: 0.3 of 50 unblocked damage
        // sends back 15.
        if (Draw(perk) <= perk.MinorEffect1)
            perk.EffectTarget.Other.BattleController.ReduceHP(hit.UnblockedDamage * perk.PerkValue, BattleTransactionSource.Battle);
    }

    static void StunOnHit(PlayerPerk perk, BattleHitInfo hit)
    {
        // IsLastHit comes first, so the earlier hits of a card draw nothing. The draw comes before
        // the two checks behind it, so a last hit that was blocked or already carries a stun uses
        // up a number too. A PerkValue of 1.5 is passed on as 1500.
        if (hit.IsLastHit && Draw(perk) <= perk.GameData.EffectChance && !hit.HasEffectApplied<Stun>() &&
            hit.BlockResult != BlockResultType.Blocked)
            hit.AddAppliedEffect(Stun.Apply(perk.EffectTarget.Other, perk.PerkValue * 1000));
    }

    static void CurseOnHit(PlayerPerk perk, BattleHitInfo hit)
    {
        // The checks stand in the same order as in StunOnHit, for the same reason. MinorEffect1 is
        // passed on unscaled, unlike the two values beside it.
        if (hit.IsLastHit && Draw(perk) <= perk.GameData.EffectChance && !hit.HasEffectApplied<Curse>() &&
            hit.BlockResult != BlockResultType.Blocked)
            Curse.ApplyOnHitEffect(perk.EffectTarget.Other, FP.Parse(perk.GameData.MinorEffect2) * 1000, perk.PerkValue * 1000,
                perk.MinorEffect1, hit);
    }

    /// <summary>Extends only the curse that activated the perk.</summary>
    static void ExtendCurseTime(PlayerPerk perk, BattleHitInfo hit)
    {
        // A perk whose activating event carried no status effect has null in
        // TriggeredStatusEffect, which equals no curse, so nothing is extended.
        if (hit.IsLastHit && GetCurse(perk.EffectTarget.Other) is { } curse && curse == perk.TriggeredStatusEffect)
            curse.ModifyDuration(perk.PerkValue * 1000);
    }

    /// <summary>
    /// Yields 0 to 1 with both ends included; as the callers compare with &lt;=, a chance of 1
    /// succeeds at each draw.
    /// </summary>
    static FP Draw(PlayerPerk perk) => perk.Owner.Gameplay.Randomizer.NextFP();
}
