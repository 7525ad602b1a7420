namespace Quenvar.Lirra.LootBoxes;

/// <summary>What the game reports of boxes: the free one, the open-now button, and each opening with its contents.</summary>
public sealed class LirraAnalyticsLootBox : BaseLirraAnalyticsModule<LirraAnalyticsLootBox>
{
    public void LogLootBoxOpenNowButton(PlayerLootBox box) => Log("lootBoxOpenNow", () => Describe(box));

    public void LogFreeDailyLootBoxReceived(string lootBoxID) =>
        Log("freeDailyLootBox", () => [("pvpRating", Player.User.PVPRating), ("lootBoxID", lootBoxID)]);

    /// <param name="before">The profile before the request.</param>
    public void LogLootBoxOpened(PlayerLootBox box, RewardResponseData reward, LirraUser before)
    {
        foreach (var conversion in reward.ConvertedRewards)
            if (Player.Cards.Find(conversion.RewardGameDataID) is { } card)
                LogConvertCardToSoftCurrency(box, card, conversion.RewardAmountExceeded);
        Log("lootBoxOpened", () =>
        [
            .. Describe(box),
            .. DescribeChange(before),
            .. RewardSlotData.GetParameters(reward, GameData.Current.GameConfig.LootBoxRewardSlot),
        ]);
    }

    static void LogConvertCardToSoftCurrency(PlayerLootBox box, PlayerCard card, int copies) => Log("cardConvertedToSoftCurrency", () =>
    [
        ("lootBoxPVPRank", box.PVPRank), Rank, Rating, Level, ("cardID", card.GameDataID), ("cardLevel", card.Level),
        ("cardIsMaxLevel", card.IsMaximumLevel()), ("lootBoxCardsConverted", copies),
    ]);

    static IEnumerable<Field> Describe(PlayerLootBox box) =>
        [("lootBoxID", box.LootBoxGameDataID), ("lootBoxPVPRank", box.PVPRank)];
}
