namespace Quenvar.Lirra.Data;

/// <summary>Brings a card to its next level.</summary>
public sealed class UpgradeCardRequest(string cardID) : GameRequest<UpgradeCardResponse>("upgrade_card")
{
    [Parameter("card_code")] public string CardID => cardID;
}

public sealed class UpgradeCardResponse : PlayerResponse
{
    [JsonPropertyName("card")] public PlayerCard UpgradedCard { get; init; } = new();

    /// <summary>What the weapon master gives for his new level.</summary>
    [JsonPropertyName("loot_box")] public PlayerLootBox[] RewardLootBoxes { get; init; } = [];

    public override void Apply(PlayerData player, GameData data)
    {
        player.Cards.Put(UpgradedCard);
        player.LootBoxes.Put(RewardLootBoxes);
        base.Apply(player, data);
    }
}

public sealed class MarkCardSeenRequest(string[] cardDataIDs) : GameRequest<NoData>("mark_card_seen")
{
    [Parameter("card_codes")] public string[] CardDataIDs => cardDataIDs;
}
