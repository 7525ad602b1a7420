namespace Quenvar.Lirra.Effects;

/// <summary>The result of a hit; each has its own effect.</summary>
public enum HitType { Normal, Deadly, Stun, Cursed, Blocked, Unstoppable }

/// <summary>The names of the effects for hits, moves, statuses and weapons; from "effects.json", like the effects themselves.</summary>
public sealed record FXData
{
    /// <summary>By the strength of the hit; "None" is the default.</summary>
    public Dictionary<HitType, Dictionary<HitStrength, string>> Hits { get; init; } = [];

    /// <summary>An additional effect of a hit, by the rarity of the card.</summary>
    public Dictionary<string, string> Rarities { get; init; } = [];

    /// <summary>The effects that accompany the sounds of a move, by the name of the sound.</summary>
    public Dictionary<string, string> Cues { get; init; } = [];

    /// <summary>The point of the body that is hit, by the direction of the hit.</summary>
    public Dictionary<HitDirection, FXTarget> DirectHitTargets { get; init; } = [];

    /// <summary>The point of the shield or weapon that blocks, by the direction of the hit.</summary>
    public Dictionary<HitDirection, FXTarget> BlockedHitTargets { get; init; } = [];

    public Dictionary<NumberStyle, NumberLook> Numbers { get; init; } = [];

    /// <summary>The timed effects of clips, by the clip's name.</summary>
    public Dictionary<string, AnimationEffectEvent[]> States { get; init; } = [];

    public Dictionary<string, AuraState> Auras { get; init; } = [];

    /// <summary>By the set of the weapon.</summary>
    public Dictionary<string, WeaponFXConfig> Weapons { get; init; } = [];

    public string FindHit(HitType type, HitStrength strength) => Hits[type].GetValueOrDefault(strength) ?? Hits[type][HitStrength.None];

    /// <param name="model">Such as "EQ-lantern-ls".</param>
    public WeaponFXConfig? FindWeapon(string? model) => model?.Split('-') is [_, var set, ..] ? Weapons.GetValueOrDefault(set) : null;

    public FXTarget FindTarget(HitType type, HitDirection direction) =>
        (type == HitType.Blocked ? BlockedHitTargets : DirectHitTargets)[direction == HitDirection.None ? HitDirection.Middle : direction];

    /// <summary>The name of the aura that shows a status.</summary>
    public string? FindAura(StatusEffectType type) => Auras.FirstOrDefault(aura => aura.Value.Statuses.Contains(type.Value)).Key;

    IEnumerable<AnimationEffectEvent> Events => States.Values.SelectMany(events => events);

    /// <summary>The names of all effects that are used here.</summary>
    internal IEnumerable<string> Named =>
    [
        .. Hits.Values.SelectMany(strengths => strengths.Values), .. Rarities.Values, .. Cues.Values,
        .. Weapons.Values.Select(weapon => weapon.Hit), .. Numbers.Values.Select(number => number.Burst).OfType<string>(),
        .. Auras.Values.SelectMany(aura => aura.Templates).Concat(Events).Select(placement => placement.Effect).OfType<string>(),
    ];

    internal IEnumerable<string> NamedAuras =>
        Events.Select(item => item.Aura).OfType<string>().Concat(Auras.Values.SelectMany(aura => aura.Children));
}

/// <summary>What a number over a fighter stands for. The last four come without digits.</summary>
public enum NumberStyle { Generic, HitOpponent, Block, Heal, HitPlayer, Break, Endure, Dodge, Parry }

public sealed record NumberLook(Vector3 Color, string? Burst = null);

/// <summary>The special effects of a weapon.</summary>
/// <param name="Hit">An additional effect of its hits.</param>
/// <param name="Tint">The tint of the common hit effect.</param>
/// <param name="Trail">The colour of the trail of its blade.</param>
public sealed record WeaponFXConfig(string Hit, Vector3 Tint, Vector3 Trail);
