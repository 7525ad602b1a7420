/*
 * Describes computer opponents and turns their pools into concrete equipment and skins. GetLevel
 * settles the level, CreateEquipments draws one piece per slot for that level, and CreateSkins
 * draws the looks; both look up pools and results in GameData and leave out whatever they cannot
 * find. A Random passed to both is shared state, so the order of the calls affects what is drawn.
 * CreateCampaignRandom supplies one that starts from the same seed each time.
 */
namespace Quenvar.Lirra.Data;

/// <summary>A computer opponent: its deck, and where its equipment and looks are drawn from.</summary>
public sealed record AIEquipment
{
    /// <summary>
    /// Also the seed of CreateCampaignRandom, so giving a campaign opponent another number can
    /// change its equipment.
    /// </summary>
    [JsonPropertyName("ai_number")] public int AINumber { get; init; }
    [JsonPropertyName("ai_name"), Text] public string Name { get; init; } = "";

    /// <summary>Only for an opponent with a fixed name.</summary>
    [JsonPropertyName("gender")] public string Gender { get; init; } = Data.Gender.Male;
    /// <summary>
    /// AIBattleData.GetDifficulty returns this text when there is no boss data that supplies a
    /// difficulty.
    /// </summary>
    [JsonPropertyName("ai_difficulty"), RowOf("ai_config")] public string AIDifficulty { get; init; } = "";
    [JsonPropertyName("able_to_kill")] public bool IsAbleToKill { get; init; }
    [JsonPropertyName("matchmaking")] public bool Matchmaking { get; init; }
    /// <summary>
    /// The six slots hold ids of pools, not of pieces; the piece is only known after a draw.
    /// </summary>
    [JsonPropertyName("equipment_slot1"), RowOf("ai_equipment_pool")] public string EquipmentSlot1 { get; init; } = "";
    [JsonPropertyName("equipment_slot2"), RowOf("ai_equipment_pool")] public string EquipmentSlot2 { get; init; } = "";
    [JsonPropertyName("equipment_slot3"), RowOf("ai_equipment_pool")] public string EquipmentSlot3 { get; init; } = "";
    [JsonPropertyName("equipment_slot4"), RowOf("ai_equipment_pool")] public string EquipmentSlot4 { get; init; } = "";
    [JsonPropertyName("equipment_slot5"), RowOf("ai_equipment_pool")] public string EquipmentSlot5 { get; init; } = "";
    [JsonPropertyName("equipment_slot6"), RowOf("ai_equipment_pool")] public string EquipmentSlot6 { get; init; } = "";
    [JsonPropertyName("skin_slot1"), RowOf("ai_skin_pool")] public string SkinSlot1 { get; init; } = "";
    [JsonPropertyName("skin_slot2"), RowOf("ai_skin_pool")] public string SkinSlot2 { get; init; } = "";
    [JsonPropertyName("skin_slot3"), RowOf("ai_skin_pool")] public string SkinSlot3 { get; init; } = "";
    [JsonPropertyName("skin_slot4"), RowOf("ai_skin_pool")] public string SkinSlot4 { get; init; } = "";
    [JsonPropertyName("skin_slot5"), RowOf("ai_skin_pool")] public string SkinSlot5 { get; init; } = "";
    [JsonPropertyName("skin_slot6"), RowOf("ai_skin_pool")] public string SkinSlot6 { get; init; } = "";
    /// <summary>
    /// Each card belongs to the level with the same number: Cards joins CardDeck1 with CardLevel1,
    /// and so on up to 8.
    /// </summary>
    [JsonPropertyName("card_deck_1"), RowOf("cards")] public string CardDeck1 { get; init; } = "";
    [JsonPropertyName("card_deck_2"), RowOf("cards")] public string CardDeck2 { get; init; } = "";
    [JsonPropertyName("card_deck_3"), RowOf("cards")] public string CardDeck3 { get; init; } = "";
    [JsonPropertyName("card_deck_4"), RowOf("cards")] public string CardDeck4 { get; init; } = "";
    [JsonPropertyName("card_deck_5"), RowOf("cards")] public string CardDeck5 { get; init; } = "";
    [JsonPropertyName("card_deck_6"), RowOf("cards")] public string CardDeck6 { get; init; } = "";
    [JsonPropertyName("card_deck_7"), RowOf("cards")] public string CardDeck7 { get; init; } = "";
    [JsonPropertyName("card_deck_8"), RowOf("cards")] public string CardDeck8 { get; init; } = "";
    [JsonPropertyName("card_level_1")] public int CardLevel1 { get; init; }
    [JsonPropertyName("card_level_2")] public int CardLevel2 { get; init; }
    [JsonPropertyName("card_level_3")] public int CardLevel3 { get; init; }
    [JsonPropertyName("card_level_4")] public int CardLevel4 { get; init; }
    [JsonPropertyName("card_level_5")] public int CardLevel5 { get; init; }
    [JsonPropertyName("card_level_6")] public int CardLevel6 { get; init; }
    [JsonPropertyName("card_level_7")] public int CardLevel7 { get; init; }
    [JsonPropertyName("card_level_8")] public int CardLevel8 { get; init; }
    [JsonPropertyName("ai_group")] public string AIGroup { get; init; } = "";
    [JsonPropertyName("is_custom_stats")] public bool IsCustomStats { get; init; }
    [JsonPropertyName("ai_hp")] public int AIHealth { get; init; }
    [JsonPropertyName("ai_atk")] public int AIAtk { get; init; }
    [JsonPropertyName("ai_def")] public int AIDef { get; init; }
    /// <summary>
    /// With IsFixedLevel this is the level itself, otherwise the most that GetLevel adds to the
    /// player's. For a Level of 3, a player at 10 and a maximum of 12, it calls random.Next(10,
    /// 13), which gives 10 to 12. A player already above the maximum gets an opponent of the same
    /// level.
    /// </summary>
    [JsonPropertyName("ai_level")] public int Level { get; init; }
    [JsonPropertyName("fixed_level")] public bool IsFixedLevel { get; init; }
    [JsonPropertyName("ai_selection_id"), RowOf("ai_selection")] public int AISelectionId { get; init; }

    /// <summary>
    /// The position matters, because CreateEquipments numbers the slots from it, starting at 1.
    /// Empty ids stay in the array so that the later slots keep their numbers.
    /// </summary>
    [JsonIgnore]
    public string[] EquipmentPools => [EquipmentSlot1, EquipmentSlot2, EquipmentSlot3, EquipmentSlot4, EquipmentSlot5, EquipmentSlot6];
    /// <summary>
    /// Here the position is lost in the result, since a created skin carries only its cosmetic id.
    /// </summary>
    [JsonIgnore] public string[] SkinPools => [SkinSlot1, SkinSlot2, SkinSlot3, SkinSlot4, SkinSlot5, SkinSlot6];

    /// <summary>The eight cards with their levels.</summary>
    [JsonIgnore] public (string ID, int Level)[] Cards =>
    [
        (CardDeck1, CardLevel1), (CardDeck2, CardLevel2), (CardDeck3, CardLevel3), (CardDeck4, CardLevel4),
        (CardDeck5, CardLevel5), (CardDeck6, CardLevel6), (CardDeck7, CardLevel7), (CardDeck8, CardLevel8),
    ];

    /// <summary>Its level against a player: fixed, or a little above the player's.</summary>
    public int GetLevel(int playerLevel, int maxLevel, Random random) =>
        IsFixedLevel ? Level : random.Next(playerLevel, Math.Max(playerLevel, Math.Min(playerLevel + Level, maxLevel)) + 1);

    /// <summary>Draws a piece for each slot from the opponent's pools, as good as the level allows.</summary>
    public PlayerEquipment[] CreateEquipments(GameData data, int level, Random? random = null) =>
        [.. EquipmentPools.Select((pool, index) => CreateEquipment(data, index + 1, pool, level, random)).OfType<PlayerEquipment>()];

    /// <summary>A campaign opponent always has the same equipment: in the chapter's dialog, in the battle, and at the next visit.</summary>
    public Random CreateCampaignRandom() => new(AINumber);

    /// <summary>
    /// Null means that the slot stays bare. CreateEquipments drops the nulls, so it can return
    /// fewer than six pieces, and a piece must be found by its Slot and not by its index in the
    /// array.
    /// </summary>
    static PlayerEquipment? CreateEquipment(GameData data, int slot, string poolID, int level, Random? random)
    {
        // Three things can be missing: the pool, a drawn id, or the equipment with that id. The
        // first two both arrive as null at the same pattern.
        if (data.GetAIEquipmentPool(poolID)?.GetEquipmentIdFromPool(random) is not { } id
            || data.GetGameDataEquipmentById(id) is not { } piece)
            return null;
        // The row found may be for another level than the one asked for, which is why the piece
        // takes its level from the row.
        var row = data.GetEquipmentLevelByLevelAndRarity(piece.Rarity, level, fallbackToMaxLevel: true);
        // The slot type of the drawn piece decides between attack and armor, not the slot number.
        // The lower bound of the value is used, so the stats do not vary by chance.
        var stats = piece.SlotID == EquipmentSlotType.Weapon ? row?.AttackValueMin : row?.ArmorValueMin;
        // Without a row for the rarity, the piece still exists, with level 1 and stats of 0.
        return new() { Slot = slot, GameDataID = id, Level = (int)(row?.Level ?? 1), Stats = (int)(stats ?? 0) };
    }

    /// <summary>
    /// Empty pool ids are skipped before any lookup or draw. Each remaining pool is drawn from
    /// once, and the id that was checked is the id that is used. The array is filled at once and in
    /// slot order, so a seeded Random yields the same skins again as long as the pools and the
    /// earlier draws are the same.
    /// </summary>
    public PlayerEquipmentSkin[] CreateSkins(GameData data, Random? random = null) =>
    [
        .. from pool in SkinPools
           where pool != ""
           let id = data.GetAISkinPool(pool)?.GetSkinIdFromPool(random)
           where id != null && data.GetSkin(id) != null
           select new PlayerEquipmentSkin { CosmeticID = id },
    ];
}

/// <summary>The criteria by which an opponent is chosen for a player.</summary>
public sealed record AISelection
{
    /// <summary>
    /// AIEquipment.AISelectionId refers to this number, so several opponents can share one set of
    /// criteria.
    /// </summary>
    [JsonPropertyName("ai_selection_id")] public int AISelectionId { get; init; }
    /// <summary>
    /// Weapon, difficulty and style are null when the data does not state them.
    /// </summary>
    [JsonPropertyName("ai_weapon")] public WeaponType? AIWeapon { get; init; }
    [JsonPropertyName("ai_difficulty")] public AIDifficulty? AIDifficulty { get; init; }
    [JsonPropertyName("ai_style")] public AIStyle? AIStyle { get; init; }
    [JsonPropertyName("ai_pvp_rating")] public long PVPRating { get; init; }
    [JsonPropertyName("ai_pvp_rating_min")] public int AIPVPRatingMin { get; init; }
    [JsonPropertyName("ai_pvp_rating_max")] public int AIPVPRatingMax { get; init; }
}

/// <summary>Pieces of equipment to draw from.</summary>
public sealed record AIEquipmentPool
{
    [JsonPropertyName("pool_id")] public string ID { get; init; } = "";
    [JsonPropertyName("equipment_pool"), PackedJson, RowOf(RowOfAttribute.Equipment)]
    public AIPoolItemData[] EquipmentPool { get; init; } = [];

    /// <summary>
    /// A null from the draw becomes a null id, on which CreateEquipment leaves the slot out.
    /// </summary>
    public string? GetEquipmentIdFromPool(Random? random = null) =>
        RandomUtils.WeightedRandom(EquipmentPool, item => item.Weight, random)?.ItemID;
}

/// <summary>Skins to draw from.</summary>
public sealed record AISkinPool
{
    [JsonPropertyName("pool_id")] public string PoolID { get; init; } = "";
    [JsonPropertyName("skin_pool"), PackedJson, RowOf(RowOfAttribute.Skins)] public AIPoolItemData[] SkinPool { get; init; } = [];

    /// <summary>
    /// CreateSkins filters out a null id, so a pool that yields nothing costs only its own skin.
    /// </summary>
    public string? GetSkinIdFromPool(Random? random = null) => RandomUtils.WeightedRandom(SkinPool, item => item.Weight, random)?.ItemID;
}

/// <summary>
/// Both kinds of pool use this entry: ItemID names equipment in one and a skin in the other,
/// depending on the pool that holds it.
/// </summary>
public sealed record AIPoolItemData
{
    [JsonPropertyName("id")] public string ItemID { get; init; } = "";
    [JsonPropertyName("weight")] public int Weight { get; init; }
}
