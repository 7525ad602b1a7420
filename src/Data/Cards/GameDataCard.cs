namespace Quenvar.Lirra.Data;

public enum CardSpriteSize { Regular, Large }

/// <summary>A card of the game. Its lettered parameters, which grow with its level, stay texts until they are asked for.</summary>
[Notes("good_against")]
public sealed record GameDataCard : TextRecord, ISeasonPassUIInfo
{
    const string Letters = "abcdefghijklmnopqrstuvwxyz";

    [KeptAsText] static readonly string[] baseMembers = [.. Letters.Select(letter => $"param_{letter}_base")];
    [KeptAsText] static readonly string[] changeMembers = [.. Letters.Select(letter => $"param_{letter}_change_per_level")];

    [JsonPropertyName("id")] public string ID { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("localization_desc"), Text] public string LocalizationDesc { get; init; } = "";
    [JsonPropertyName("cards_type")] public CardType? CardType { get; init; }
    [JsonPropertyName("weapon_class")] public WeaponType? WeaponType { get; init; }
    [JsonPropertyName("rarity")] public Rarity Rarity { get; init; } = Rarity.Common;
    [JsonPropertyName("card_sprite"), Picture] public string CardSpriteName { get; init; } = "";
    [JsonPropertyName("animation_name")] public string AnimationName { get; init; } = "";
    [JsonPropertyName("loot_box_weight")] public int LootBoxWeight { get; init; }

    /// <summary>The rank from which the card can be found.</summary>
    [JsonPropertyName("unlock_rank")] public int UnlockRank { get; init; }
    [JsonPropertyName("stamina_cost")] public int StaminaCost { get; init; }
    [JsonPropertyName("price_soft_currency")] public int PriceSoftCurrency { get; init; }

    /// <summary>How many copies an offer of the skill shop holds.</summary>
    [JsonPropertyName("npc_random_amount")] public int NPCRandomAmount { get; init; }

    /// <summary>The card's place in the tutorial deck, counted from 1.</summary>
    [JsonPropertyName("tutorial_card")] public int? TutorialCardOrder { get; init; }

    /// <summary>The <see cref="WeaponType.Shorten"/> of the weapon whose first deck holds the card.</summary>
    [JsonPropertyName("init_card")] public string InitWeaponType { get; init; } = "";

    /// <summary>The value of a lettered parameter at a level: its base and as many changes as there are levels above 1.</summary>
    public FP GetValue(char letter, int level) =>
        Number(baseMembers[letter - 'a']) + Number(changeMembers[letter - 'a']) * (level - 1);

    FP Number(string member) => FP.Parse(RawDataDict.GetValueOrDefault(member));

    [Asset(AssetKind.Rendered)]
    public string GetItemSpritePath(CardSpriteSize size) => $"AssetBundles/UI/CardImages/{size}/{CardSpriteName}";

    string ISeasonPassUIInfo.GetIconPath(bool isMale) => GetItemSpritePath(CardSpriteSize.Regular);
    string ISeasonPassUIInfo.GetPreviewIconPath(bool isMale) => GetItemSpritePath(CardSpriteSize.Regular);
    string ISeasonPassUIInfo.GetPreviewPopupPath(bool isMale) => GetItemSpritePath(CardSpriteSize.Large);

    public override string ToString() => $"[{ID}] {LocalizationName}";
}
