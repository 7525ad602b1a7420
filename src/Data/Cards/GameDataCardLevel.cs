/*
 * Holds what one level demands and yields for four rarities side by side, and narrows that row to
 * a single rarity. The row is filled from JSON by property name, and GetDataByRarity then copies
 * the matching columns into a GameDataCardLevelByRarity, so its readers need not choose a column
 * themselves. CardPresetElement stands apart from this path and ties a player to a card and its
 * level.
 */
namespace Quenvar.Lirra.Data;

/// <summary>The copies and currency that lead from this level to the next. Zero copies mark the last level.</summary>
public sealed record GameDataCardLevel
{
    [JsonPropertyName("level")] public int Level { get; init; }
    /// <summary>
    /// A key absent from the JSON leaves 0 here, which reads the same as the mark of the last
    /// level.
    /// </summary>
    [JsonPropertyName("common_card_required")] public int CommonCardRequired { get; init; }
    [JsonPropertyName("uncommon_card_required")] public int UncommonCardRequired { get; init; }
    [JsonPropertyName("rare_card_required")] public int RareCardRequired { get; init; }
    [JsonPropertyName("legendary_card_required")] public int LegendaryCardRequired { get; init; }
    [JsonPropertyName("common_soft_currency_required")] public int CommonSoftCurrencyRequired { get; init; }
    [JsonPropertyName("uncommon_soft_currency_required")] public int UncommonSoftCurrencyRequired { get; init; }
    [JsonPropertyName("rare_soft_currency_required")] public int RareSoftCurrencyRequired { get; init; }
    [JsonPropertyName("legendary_soft_currency_required")] public int LegendarySoftCurrencyRequired { get; init; }
    [JsonPropertyName("common_npc_xp_gain")] public int CommonNpcXpGain { get; init; }
    [JsonPropertyName("uncommon_npc_xp_gain")] public int UncommonNpcXpGain { get; init; }
    [JsonPropertyName("rare_npc_xp_gain")] public int RareNpcXpGain { get; init; }
    [JsonPropertyName("legendary_npc_xp_gain")] public int LegendaryNpcXpGain { get; init; }

    /// <summary>
    /// Each Pick call takes its values in the order common, uncommon, rare, legendary. They are all
    /// int, so a swapped pair would still compile and give one rarity the costs of another.
    /// </summary>
    public GameDataCardLevelByRarity GetDataByRarity(Rarity rarity) => new(
        rarity,
        Level,
        rarity.Pick(CommonCardRequired, UncommonCardRequired, RareCardRequired, LegendaryCardRequired),
        rarity.Pick(CommonSoftCurrencyRequired, UncommonSoftCurrencyRequired, RareSoftCurrencyRequired, LegendarySoftCurrencyRequired),
        rarity.Pick(CommonNpcXpGain, UncommonNpcXpGain, RareNpcXpGain, LegendaryNpcXpGain));
}

/// <summary>The same for cards of one rarity.</summary>
public sealed record GameDataCardLevelByRarity(Rarity Rarity, int Level, int CardRequired, int SoftCurrencyRequired, int NpcXpGain);

/// <summary>A card in a player's deck.</summary>
public sealed record CardPresetElement
{
    [JsonPropertyName("player_id")] public string PlayerID { get; init; } = "";
    [JsonPropertyName("card_code")] public string GameDataID { get; init; } = "";
    [JsonPropertyName("level")] public int Level { get; init; }
}
