namespace Quenvar.Lirra.Data;

/// <summary>Brings a card to its next level.</summary>
public sealed class UpgradeCardRequest(string cardID) : GameRequest<UpgradeCardResponse>("upgrade_card")
{
    [Parameter("card_code")] public string CardID => cardID;
}

public sealed class UpgradeCardResponse : PlayerResponse
{
    [JsonPropertyName("card"), UpdatesPlayer] public PlayerCard UpgradedCard { get; init; } = new();

    /// <summary>Given for a new level of the weapon master.</summary>
    [JsonPropertyName("loot_box"), UpdatesPlayer] public PlayerLootBox[] RewardLootBoxes { get; init; } = [];
}

public sealed class MarkCardSeenRequest(string[] cardDataIDs) : GameRequest<NoData>("mark_card_seen")
{
    [Parameter("card_codes")] public string[] CardDataIDs => cardDataIDs;
}
