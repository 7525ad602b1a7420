using System.Collections.ObjectModel;

namespace Quenvar.Lirra.Data;

/// <summary>The data that a boss has in addition to that of a computer opponent.</summary>
[Notes("localization_name")]
public sealed record BossData
{
    [JsonPropertyName("ai_number"), RowOf("ai_equipment")] public int AINumber { get; init; }
    [JsonPropertyName("boss_desc"), Text] public string Description { get; init; } = "";
    [JsonPropertyName("skeleton")] public string Skeleton { get; init; } = "";
    [JsonPropertyName("boss_image"), Picture] public string BossImage { get; init; } = "";

    /// <summary>More cards, with their levels.</summary>
    [JsonPropertyName("extra_card_deck"), CommaText, RowOf("cards")] public ExtraCard[] ExtraCardDeck { get; init; } = [];
    [JsonPropertyName("movesets"), CommaText, RowOf("ai_movesets")] public string[] Movesets { get; init; } = [];
    [JsonPropertyName("perk_ids"), CommaText, RowOf("ai_perks")] public string[] PerkIDs { get; init; } = [];

    /// <summary>How hard the boss fights down to a fraction of its health.</summary>
    [JsonPropertyName("hp_difficulty"), PairText]
    public IReadOnlyDictionary<FP, string> HPDifficulty { get; init; } = ReadOnlyDictionary<FP, string>.Empty;

    /// <summary>The difficulty at a fraction of the boss's health, or none of its own.</summary>
    public string? GetDifficulty(FP remaining) =>
        HPDifficulty.Where(entry => entry.Key >= remaining).OrderBy(entry => entry.Key).FirstOrDefault().Value;

    [Asset(AssetKind.Rendered)] public string GetBossImagePath() => $"AssetBundles/UI/BossImages/{BossImage}";
}

/// <summary>A card of a boss's extra deck, written as "id:level".</summary>
public sealed record ExtraCard(string ID, int Level)
{
    /// <summary>Text in another form is reported and gives null; an invalid level counts as 1.</summary>
    public static ExtraCard? Parse(string text)
    {
        var parts = text.Split(':', StringSplitOptions.TrimEntries);
        return Check.That(parts.Length == 2, $"extra card format is wrong : {text}")
            ? new(parts[0], int.TryParse(parts[1], out var level) ? level : 1) : null;
    }

    public override string ToString() => $"{ID}:{Level}";
}
