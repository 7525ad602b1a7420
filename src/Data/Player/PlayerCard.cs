namespace Quenvar.Lirra.Data;

/// <summary>A card that a player owns, with its level and number of copies.</summary>
public sealed class PlayerCard : PlayerItem
{
    [JsonPropertyName("amount")] public int Amount { get; set; }
    [JsonPropertyName("card_code")] public string GameDataID { get; set; } = "";
    [JsonPropertyName("level")] public int Level { get; set; }

    /// <summary>As a reward: how many copies it brings.</summary>
    [JsonIgnore] public int RewardAmount { get; private set; }

    public PlayerCard() { }

    /// <summary>A card of a computer opponent, the tutorial or a boss.</summary>
    public PlayerCard(string gameDataID, int level)
    {
        GameDataID = gameDataID;
        Level = level;
    }

    protected internal override string Key => GameDataID;
    public override RewardType GetRewardType() => RewardType.Card;
    public override string GetItemGameDataID() => GameDataID;

    public GameDataCard? GetGameData(GameData data) => data.GetGameDataCardById(GameDataID);

    /// <summary>The requirements of the next level.</summary>
    public GameDataCardLevelByRarity? GetLevelByRarity(GameData data) =>
        data.GetCardLevelByLevelAndRarity(GetGameData(data)?.Rarity ?? Rarity.Common, Level);

    public bool IsMaximumLevel(GameData data) => GetLevelByRarity(data) is not { CardRequired: > 0 };
    public bool HasEnoughCardToUpgrade(GameData data) => Amount >= GetLevelByRarity(data)?.CardRequired;
    public bool IsUpgradable(GameData data) => !IsMaximumLevel(data) && HasEnoughCardToUpgrade(data);

    /// <summary>Whether the player has exactly as many copies as can be collected. Gifts can exceed this limit.</summary>
    public bool IsReachCollectingLimit(GameData data) =>
        GetGameData(data) is { } card && Amount == data.GameConfigLive.GetCardCollectingLimit(card.Rarity);

    public override void UpdateAdditionalRewardData(PlayerData player, GameData data)
    {
        var owned = player.Cards.Find(GameDataID);
        RewardAmount = Amount - (owned?.Amount ?? 0);
        IsNewReward = owned == null;
    }
}
