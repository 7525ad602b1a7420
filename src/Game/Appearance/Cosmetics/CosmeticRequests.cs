namespace Quenvar.Lirra.Appearance;

/// <summary>
/// The requests about cosmetics that the player waits for, with their analytics. Nothing changes before the server agrees.
/// </summary>
public static class CosmeticRequests
{
    /// <param name="slotID">For emoticons that are activated.</param>
    public static void SetActivation(this Component owner, BasePlayerCosmetic item, bool isActive, int? slotID = null,
        Action? succeeded = null)
    {
        var sessionID = DialogManager.Instance.GetDialogByType<CosmeticDialog>()?.SessionID;
        GameRequest<NoData> request = isActive
            ? new ActivateCosmeticRequest(item.CosmeticID, slotID)
            : new DeactivateCosmeticRequest(item.CosmeticID);
        owner.Ask(request, _ =>
        {
            if (item is PlayerEmote emote)
                LirraAnalyticsCosmetic.Instance.LogEmoteEquipChanged(emote);
            succeeded?.Invoke();
            LogReply();
        }, explain: _ =>
        {
            LogReply();
            return false;
        });

        void LogReply() => LirraAnalyticsCosmetic.Instance.LogCosmeticItem(item, isActive, sessionID);
    }

    /// <summary>Asks whether to buy an emote, buys it, and shows it as a reward.</summary>
    public static void OfferEmote(GameDataEmote emote) => Shop.ShopConfirmationPopup.Show(
        "shop/emote/purchase-title".Get(), "shop/emote/purchase-message".Get(), [Price.Hard(emote.HardCurrencyPrice)],
        PurchaseType.BuyEmote, emote.ID, price => PurchaseEmote(emote, price));

    /// <summary>The dialog manager sends the request, because a change of the shelf may have destroyed the emote's cell.</summary>
    static void PurchaseEmote(GameDataEmote emote, Price price)
    {
        var before = CurrentPlayer.Profile;
        DialogManager.Instance.Ask(new PurchaseEmoteRequest(emote.ID), reply =>
        {
            if (reply.Emote == null)
            {
                LirraDialogHelper.ShowMessage("common/misc/error".Get(), "refused/general".Get());
                return;
            }
            Shop.BaseShopPanel.PlaySpendCurrencySound(price.Currency);
            LirraAnalyticsShop.Instance.LogBuyEmote(emote.ID, price.Amount, before.HardCurrency);
            LirraAnalyticsShop.Instance.BuyItem(emote.ID, PurchaseType.BuyEmote, 1, price, before);
            RewardDialog.Show(new() { RewardObjects = { reply.Emote } });
        });
    }
}
