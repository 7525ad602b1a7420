using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Effects;

/// <summary>What became of a blow. The first that fits shows.</summary>
public enum HitType { Normal, Deadly, Stun, Cursed, Blocked, Unstoppable }

/// <summary>Which effects fighters bring about, by name: from "effects.json", like the effects themselves.</summary>
public sealed record FXData
{
    /// <summary>For each strength of a blow; "None" stands for the rest.</summary>
    public Dictionary<HitType, Dictionary<HitStrength, string>> Hits { get; init; } = [];

    /// <summary>On top of it, when the card was of such a rarity.</summary>
    public Dictionary<string, string> Rarities { get; init; } = [];

    /// <summary>Where a move sounds like this, it also shows.</summary>
    public Dictionary<string, string> Cues { get; init; } = [];

    /// <summary>What crosses the ground before each blow of a move.</summary>
    public Dictionary<AnimationState, BlowEffect> Blows { get; init; } = [];

    /// <summary>A status without its own look glows at the feet.</summary>
    public Dictionary<string, string> Auras { get; init; } = [];

    /// <summary>By the set of the weapon.</summary>
    public Dictionary<string, WeaponFXConfig> Weapons { get; init; } = [];

    public string FindHit(HitType type, HitStrength strength) => Hits[type].GetValueOrDefault(strength) ?? Hits[type][HitStrength.None];

    /// <param name="model">Such as "EQ-lantern-ls".</param>
    public WeaponFXConfig? FindWeapon(string? model) => model?.Split('-') is [_, var set, ..] ? Weapons.GetValueOrDefault(set) : null;

    internal IEnumerable<string> Named =>
        [.. Hits.Values.SelectMany(strengths => strengths.Values), .. Rarities.Values, .. Cues.Values, .. Blows.Values.Select(blow => blow.Effect), .. Auras.Values, .. Weapons.Values.Select(weapon => weapon.Hit)];
}

/// <param name="Lead">So many seconds before the blow, as it takes its time to arrive.</param>
public sealed record BlowEffect(string Effect, float Lead);

/// <summary>What a weapon shows and sounds like where it differs from others of its kind.</summary>
/// <param name="Hit">Flies from its blows.</param>
/// <param name="Tint">The light of its blows.</param>
/// <param name="Trail">The light behind its blade.</param>
/// <param name="Sounds">Its own in place of common ones; "idle" and "idleOpponent" are heard all the time.</param>
public sealed record WeaponFXConfig(string Hit, Vector3 Tint, Vector3 Trail, Dictionary<string, string>? Sounds = null);
