namespace Quenvar.Lirra.Battle;

public enum PerkEffectValueKeys
{
    ForwardMovementSpeed, FinalDamage, BaseDefense, BaseDamage, MaxHP, CurseDamage, CurseDuration, StunChance, StaminaRegen,
    HealEffectiveness, BlockBreakChance, BlockDuration,
}

/// <summary>What all perks in effect on a fighter add up to.</summary>
public sealed class PerkEffectValues
{
    readonly FP[] values = new FP[Enum.GetValues<PerkEffectValueKeys>().Length];

    public FP this[PerkEffectValueKeys key] => values[(int)key];

    /// <summary>Shares of the base stats.</summary>
    public PlayerStats ExtraPlayerStats { get; private set; }

    // Drawn in the order in which they came.
    public List<PlayerPerk> RandomDamageReductionPerks { get; } = [];
    public List<PlayerPerk> RandomUnstoppablePerks { get; } = [];

    /// <summary>The card in play cannot be stopped.</summary>
    public bool IsUnstoppable { get; set; }

    /// <summary>The card in play has stolen health; only shown.</summary>
    public bool IsStealHP { get; set; }

    public void ModifyValue(PerkEffectValueKeys key, FP change)
    {
        values[(int)key] += change;
        ExtraPlayerStats = new(this[PerkEffectValueKeys.MaxHP], this[PerkEffectValueKeys.BaseDamage], this[PerkEffectValueKeys.BaseDefense],
            FP.Zero);
    }

    /// <summary>One draw for each perk.</summary>
    public FP RandomDamageReduction(Randomize random)
    {
        var sum = FP.Zero;
        foreach (var perk in RandomDamageReductionPerks)
            if (random.NextFP() <= perk.GameData.EffectChance)
                sum += perk.PerkValue;
        return sum;
    }

    /// <summary>Draws until one succeeds.</summary>
    public bool RandomUnstoppable(Randomize random)
    {
        foreach (var perk in RandomUnstoppablePerks)
            if (random.NextFP() <= perk.PerkValue)
                return true;
        return false;
    }

    internal void Describe(StateTrail trail)
    {
        for (var key = 0; key < values.Length; key++)
            trail.Add("PerkValue", values[key]);
        trail.Add("IsUnstoppable", IsUnstoppable);
    }
}
