namespace Quenvar.Lirra.Data;

/// <summary>A look to try on before buying.</summary>
public sealed record SkinPreviewPreset
{
    [JsonPropertyName("id")] public int PresetNumber { get; init; }
    [JsonPropertyName("name")] public string PresetName { get; init; } = "";
    [JsonPropertyName("skin_id")] public string[] SkinIDs { get; init; } = [];

    /// <summary>The skins in their order, a full-body set by its pieces.</summary>
    public IEnumerable<GameDataEquipment> GetPresetEquipments(GameData data) => SkinIDs
        .SelectMany(id => data.EquipmentFullBodySkinSets.FirstOrDefault(set => set.ID == id)?.ArmorSkins ?? [id])
        .Select(data.GetSkin).OfType<GameDataEquipment>();

    public GameDataEquipmentWeapon? GetPresetWeapon(GameData data) =>
        GetPresetEquipments(data).OfType<GameDataEquipmentWeapon>().FirstOrDefault();
}

/// <summary>A set of skins in the shop.</summary>
public record GameDataSkinShop
{
    [JsonPropertyName("set_id")] public string SkinSetID { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string Name { get; init; } = "";
    [JsonPropertyName("localization_desc"), Text] public string Description { get; init; } = "";
    [JsonPropertyName("hard_currency_price")] public long Price { get; init; }

    /// <summary>The price reduction for each piece that the player owns already.</summary>
    [JsonPropertyName("price_reduction_per_piece")] public long PriceReducePerPiece { get; init; }
    [JsonPropertyName("reward"), PackedJson, RowOf($"{RowOfAttribute.Skins} full_body_skin_set")]
    public string[] SkinRewards { get; init; } = [];
    [JsonPropertyName("preset"), PackedJson] public SkinPreviewPreset[] PreviewPresets { get; init; } = [];
    [JsonPropertyName("tag_text_key"), Text] public string Tag { get; init; } = "";
    [JsonPropertyName("mainmenu_image_url"), PackedJson]
    public IReadOnlyDictionary<string, string> MainMenuBannerImageURL { get; init; } = Languages.None;
    [JsonPropertyName("title_color")] public string TitleColor { get; init; } = "";
    [JsonPropertyName("banner_url"), PackedJson] public IReadOnlyDictionary<string, string> BannerURLs { get; init; } = Languages.None;

    /// <summary>The pieces: single skins and full-body sets.</summary>
    public IEnumerable<RewardData> GetRewards(GameData data) => SkinRewards.Select(id =>
        new RewardData(data.EquipmentFullBodySkinSets.Any(set => set.ID == id) ? RewardType.FullBodySkinSet : RewardType.Skin, id));

    /// <summary>Every piece is a skin for this slot.</summary>
    public bool IsOnlyFor(EquipmentSlotType slot, GameData data) =>
        GetRewards(data).All(piece => piece.Type == RewardType.Skin && data.GetSkin(piece.ID)?.SlotID == slot);

    public bool HasAll(PlayerData player) => SkinRewards.All(player.HasSkin);

    /// <summary>The price, reduced by <see cref="PriceReducePerPiece"/> for each piece that the player owns.</summary>
    public long GetReducedPrice(PlayerData player) => Math.Max(0, Price - PriceReducePerPiece * SkinRewards.Count(player.HasSkin));
}

/// <summary>An appearance in the shop.</summary>
public sealed record GameDataFaceShop : GameDataSkinShop
{
    [JsonPropertyName("banner_text_key"), Text] public string BannerTextKey { get; init; } = "";
}
