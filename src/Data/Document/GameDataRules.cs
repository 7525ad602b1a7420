using Quenvar.Build;

namespace Quenvar.Lirra.Data;

// What follows from several rows or tables: levels, ranks, collections and the like.
public sealed partial class GameData
{
    Dictionary<string, GameDataEquipment>? equipmentsByID;

    public GameDataIntroBanner? GetAIIntroBannerData() => GetGameDataIntroBannerById(GameConfig.AIBannerID);
    public GameDataIntroBanner? GetDefaultIntroBannerData() => GetGameDataIntroBannerById(GameConfig.DefaultBannerID);
    public PublisherConfig? GetPublisherConfig() =>
        First(PublisherConfigs, publisher => publisher.Name == GameEnvironment.PublisherName,
            "Not found publisher config of {0}", GameEnvironment.PublisherName);

    /// <summary>Weapons and armour.</summary>
    [JsonIgnore] public IEnumerable<GameDataEquipment> Equipments => EquipmentWeapons.Concat<GameDataEquipment>(EquipmentArmors);

    /// <summary>A weapon or a piece of armour.</summary>
    public GameDataEquipment? GetGameDataEquipmentById(string id)
    {
        // A full inventory asks thousands of times for one screen.
        equipmentsByID ??= Equipments.DistinctBy(piece => piece.ID).ToDictionary(piece => piece.ID);
        var found = equipmentsByID.GetValueOrDefault(id);
        Check.That(found != null, $"Cannot find GameDataEquipment for this ID: {id}");
        return found;
    }

    /// <summary>A skin of a weapon or of a piece of armour.</summary>
    public GameDataEquipment? GetGameDataEquipmentSkinById(string id) =>
        First(EquipmentSkinWeapons.Concat<GameDataEquipment>(EquipmentSkinArmors), skin => skin.ID == id,
            "Cannot find GameDataEquipment for skin ID: {0}", id);

    public IEnumerable<GameDataEquipment> GetGameDataEquipmentsByRank(int rank) =>
        Equipments.Where(piece => piece.UnlockRank == rank);

    /// <summary>The opponent of a number; a missing one is reported, and the first opponent returned.</summary>
    public AIEquipment? GetAIEquipmentData(int aiNumber) =>
        First(AIEquipments, opponent => opponent.AINumber == aiNumber, "Invalid AI ID: {0}", aiNumber) ?? AIEquipments.FirstOrDefault();

    public GameDataCardLevelByRarity? GetCardLevelByLevelAndRarity(Rarity rarity, long level) =>
        First(CardsLevels, row => row.Level == level, "Invalid card rarity-level, rarity: {0}, level: {1}", rarity, level)
            ?.GetDataByRarity(rarity);

    public string? GetAutoPlayAiDifficultyByPvpRank(int pvpRank) =>
        First(AutoPlayAiPvpRanks, row => row.PvpRank == pvpRank, "Not found autoplay ai difficulty in pvp rank {0}", pvpRank)?.AiDifficulty;

    /// <summary>The row of a level, or with the flag the highest one below it.</summary>
    public GameDataEquipmentLevel? GetEquipmentLevelByLevelAndRarity(Rarity rarity, long level, bool fallbackToMaxLevel) =>
        Highest(EquipmentLevels, row => row.Level,
            row => row.Rarity == rarity && (row.Level == level || fallbackToMaxLevel && row.Level < level),
            "Invalid equipment rarity-level, rarity: {0}, level: {1}", rarity, level);

    /// <summary>The highest equipment level that a player of some level can use.</summary>
    public GameDataEquipmentLevel? GetEquipmentLevelByPlayerLevelAndRarity(long level, Rarity rarity) =>
        Highest(EquipmentLevels, row => row.Level, row => row.Rarity == rarity && row.PlayerLevelRequired <= level,
            "Not found equipment level with player level required {0} and rarity {1}", level, rarity);

    public GameDataEquipmentLevel? GetEquipmentLevelByXPAndRarity(long xp, Rarity rarity) =>
        Highest(EquipmentLevels, row => row.XPRequired, row => row.Rarity == rarity && row.XPRequired <= xp,
            "Equipment level not found, xp: {0}, rarity: {1}", xp, rarity);

    public GameDataPlayerLevel? GetPlayerLevelByLevel(int level, bool allowNull = false)
    {
        var found = PlayerLevels.FirstOrDefault(row => row.PlayerLevel == level);
        Check.That(found != null || allowNull, $"Invalid player level: {level}");
        return found;
    }

    public GameDataPlayerLevel? GetPlayerLevelByXP(long xp) =>
        Highest(PlayerLevels, row => row.MinimumExperienceRequired, row => row.MinimumExperienceRequired <= xp,
            "Invalid xp value: {0}", xp);

    public long GetMinimumXPRequireToLevelUp(int level) => GetPlayerLevelByLevel(level)?.MinimumExperienceRequired ?? 0;
    public long GetCharacterHp(int level) => GetPlayerLevelByLevel(level)?.HP ?? 0;

    /// <summary>What filling up the campaign energy costs a player of some level.</summary>
    public long GetEnergyPurchasePrice(int playerLevel) =>
        (GetPlayerLevelByLevel(playerLevel)?.MaxCampaignEnergy ?? 0) * (long)GameConfigLive.CampaignEnergyRefillPrice;

    /// <summary>The highest rank whose rating and level a player has; on the buffer rating its lower bound counts.</summary>
    public PVPRank? GetPVPRankByRatingAndLevel(long rating, int level, bool isOnBufferRating) =>
        Highest(PvpRanks, rank => rank.Rank,
            rank => rating >= (isOnBufferRating ? rank.PVPRatingDemotion : rank.PVPRatingRequire) && level >= rank.PlayerLevelRequire,
            "No match pvp data has been found, rating: {0}, level: {1}", rating, level);

    /// <summary>The level of an NPC for a player, counted from 1.</summary>
    public long GetNpcLevelByXp(long xp) => NpcLevels.TakeWhile(row => row.RequiredXp <= xp).LastOrDefault()?.Level ?? 1;

    public long GetNpcXpByLevel(long level) => level >= 1 && level <= NpcLevels.Length ? NpcLevels[level - 1].RequiredXp : 0;

    /// <summary>The picture for a missing amount of soft currency.</summary>
    public string GetInsufficientSoftCurrencyIconByAmount(long amount)
    {
        Check.That(amount > 0, "Incorrect insufficient soft currenct amount");
        return InsufficientSoftCurrencyData.Where(row => row.RangeStart <= amount).MaxBy(row => row.RangeStart)?.IconPath ?? "";
    }

    /// <summary>The language key of the word for a drop rate.</summary>
    public string GetLootBoxChanceLevelNameByDropRate(float dropRate)
    {
        Check.That(dropRate >= 0, "Incorrect drop rate value");
        return LootBoxChanceLevelData.Where(row => row.StartingChance <= dropRate).MaxBy(row => row.StartingChance)
            ?.LocalizedLevelName ?? "";
    }

    /// <summary>The animation of the move that a card makes.</summary>
    public AnimationState GetAnimationState(GameDataCard card) =>
        GetCardActionsConfig(card.ID)?.GetAnimationState(card.CardType) ?? AnimationState.Idle;

    /// <summary>The ids of the tutorial deck in its order; null for a place without a card.</summary>
    public string?[] GetTutorialCards() =>
    [
        .. Enumerable.Range(1, GameConfig.PresetCardAmount)
            .Select(order => Cards.LastOrDefault(card => card.TutorialCardOrder == order)?.ID),
    ];

    /// <summary>The level at which new pieces of this kind begin.</summary>
    public int GetStartingLevel(GameDataEquipment piece) =>
        GetEquipmentStartingRankByRank(piece.StartingRank)?.GetEquipmentLevelByRarity(piece.Rarity) ?? 1;

    /// <summary>The least and the most of a new piece's main stat.</summary>
    public (long Min, long Max) GetStartingStat(GameDataEquipment piece)
    {
        if (GetEquipmentLevelByLevelAndRarity(piece.Rarity, GetStartingLevel(piece), false) is not { } level)
            return default;
        var bonus = GetEquipmentStartingRankByRank(piece.StartingRank)?.GetMaxBonusByRarity(piece.Rarity) ?? 0;
        return piece.IsWeapon ? (level.AttackValueMin, level.AttackValueMax + bonus) : (level.ArmorValueMin, level.ArmorValueMax + bonus);
    }

    /// <summary>Of the rows that fit, the first with the greatest value.</summary>
    static T? Highest<T>(T[] table, Func<T, long> value, Func<T, bool> fits,
        string report, params ReadOnlySpan<object?> asked) where T : class =>
        First(table.Where(fits).OrderByDescending(value), _ => true, report, asked);
}
