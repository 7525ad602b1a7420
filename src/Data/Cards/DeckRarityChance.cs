namespace Quenvar.Lirra.Data;

/// <summary>How often a battle deck deals cards of one rarity, in proportion to the others.</summary>
public sealed record DeckRarityChance
{
    [JsonPropertyName("rarity")] public Rarity Rarity { get; init; } = Rarity.Common;
    [JsonPropertyName("chance"), DecimalText] public FP Chance { get; init; }
}
