namespace Quenvar.Lirra.SeasonPass;

/// <summary>What the game reports of the season pass: claims, purchases and milestones of season XP.</summary>
public sealed class LirraAnalyticsSeasonPass : BaseLirraAnalyticsModule<LirraAnalyticsSeasonPass>
{
    static (string, object?) Season => ("seasonID", SeasonID);

    /// <param name="before">The profile before the request.</param>
    public void LogSeasonPassRewardClaimed(SeasonPassItem item, LirraUser before) => Log("seasonPassRewardClaimed", () =>
    [
        ("rewardTier", item.Tier.Value.ToUpperInvariant()), ("rewardID", item.Row.RewardID),
        ("itemType", item.Reward.Type!.Value.ToUpperInvariant()), ("rewardAmount", item.Reward.Amount), Season, SeasonLevel,
        ("softCurrencyChange", Player.User.SoftCurrency - before.SoftCurrency),
        ("hardCurrencyChange", Player.User.HardCurrency - before.HardCurrency),
    ]);

    public void LogSeasonPassPremiumTierPurchased(string productID, string currencyCode, decimal price) =>
        Log("seasonPassPremiumTierPurchased", () =>
        [
            Rating, SeasonLevel, Level, Season, ("productID", productID), ("transactionType", "PURCHASE"),
            ("realCurrencyType", currencyCode), ("realCurrencyCost", price), ("isFirstPurchase", Player.IsFirstTimeIAPPurchase()),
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

    static void LogXP(string eventName, string actionID, int xp, (string, object?)[] player) =>
        Log(eventName, () => [.. player, Season, ("seasonXPGainedActionID", actionID), ("seasonXPGainedAmount", xp)]);
}
