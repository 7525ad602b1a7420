namespace Quenvar.Lirra.Battle;

// How an attack becomes a hit and a hit becomes damage. Each chance is one draw from the fight's random generator. Both machines
// must draw equally often, so whether a chance is drawn at all is part of the rules.
public sealed partial class PlayerBattleController
{
    BattleHitInfo? lastHitInfo;
    int comboIndex;

    /// <summary>The hits of the fighter's present attack.</summary>
    public BattleHitInfo? AttackHitInfo { get; private set; }

    Randomize Randomizer => Gameplay.Randomizer;
    PerkEffectValues PerkValues => player.PerkController.EffectValues;

    /// <summary>The card in play of a kind; an attack beside a block counts first.</summary>
    public PlayerBattleCard? GetCurrentCardByType(CardType type) =>
        player.PlayerBattleState.SecondaryCard is { } second && second.CardType == type ? second :
        player.PlayerBattleState.PrimaryCard is { } first && first.CardType == type ? first : null;

    public PlayerBattleCard? GetDefenseCard() => GetCurrentCardByType(CardType.Defense);
    public PlayerBattleCard? GetAttackCard() =>
        GetCurrentCardByType(CardType.Attack) ?? (GetDefenseCard() is { ActionsConfig.CounterGetHitType: not null } card ? card : null);

    public void PrepareAttackHitInfo(bool zeroDamage = false) => AttackHitInfo = CalculateBattleHitInfo(GetAttackCard(), zeroDamage);

    /// <summary>Calculates the damage when the attack starts; its later hits use the same numbers.</summary>
    public BattleHitInfo? CalculateBattleHitInfo(PlayerBattleCard? card, bool zeroDamage = false)
    {
        if (!Check.That(card != null, "Attacking without card"))
            return null;
        Check.That(card!.IsAttack || card.IsDefense, $"Attack with unsupported card type{card.CardType}");
        Check.That(!card.IsDefense || zeroDamage || Other.AttackHitInfo != null, "Counter attack while enemy is not attacking");
        var normal = zeroDamage ? FP.Zero : card.AttackParams?.Damage ?? card.DefenseParams?.Damage ?? FP.Zero;
        var special = zeroDamage ? FP.Zero : card.AttackParams?.SpecialConditionDamage ?? normal;
        return new(card, normal, special, player.StatusEffectController.GetDamageMultiplier(), Data,
            SpecialAttacks.IsSpecialAttack(player, card, ConditionTimeType.OnPrepareAttack));
    }

    /// <summary>The attacker's side of a hit that lands.</summary>
    public void Attack(HitDirection direction, bool isLastHit, HitAttackType hitAttackType)
    {
        var hit = AttackHitInfo!;
        hit.HitTimestamp = Gameplay.Time;
        hit.AttackDirection = direction;
        hit.IsLastHit = isLastHit;
        hit.HitAttackType = hitAttackType;
        hit.UpdatePoiseDamage(player.Other.PlayerBattleState.IsPoiseEnabled);
        if (hit.HitIndex <= 0 && lastHitInfo != null)
            UpdateCombo(hit);
        hit.AppliedEffects.Clear();
        Other.GetHit(hit);
        if (hit.BlockResult != BlockResultType.Blocked)
        {
            if (isLastHit)
                foreach (var effect in hit.Card.OnHitEffects)
                    hit.AddAppliedEffect(effect.Apply(player, hit.Card));
            player.RoundStatistic.IncreaseConsecutiveHit();
        }
        if (hit.Card.IsAttack)
        {
            Gameplay.EventHandlers.Raise(new(TriggerType.OnHit, player) { Hit = hit });
            Gameplay.EventHandlers.Raise(new(TriggerType.OnGetHit, player.Other) { Hit = hit });
            player.StatusEffectController.OnAttackHit(hit, isLastHit);
        }
        if (isLastHit)
            lastHitInfo = hit;
        player.RaiseHitLanded(hit);
    }

    void UpdateCombo(BattleHitInfo hit)
    {
        if (hit.HitTimestamp - lastHitInfo!.HitTimestamp <= Data.GameConfig.ComboReductionEffectTime)
            hit.SetAsComboAttack(player.Other.PlayerBattleState.GetHitState.HitInfo?.GetHitType, comboIndex++);
        else
            comboIndex = 0;
    }

    /// <summary>The defender's side: block, break, damage. All it does is queue one transaction.</summary>
    void GetHit(BattleHitInfo hit)
    {
        var isBlockActive = player.PlayerBattleState.DefenseState.IsBlockActive;
        var defenseCard = GetDefenseCard();
        var isBreaking = isBlockActive && hit.AttackParams != null && IsDefenseBreaking(defenseCard, hit);
        var isInterrupting = hit.InterruptAttack && IsAttackGettingInterrupted(hit.AttackParams!.InterruptEnemyAttackChance);
        hit.IsInterruptSuccess |= isInterrupting;
        var isIgnored = isBlockActive && IsDefenseIgnoring(defenseCard, hit.IgnoringDefense);
        isBreaking |= isIgnored && defenseCard!.ActionsConfig.DefenseCategory == CardDefenseCategory.Parry;
        hit.BlockResult = isBreaking || !isBlockActive ? BlockResultType.NotBlocked
            : isIgnored ? BlockResultType.BlockIgnored : BlockResultType.Blocked;
        hit.FinalDamage = GetFinalDamage(hit, out var blockedDamage);
        hit.UnblockedDamage = hit.FinalDamage + blockedDamage;
        player.RoundStatistic.DamageBlocked += blockedDamage;

        var isFelt = hit.BlockResult != BlockResultType.Blocked && !hit.IsDodged;
        if (isFelt)
            lastGetHitTimestamp = hit.HitTimestamp;
        // A fighter who is already down still takes the rest of a combination.
        pendingTransactions.Add(new(BattleTransactionSource.Battle)
        {
            HitInfo = hit,
            ChangingHP = -hit.FinalDamage,
            ChangingPoise = isFelt && hit.IsPoiseDamageEnabled ? -hit.PoiseDamage : FP.Zero,
            BreakDefend = isBreaking,
            InterruptAttack = isInterrupting,
        });
    }

    /// <summary>Always draws, also when nothing can break.</summary>
    bool IsDefenseBreaking(PlayerBattleCard? defenseCard, BattleHitInfo hit)
    {
        var chance = FP.Zero;
        if (defenseCard?.ActionsConfig.DefenseCategory is { } category)
        {
            if (hit.BreakingDefense == category)
                chance += hit.AttackParams!.BreakDefenseChance;
            if (category == CardDefenseCategory.Block)
                chance += Other.PerkValues[PerkEffectValueKeys.BlockBreakChance];
        }
        return chance >= Randomizer.NextFP();
    }

    /// <summary>Draws a random number only during an unstoppable attack.</summary>
    bool IsAttackGettingInterrupted(FP chance) =>
        !player.StatusEffectController.HasEffect<AllInDuration>() && IsUsingUnstoppableAttack() && chance >= Randomizer.NextFP();

    bool IsDefenseIgnoring(PlayerBattleCard? defenseCard, CardDefenseCategory? ignoringDefense)
    {
        if (defenseCard?.ActionsConfig.DefenseCategory is not { } category)
            return false;
        return ignoringDefense == category ||
            (category == CardDefenseCategory.Parry && player.Other.StatusEffectController.HasEffect<AllInDuration>());
    }

    public bool IsUsingUnstoppableAttack() => GetCurrentCardByType(CardType.Attack) is { } card &&
        (!card.ActionsConfig.Stoppable || PerkValues.IsUnstoppable || player.StatusEffectController.HasEffect<UnstoppableAttackDuration>());

    /// <summary>The highest damage that a card of the other fighter would do now, all its hits together. Draws no random number.</summary>
    public FP PredictDamage(PlayerBattleCard card)
    {
        var hit = Other.CalculateBattleHitInfo(card)!;
        hit.SetIsSpecialAttack(hit.SpecialDamageMultiplier > hit.NormalDamageMultiplier);
        return GetFinalDamage(hit, FP.Zero, out _) * hit.HitCount;
    }

    /// <summary>The damage that this fighter takes from a hit. Updates the hit, and draws the random damage reductions.</summary>
    public FP GetFinalDamage(BattleHitInfo hit, out FP blockedDamage) =>
        GetFinalDamage(hit, PerkValues.RandomDamageReduction(Randomizer), out blockedDamage);

    FP GetFinalDamage(BattleHitInfo hit, FP reduction, out FP blockedDamage)
    {
        hit.SetIsSpecialAttack(hit.IsSpecialAttack || SpecialAttacks.IsSpecialAttack(player.Other, hit.Card, ConditionTimeType.OnHit));
        hit.AttackPower = Other.Stats.ATK;
        var perkFactor = FP.One + Other.PerkValues[PerkEffectValueKeys.FinalDamage] - reduction;
        var damage = FPMath.Max(
            FPMath.Floor(GetBaseDamage(hit) * hit.SkillDamageMultiplier * hit.StatusEffectDamageMultiplier * perkFactor), 1);
        hit.IsPerkDamageReduced = reduction.Raw > 0;
        blockedDamage = hit.BlockResult == BlockResultType.Blocked
            ? FPMath.Ceiling(damage * player.PlayerBattleState.DefenseState.DamageReductionPercentage) : FP.Zero;
        // A counter gives back a share of the attack that it answers.
        var reflected = hit.Card.DefenseParams != null && AttackHitInfo != null
            ? AttackHitInfo.UnblockedDamage * hit.Card.DefenseParams.DamageReflection : FP.Zero;
        var mode = Gameplay.TourSpecialMode;
        return FPMath.Ceiling((damage - blockedDamage) * mode.DamageMultiplier * mode.GetWeaponDamageMultiplier(hit.Card) + reflected);
    }

    /// <summary>Attack against defence; between people it stays within bounds.</summary>
    FP GetBaseDamage(BattleHitInfo hit)
    {
        var attack = hit.AttackPower;
        Check.That(hit.SkillDamageMultiplier.Raw == 0 || attack.Raw > 0, "ATK power not assigned on non-zero damage hit");
        var ratio = FPMath.Max(attack * attack, 1) / FPMath.Max(attack + Stats.DEF, 1);
        if (Gameplay.Setup.IsPVE)
            return ratio;
        var min = FPMath.Max(FPMath.Floor(MaxHP * hit.BaseMinDamage), 1);
        var max = FPMath.Max(FPMath.Floor(MaxHP * hit.BaseMaxDamage), min);
        return FPMath.Clamp(ratio, min, max);
    }
}
