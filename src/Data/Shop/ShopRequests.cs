namespace Quenvar.Lirra.Data;

/// <summary>Turns hard currency into soft currency: as much as the player wants, or by a pack of the shop.</summary>
public sealed class PurchaseSoftCurrencyRequest(long? hardCurrencyAmount, string? productID = null)
    : GameRequest<PurchaseSoftCurrencyResponse>("exchange_currency")
{
    [Parameter("hard_currency_amount")] public long? HardCurrencyAmount => hardCurrencyAmount;

    /// <summary>The id of a <see cref="GameDataSoftCurrencyShop"/>; then the amount does not count.</summary>
    [Parameter("product_id")] public string? ProductID => productID;
}

public sealed class PurchaseSoftCurrencyResponse : PlayerResponse
{
    /// <summary>The pack was bought for the first time, and held more for that.</summary>
    [JsonPropertyName("first_offer"), UpdatesPlayer] public PlayerFirstOfferItem? FirstOffer { get; init; }
}

/// <summary>Buys the copies of a card from the daily shelf.</summary>
public sealed class PurchaseCardRequest(string cardID) : GameRequest<PurchaseCardResponse>("purchase_card")
{
    [Parameter("card_code")] public string CardID => cardID;
}

public sealed class PurchaseCardResponse : PlayerResponse
{
    [JsonPropertyName("card"), UpdatesPlayer] public PlayerCard PurchasedCard { get; init; } = new();

    /// <summary>What was paid back for copies beyond the collecting limit.</summary>
    [JsonPropertyName("currency_duplicates")] public List<CurrencyDuplicatedModel> ConvertedRewards { get; init; } = [];
}

/// <summary>Buys a piece from the daily shelf.</summary>
public sealed class PurchaseEquipmentRequest(string equipmentID) : GameRequest<PurchaseEquipmentModel>("purchase_equipment")
{
    [Parameter("equipment_id")] public string EquipmentID => equipmentID;
}

public sealed class PurchaseEquipmentModel : PlayerResponse
{
    [JsonPropertyName("equipment"), UpdatesPlayer] public PlayerEquipment Equipment { get; init; } = new();
}

/// <summary>Buys the missing pieces of a set from the weekly shelf or the face shop.</summary>
public sealed class PurchaseSkinRequest(string skinSetID) : GameRequest<PurchaseSkinResponse>("purchase_skin_set")
{
    [Parameter("skin_set_id")] public string SkinSetID => skinSetID;
}

public sealed class PurchaseSkinResponse : PlayerResponse
{
    [JsonPropertyName("equipment_skins"), UpdatesPlayer] public PlayerEquipmentSkin[] Skins { get; init; } = [];
    [JsonPropertyName("full_body_skin_set"), UpdatesPlayer] public PlayerFullBodySkinSet[] FullBodySkins { get; init; } = [];

    public IEnumerable<RewardData> GetRewardData() =>
        Skins.Concat<IRewardable>(FullBodySkins).Select(item => new RewardData(item.GetRewardType(), item.GetItemGameDataID()));
}

/// <summary>Buys one <see cref="GameDataShopLootBox"/>, named by the box of the player's rank and the amount.</summary>
public abstract class PurchaseLootBoxRequest(string actionName, string lootBoxID, long amount) : BasePurchaseLootBoxRequest(actionName)
{
    [Parameter("loot_box_id")] public string LootBoxID => lootBoxID;
    [Parameter("amount")] public long Amount => amount;
}

public sealed class PurchaseLootBoxSkillShopRequest(string lootBoxID, long amount)
    : PurchaseLootBoxRequest("purchase_loot_box_weapon_master", lootBoxID, amount);

public sealed class PurchaseEquipmentLootBoxRequest(string lootBoxID, long amount, CurrencyID? currencyID)
    : PurchaseLootBoxRequest("purchase_loot_box_blacksmith", lootBoxID, amount)
{
    [Parameter("currency_id")] public CurrencyID? CurrencyID => currencyID;
}
