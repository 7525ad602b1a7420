/*
 * Keeps the status effects of one fighter and answers what they add up to. ApplyEffect sorts an
 * initialised effect by class into a slot, the stats list or the normal list, while immediate
 * effects act and are not stored. UpdateEffects ages what is stored, and the card, attack and hit
 * callbacks remove effects by trigger. These removals go through Remove, which keeps the stores
 * and StatsAddition in step and raises EffectRemoved. StatsAddition is a stored result, so a
 * change of attackEffect or defenseEffect must be followed by UpdateStatsAddition.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>The effects on one fighter: one each on stamina, damage and card costs, the stats, and all others.</summary>
public sealed class PlayerStatusEffectController
{
    const int StaminaSlot = 0, DamageSlot = 1, CardCostSlot = 2;

    readonly MultiplierEffect?[] slots = new MultiplierEffect?[3];
    readonly List<ModifyStatsSupport> statsEffects = [];
    readonly List<StatusEffect> normalEffects = [];
    /// <summary>
    /// The effect that supplies the attack share at present, also held in statsEffects. Null if
    /// there is none or if two opposite ones have cancelled out.
    /// </summary>
    ModifyStatsSupport? attackEffect;
    ModifyStatsSupport? defenseEffect;

    public PlayerStatusEffectController(PlayerController player)
    {
        player.PlayerBattleState.AttackState.AttackEnded += OnAttackEnded;
        // Any change of the primary state counts as the end of a card, whichever states are
        // involved.
        player.PlayerBattleState.PrimaryStateChanged += (_, _) => RemoveByTrigger(StatusEffectExpirationTrigger.CardEnd);
    }

    public event Action<StatusEffect>? EffectApplied;
    public event Action<StatusEffect>? EffectRemoved;

    /// <summary>Shares of the base stats. One effect counts for each, the latest; opposite ones cancel each other.</summary>
    public PlayerStats StatsAddition { get; private set; }

    public void Init()
    {
        // The flag true marks a clean-up, so ExtraHP, for one, does not take health back.
        // EffectRemoved is not raised here, and OnRemoved must not change the list during this
        // loop.
        foreach (var effect in normalEffects)
            effect.OnRemoved(true);
        Array.Clear(slots);
        normalEffects.Clear();
        statsEffects.Clear();
        attackEffect = defenseEffect = null;
        UpdateStatsAddition();
    }

    /// <summary>Applies an effect that has been initialised. Null if the fighter is immune or its condition is not met.</summary>
    public StatusEffect? ApplyEffect(StatusEffect effect)
    {
        // Immunity is looked up before the new effect is stored, so an immunity effect cannot
        // block itself.
        var isImmune = GetEffect<ImmuneStatusEffectDuration>()?.IsImmune(effect) == true;
        if (!effect.ShouldApply() || isImmune)
            return null;
        switch (effect)
        {
            case ImmediateStatusEffect immediate:
                // Never stored, yet EffectApplied below is still raised for it.
                immediate.ApplyImmediateEffect();
                break;
            case MultiplierEffect multiplier:
                // Overwrites the former effect without calling Remove. For card costs, the next
                // line also overwrites the multiplier that the former effect gave to the cards.
                slots[GetSlot(multiplier)] = multiplier;
                (multiplier as ModifyCardCost)?.SetCardCost(multiplier.Multiplier);
                break;
            case ModifyStatsSupport stats:
                statsEffects.Add(stats);
                // Both calls compare with the StatsAddition from before this effect, so
                // UpdateStatsAddition has to come after them.
                Replace(ref attackEffect, stats, StatsAddition.ATK, stats.Addition.ATK);
                Replace(ref defenseEffect, stats, StatsAddition.DEF, stats.Addition.DEF);
                UpdateStatsAddition();
                break;
            default:
                // Only the exact same class is replaced. The old effect is fully removed, with its
                // event and its consequences, before the new one is added. Counting down keeps the
                // index valid while Remove shrinks the list.
                for (var i = normalEffects.Count - 1; i >= 0; i--)
                    if (normalEffects[i].GetType() == effect.GetType())
                        Remove(normalEffects[i]);
                normalEffects.Add(effect);
                break;
        }
        EffectApplied?.Invoke(effect);
        return effect;
    }

    /// <summary>
    /// A new subclass of MultiplierEffect needs a constant, a larger array and a case here, or
    /// applying it throws.
    /// </summary>
    static int GetSlot(MultiplierEffect effect) => effect switch
    {
        ModifyStaminaRegen => StaminaSlot,
        ModifyDamage => DamageSlot,
        ModifyCardCost => CardCostSlot,
        _ => throw new ArgumentOutOfRangeException(nameof(effect), effect, null),
    };

    static void Replace(ref ModifyStatsSupport? current, ModifyStatsSupport effect, FP old, FP addition)
    {
        // A zero addition leaves the stat to its present effect. Otherwise the signs decide: +0.2
        // followed by +0.1 gives +0.1, while +0.2 followed by -0.5 gives 1 - 1 = 0, so neither
        // counts. The sizes are not compared.
        if (addition.Raw != 0)
            current = FPMath.Sign(old) + FPMath.Sign(addition) != 0 ? effect : null;
    }

    void UpdateStatsAddition() =>
        StatsAddition = new(FP.Zero, attackEffect?.Addition.ATK ?? FP.Zero, defenseEffect?.Addition.DEF ?? FP.Zero, FP.Zero);

    public void UpdateEffects(FP deltaTime)
    {
        // Remove may empty a slot during this loop, which is allowed because an array, unlike a
        // list, can be changed while it is enumerated.
        foreach (var effect in slots)
        {
            effect?.Update(deltaTime);
            // An effect in a slot outlives its MaxAge while it still has attacks left. The effects
            // in the two lists end by age regardless of that count.
            if (effect is { RemainingAttackCount: < 1 } && effect.IsDurationExpired())
                Remove(effect);
        }
        for (var i = statsEffects.Count - 1; i >= 0; i--)
            Age(statsEffects[i], deltaTime);
        for (var i = normalEffects.Count - 1; i >= 0; i--)
            Age(normalEffects[i], deltaTime);
    }

    void Age(StatusEffect effect, FP deltaTime)
    {
        effect.Update(deltaTime);
        if (effect.IsDurationExpired())
            Remove(effect);
    }

    public void Remove(StatusEffect effect)
    {
        // Removing an effect that is no longer held does nothing. A card cost effect that was
        // replaced in its slot therefore cannot reset the cost set by its successor.
        var index = Array.IndexOf(slots, effect);
        if (index >= 0)
        {
            slots[index] = null;
        }
        else if (effect is ModifyStatsSupport stats)
        {
            if (!statsEffects.Remove(stats))
                return;
            // An older effect still in statsEffects does not step in. The stat returns to zero
            // until another effect is applied.
            attackEffect = attackEffect == stats ? null : attackEffect;
            defenseEffect = defenseEffect == stats ? null : defenseEffect;
            UpdateStatsAddition();
        }
        else if (!normalEffects.Remove(effect))
        {
            return;
        }
        // Listeners run before OnRemoved, so at this point the cards still have their changed cost
        // and lent health has not been taken back.
        EffectRemoved?.Invoke(effect);
        effect.OnRemoved(false);
    }

    /// <summary>The latest effects go first.</summary>
    public void RemoveEffects(Predicate<StatusEffect> isMatched)
    {
        foreach (var effect in slots)
            if (effect != null && isMatched(effect))
                Remove(effect);
        for (var i = statsEffects.Count - 1; i >= 0; i--)
            if (isMatched(statsEffects[i]))
                Remove(statsEffects[i]);
        for (var i = normalEffects.Count - 1; i >= 0; i--)
            if (isMatched(normalEffects[i]))
                Remove(normalEffects[i]);
    }

    void RemoveByTrigger(StatusEffectExpirationTrigger trigger) => RemoveEffects(effect => effect.IsTriggerMatched(trigger));

    public void OnCardUsed() => RemoveByTrigger(StatusEffectExpirationTrigger.UseCard);

    void OnAttackEnded()
    {
        // Counts down first and removes afterwards, because All reads the live lists and they must
        // not change while it is enumerated. A count of 2 drops to 1 and stays, and the next
        // attack ends it.
        foreach (var effect in All)
            effect.OnAttack();
        RemoveEffects(effect => effect.IsTriggerMatched(StatusEffectExpirationTrigger.Attack) && effect.RemainingAttackCount < 1);
    }

    public void OnAttackHit(BattleHitInfo hit, bool isLastHit)
    {
        if (isLastHit)
            GetEffect<CurseAttackDuration>()?.ApplyCurse(hit);
    }

    /// <summary>Removes the effects that end with a hit, except those that this hit applied.</summary>
    public void OnGetHit(BattleHitInfo hit)
    {
        // An attack with several hits counts once, so the effect still holds for the earlier hits.
        // An effect applied by this very hit waits for the next attack.
        if (hit.IsLastHit)
            RemoveEffects(effect => effect.IsTriggerMatched(StatusEffectExpirationTrigger.GetHit) && !hit.AppliedEffects.Contains(effect));
    }

    public FP GetStaminaMultiplier() => slots[StaminaSlot]?.Multiplier ?? FP.One;
    public FP GetDamageMultiplier() => slots[DamageSlot]?.Multiplier ?? FP.One;

    /// <summary>All effects, always in the same order.</summary>
    public IEnumerable<StatusEffect> All => slots.OfType<StatusEffect>().Concat(statsEffects).Concat(normalEffects);

    /// <summary>The first effect of a class, stats aside.</summary>
    public T? GetEffect<T>() where T : StatusEffect
    {
        // ModifyStatsSupport and its subclass live in statsEffects, which is not searched, so
        // asking for them returns null.
        foreach (var effect in slots)
            if (effect is T found)
                return found;
        foreach (var effect in normalEffects)
            if (effect is T found)
                return found;
        return null;
    }

    public bool HasEffect<T>() where T : StatusEffect => GetEffect<T>() != null;

    /// <summary>Called by perks in every step, so it allocates nothing.</summary>
    public bool HasEffect(StatusEffectType? type)
    {
        // Stats effects are left out here too. Use GetActiveStatsEffectTypes for those.
        foreach (var effect in slots)
            if (effect != null && effect.StatusEffectType == type)
                return true;
        foreach (var effect in normalEffects)
            if (effect.StatusEffectType == type)
                return true;
        return false;
    }

    /// <summary>The types that describe the present change of the stats.</summary>
    public IEnumerable<StatusEffectType> GetActiveStatsEffectTypes()
    {
        // Reads the result and not the list, so two effects that cancel out yield nothing. ATK
        // +0.2 with DEF -0.1 yields IncreaseAttack and then DecreaseDefense.
        if (StatsAddition.ATK.Raw != 0)
            yield return StatsAddition.ATK.Raw < 0 ? StatusEffectType.DecreaseAttack : StatusEffectType.IncreaseAttack;
        if (StatsAddition.DEF.Raw != 0)
            yield return StatsAddition.DEF.Raw < 0 ? StatusEffectType.DecreaseDefense : StatusEffectType.IncreaseDefense;
    }

    internal void Describe(StateTrail trail)
    {
        foreach (var effect in slots)
            effect?.Describe(trail);
        foreach (var effect in statsEffects)
            effect.Describe(trail);
        foreach (var effect in normalEffects)
            effect.Describe(trail);
    }
}
