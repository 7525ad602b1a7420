using Quenvar.Lirra.Shop;

namespace Quenvar.Lirra.SeasonPass;

/// <summary>What the game reports of the season pass: claims, purchases and milestones of season XP.</summary>
public sealed class LirraAnalyticsSeasonPass : BaseLirraAnalyticsModule<LirraAnalyticsSeasonPass>
{
    static Field Season => ("seasonID", SeasonID);

    /// <param name="before">The profile before the request.</param>
    public void LogSeasonPassRewardClaimed(SeasonPassItem item, LirraUser before) => Log("seasonPassRewardClaimed", () =>
    [
        ("rewardTier", item.Tier), ("rewardID", item.Row.RewardID),
        ("itemType", item.Reward.Type!), ("rewardAmount", item.Reward.Amount), Season, SeasonLevel,
        .. DescribeChange(before),
    ]);

    public void LogSeasonPassPremiumTierPurchased(GameProduct product, bool isFirstPurchase) =>
        Log("seasonPassPremiumTierPurchased", () =>
        [
            Rating, SeasonLevel, Level, Season, ("productID", product.ProductID), ("transactionType", "PURCHASE"),
            ("realCurrencyType", product.StoreProduct!.ISOCurrencyCode), ("realCurrencyCost", product.StoreProduct!.LocalizedPrice),
            ("isFirstPurchase", isFirstPurchase),
        ]);

    public void LogAdditionalSeasonLevelPurchased(int levelGain, LirraUser before) => Log("additionalSeasonLevelPurchased", () =>
    [
        SeasonLevel, Rating, Level, Season, ("additionalSeasonLevelGained", levelGain),
        ("hardCurrencyCost", before.HardCurrency - Player.User.HardCurrency),
        ("hardCurrencyChange", Player.User.HardCurrency - before.HardCurrency),
    ]);

    public void LogSeasonXPGained(string actionID, int xp) => LogXP("seasonXPGained", actionID, xp, [SeasonLevel, Rating, Level]);
    public void LogSeasonXPLimitReached(string actionID, int xp) => LogXP("seasonXPLimitReached", actionID, xp, [SeasonLevel, Rating]);
    public void LogSeasonLevelUp(string actionID, int xp) => LogXP("seasonLevelUp", actionID, xp, [SeasonLevel, Rating]);
    public void LogSeasonLevelMax(string actionID, int xp) => LogXP("seasonLevelMax", actionID, xp, []);

    static void LogXP(string eventName, string actionID, int xp, Field[] player) =>
        Log(eventName, () => [.. player, Season, ("seasonXPGainedActionID", actionID), ("seasonXPGainedAmount", xp)]);
}
