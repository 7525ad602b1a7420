namespace Quenvar.Lirra.Loadout;

/// <summary>The pieces that the player has selected as materials for a target, with their total cost.</summary>
public abstract class MaterialSelection(PlayerEquipment target)
{
    protected List<PlayerEquipment> Picked { get; } = [];

    public PlayerEquipment Target => target;

    /// <summary>In the order of selection.</summary>
    public IReadOnlyList<PlayerEquipment> Materials => Picked;

    /// <summary>Nothing more can be picked.</summary>
    public abstract bool IsFull { get; }

    /// <summary>The selection is enough for the request.</summary>
    public abstract bool IsComplete { get; }

    public abstract long Cost { get; }
    public abstract CurrencyID Currency { get; }

    /// <summary>Whether a piece of the target's slot is offered at all.</summary>
    public virtual bool Accepts(PlayerEquipment piece) => piece != target;

    /// <summary>Unpicks a picked piece, or picks it unless the selection is full.</summary>
    /// <returns>Whether earlier picks were given back because this one made them useless.</returns>
    public bool Toggle(PlayerEquipment piece)
    {
        if (Picked.Remove(piece) || IsFull)
            return false;
        Picked.Add(piece);
        return UnselectSurplus(piece);
    }

    public void Clear() => Picked.Clear();

    protected virtual bool UnselectSurplus(PlayerEquipment lastPicked) => false;
}

/// <summary>Materials that give their experience to the target, up to the cap of the player's level.</summary>
public sealed class EnhanceSelection(PlayerEquipment target, GameData data, int playerLevel) : MaterialSelection(target)
{
    public GameDataEquipmentLevel Cap { get; } = target.GetLevelCap(data, playerLevel);

    /// <summary>The tutorial's enhancement; the server decides for itself whether it is free.</summary>
    public bool IsFree { get; set; }

    public long GainedXP => Picked.Sum(GetXP);
    public long TotalXP => Target.XP + GainedXP;

    public GameDataEquipmentLevel ReachedLevel => data.GetEquipmentLevelByXPAndRarity(Math.Min(TotalXP, Cap.XPRequired), Cap.Rarity)!;

    public override bool IsFull => TotalXP >= Cap.XPRequired;
    public override bool IsComplete => Picked.Count > 0;
    public override long Cost => IsFree ? 0 : Picked.Sum(piece => piece.GetEquipmentLevel(data)!.SoftCurrencyRequiredPerItem);
    public override CurrencyID Currency => CurrencyID.SoftCurrency;

    /// <summary>Gives back the largest earlier picks that fit into the experience beyond the cap.</summary>
    protected override bool UnselectSurplus(PlayerEquipment lastPicked)
    {
        var before = Picked.Count;
        foreach (var piece in Picked.Where(piece => piece != lastPicked).OrderByDescending(GetXP).ToArray())
            if (GetXP(piece) <= TotalXP - Cap.XPRequired)
                Picked.Remove(piece);
        return Picked.Count < before;
    }

    long GetXP(PlayerEquipment piece) => piece.GetEquipmentLevel(data)!.XPGiven;
}

/// <summary>Exactly as many duplicates of the target as its next overcharge level requires.</summary>
public sealed class OverchargeSelection(PlayerEquipment target, GameData data) : MaterialSelection(target)
{
    public int Required { get; } = target.GetNextOvercharge(data)?.EquipmentRequired ?? 0;

    public override bool IsFull => Picked.Count >= Required;
    public override bool IsComplete => IsFull && Required > 0;
    public override long Cost => Target.GetEquipmentLevel(data)!.OverchargeCurrencyRequiredPerItem * Picked.Count;
    public override CurrencyID Currency => CurrencyID.OverchargeCurrency;

    public override bool Accepts(PlayerEquipment piece) => base.Accepts(piece) && piece.GameDataID == Target.GameDataID;
}
