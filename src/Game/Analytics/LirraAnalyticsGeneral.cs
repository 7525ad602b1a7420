using System.Globalization;

namespace Quenvar.Lirra.Analytics;

/// <summary>The events that belong to no single feature.</summary>
public sealed class LirraAnalyticsGeneral : BaseLirraAnalyticsModule<LirraAnalyticsGeneral>
{
    /// <summary>Dialogs call <see cref="LirraDialog.BeginVisit"/>, which also logs the exit.</summary>
    public void LogEnterDialogSession(int dialogSessionID, string dialogID, bool hasNotification = false, string previousDialogID = "") =>
        Log("enterDialogSession", () =>
        [
            ("pvpRating", Player.User.PVPRating), ("userLevel", Player.User.Level),
            ("dialogSessionID", dialogSessionID.ToString(CultureInfo.InvariantCulture)), ("dialogID", dialogID),
            ("hasNotification", hasNotification), ("prevDialogID", previousDialogID.Length > 0 ? previousDialogID : null),
            SeasonLevel, ("seasonID", SeasonID),
        ]);

    public void LogExitDialogSession(int dialogSessionID, DialogExitStatus exitStatus) => Log("exitDialogSession", () =>
    [
        ("dialogSessionID", dialogSessionID.ToString(CultureInfo.InvariantCulture)),
        ("dialogExitStatus", exitStatus.ToString().ToUpperInvariant()),
    ]);

    public void LogCodeRedeem(string redeemCode, bool status, RedeemFailedStatus failedStatus) =>
        Log("codeRedeem", () => [("redeemCode", redeemCode), ("actionStatus", status), ("redeemFailedStatus", failedStatus)]);

    public void LogNewsOpen(NewsData news, bool linkClicked) =>
        Log("newsOpened", () => [("newsID", news.NewsID), ("newsType", news.NewsType), ("openNewsLink", linkClicked)]);

    public void LogItemPreview(string itemID, long? cost = null, CurrencyID? currencyID = null, string? prevDialogID = null) =>
        Log("itemPreview", () =>
        [
            ("pvpRating", Player.User.PVPRating), ("pvpRank", Player.User.GetPVPRank()?.Rank), ("userLevel", Player.User.Level),
            ("productID", itemID), ("dialogID", prevDialogID ?? GetTopDialogID()), ("seasonID", SeasonID),
            ("hardCurrencyCost", currencyID == CurrencyID.HardCurrency ? cost : null),
            ("softCurrencyCost", currencyID == CurrencyID.SoftCurrency ? cost : null),
        ]);
}
