namespace Quenvar.Lirra.Shop;

/// <summary>Shows the results of store purchases in the game's own dialogs.</summary>
public static class IAPResponseDialog
{
    public static CommonModalDialog ShowErrorPopup() => LirraDialogHelper.ShowMessage(
        "shop/bank-shop-panel/purchase-error-title".Get(), "shop/bank-shop-panel/purchase-error-message".Get());

    public static CommonModalDialog ShowUnlockedPremiumPopup() => LirraDialogHelper.ShowMessage(
        "season-pass/premium-tier-unlock-dialog/title".Get(),
        "season-pass/premium-tier-unlock-dialog/message".Format(CurrentPlayer.Data.SeasonPassProgression.Level));

    public static RewardDialog ShowPromotionReward(RewardResponseData grant) => ShowRewards(dialog => dialog.Init(grant));

    /// <summary>Shows the first day's hard currency and the bonus as two entries.</summary>
    public static RewardDialog ShowSubscriptionRewards(RewardResponseData grant, PromotionPayloadItem payload)
    {
        var package = GameData.Current.GetSubscriptionPackageByID(payload.SubscriptionID)!;
        var bonus = payload.HardCurrency ?? 0;
        return ShowCurrencyRewards((grant.HardCurrencyAdded - bonus, package.GetIconPath()), (bonus, payload.GetBonusHardCurrencyPath()));
    }

    /// <summary>One entry of hard currency for each amount above zero, with a picture of its own.</summary>
    public static RewardDialog ShowCurrencyRewards(params (long Amount, string Sprite)[] amounts) => ShowRewards(dialog =>
    {
        var entries = Array.FindAll(amounts, entry => entry.Amount > 0);
        dialog.Init(entries.Select(entry => RewardData.Of(CurrencyID.HardCurrency, entry.Amount)));
        foreach (var (cell, entry) in dialog.RewardPanel.AllRewardItems.Zip(entries))
            cell.SetSprite(entry.Sprite);
    });

    /// <summary>The Commander hands over a pack of hard currency.</summary>
    public static ShopReceiveCurrencyPopup ShowCurrencyReward(GameProduct product) => DialogManager.Show<ShopReceiveCurrencyPopup>(popup =>
    {
        popup.SetNPC(NPCData.Of(NPC.Commander));
        popup.InitHardCurrency(product, "iap/response-dialog/receive-gems".Get());
        InterfaceSounds.Play("GainHardCurrency");
    });

    static RewardDialog ShowRewards(Action<RewardDialog> fill) => DialogManager.Show<RewardDialog>(dialog =>
    {
        dialog.SetHeader("shop/promotion-reward-popup/title".Get());
        fill(dialog);
    });
}
