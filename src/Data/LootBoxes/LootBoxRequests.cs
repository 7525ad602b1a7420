namespace Quenvar.Lirra.Data;

/// <summary>Opens one of the player's boxes; the reply grants its contents.</summary>
public sealed class OpenLootBox(string lootBoxDatabaseID) : GameRequest<RewardResponseData>("open_loot_box"), IPlayerChange
{
    [Parameter("loot_box_database_id")] public string LootBoxDatabaseID => lootBoxDatabaseID;

    public void Apply(PlayerData player) => player.LootBoxes.Remove(LootBoxDatabaseID);
}

/// <summary>Takes the box that is free once in each cooldown.</summary>
public sealed class GetFreeLootBoxRequest() : GameRequest<GetFreeLootBoxModel>("get_free_loot_box");

public sealed class GetFreeLootBoxModel : PlayerResponse
{
    [JsonPropertyName("daily_reward"), UpdatesPlayer] public PlayerDailyReward[] DailyRewardItem { get; init; } = [];
    [JsonPropertyName("free_loot_box"), UpdatesPlayer] public PlayerLootBox FreeLootBox { get; init; } = new();
}

/// <summary>Any request that buys boxes.</summary>
public abstract class BasePurchaseLootBoxRequest(string actionName) : GameRequest<PurchaseLootBoxModel>(actionName);

/// <summary>Buys one of the two packs of an event box.</summary>
public sealed class PurchaseEventLootBoxRequest(string eventID, string productID) : BasePurchaseLootBoxRequest("purchase_event_lootbox")
{
    [Parameter("event_id")] public string EventID => eventID;
    [Parameter("product_id")] public string ProductID => productID;
}

public sealed class PurchaseLootBoxModel : PlayerResponse
{
    [JsonPropertyName("lootboxes"), UpdatesPlayer] public PlayerLootBox[] PlayerLootBoxes { get; init; } = [];

    /// <summary>Records that the product has been bought, for products with a first-time price.</summary>
    [JsonPropertyName("first_offer"), UpdatesPlayer] public PlayerFirstOfferItem? FirstOffer { get; init; }
}
