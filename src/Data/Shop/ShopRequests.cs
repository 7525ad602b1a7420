namespace Quenvar.Lirra.Data;

/// <summary>Turns hard currency into soft currency: as much as the player wants, or by a pack of the shop.</summary>
public sealed class PurchaseSoftCurrencyRequest(long? hardCurrencyAmount, string? productID = null) : GameRequest<PurchaseSoftCurrencyResponse>("exchange_currency")
{
    [Parameter("hard_currency_amount")] public long? HardCurrencyAmount => hardCurrencyAmount;

    /// <summary>The id of a <see cref="GameDataSoftCurrencyShop"/>; then the amount does not count.</summary>
    [Parameter("product_id")] public string? ProductID => productID;
}

public sealed class PurchaseSoftCurrencyResponse : PlayerResponse
{
    /// <summary>The pack was bought for the first time, and held more for that.</summary>
    [JsonPropertyName("first_offer")] public PlayerFirstOfferItem? FirstOffer { get; init; }

    public override void Apply(PlayerData player, GameData data)
    {
        if (FirstOffer != null)
            player.FirstOfferItems.Put(FirstOffer);
        base.Apply(player, data);
    }
}
