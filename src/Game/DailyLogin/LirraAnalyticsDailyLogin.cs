namespace Quenvar.Lirra.DailyLogin;

/// <summary>Reports a claimed day: "dailyLoginClaim" in the monthly calendar, "eventLoginClaim" in the others.</summary>
public sealed class LirraAnalyticsDailyLogin : BaseLirraAnalyticsModule<LirraAnalyticsDailyLogin>
{
    /// <param name="before">The profile before the request.</param>
    public void LogClaim(LoginCalendar calendar, DailyLoginRewardData day, LirraUser before, RewardResponseData reward)
    {
        var campaign = calendar.Campaign;
        var user = Player.User;
        var now = BackendService.Instance.ServerDateTime;
        var isMonthly = campaign.CampaignType == DailyLoginRewardType.Monthly;
        int? minutesToNext = day.IsMissed ? 0 : day == calendar.Days[^1] ? null
            : (int)Math.Round((now.Date.AddDays(1).AddHours(GameData.Current.GameConfig.LimitResetTime) - now).TotalMinutes);
        Log(isMonthly ? "dailyLoginClaim" : "eventLoginClaim", () =>
        [
            ("claimDay", day.Day), ("presetID", user.ActivePreset), ("loginEventName", isMonthly ? null : campaign.Id),
            ("claimType", day.IsMissed ? "BUY" : "NORMAL"),
            ("hardCurrencyCost", Cost(CurrencyID.HardCurrency)), ("softCurrencyCost", Cost(CurrencyID.SoftCurrency)),
            ("hardCurrencyChange", user.HardCurrency - before.HardCurrency),
            ("softCurrencyChange", user.SoftCurrency - before.SoftCurrency),
            ("overchargeCurrencyChange", user.OverchargeCurrency - before.OverchargeCurrency),
            .. Standing, ("seasonID", SeasonID),
            .. RewardSlotData.GetParameters(reward), ("nextRewardAvailableTime", minutesToNext),
        ]);

        long Cost(CurrencyID currency) => day.IsMissed && campaign.ReClaimCurrencyType == currency ? campaign.ReClaimCurrencyAmount : 0;
    }
}
