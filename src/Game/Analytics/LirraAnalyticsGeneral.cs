/*
 * Builds the events that no single feature owns, such as dialog visits, cutscenes, downloads,
 * redeemed codes, opened news and item previews, and hands each to Log under its name. Only the
 * bundle download keeps state between calls: OnBundlesTotalProgressChanged notes that a download
 * has begun and which percentage is due next, and OnAllBundlesFinished relies on that note. The
 * other methods turn their arguments and the player's current values straight into fields.
 */
namespace Quenvar.Lirra.Analytics;

/// <summary>The events that belong to no single feature.</summary>
public sealed class LirraAnalyticsGeneral : BaseLirraAnalyticsModule<LirraAnalyticsGeneral>
{
    /// <summary>
    /// In ascending order, because the search for the next threshold takes the first one above the
    /// current percentage. The last entry is out of a download's reach, so that the search still
    /// finds something after 75.
    /// </summary>
    static readonly float[] bundleProgressLogPercentages = [5, 25, 50, 75, float.MaxValue];

    float nextBundleProgressLogPercentage = bundleProgressLogPercentages[0];
    bool bundleDownloadStarted;

    /// <summary>Dialogs call <see cref="LirraDialog.BeginVisit"/>, which also logs the exit.</summary>
    public void LogEnterDialogSession(int dialogSessionID, string dialogID, bool hasNotification = false, string previousDialogID = "") =>
        Log("enterDialogSession", () =>
        [
            Rating, Level, DialogSession(dialogSessionID), ("dialogID", dialogID), ("hasNotification", hasNotification),
            ("prevDialogID", previousDialogID.Length > 0 ? previousDialogID : null),
            SeasonLevel, ("seasonID", SeasonID),
        ]);

    /// <summary>
    /// Carries no dialog ID: the session number ties it to the enter event that named the dialog.
    /// </summary>
    public void LogExitDialogSession(int dialogSessionID, DialogExitStatus exitStatus) =>
        Log("exitDialogSession", () => [DialogSession(dialogSessionID), ("dialogExitStatus", exitStatus)]);

    public void LogCloseGame() => Log("playerCloseGame", () =>
    [
        ("clanID", Player.User.ClanID), ("softCurrency", Player.User.SoftCurrency), ("hardCurrency", Player.User.HardCurrency),
        NetworkType, Battery, ("playerID", Player.User.PlayerId), Rank, Rating,
    ]);

    /// <summary>Only three films have an event, and the first of them also counts as a dialog session.</summary>
    public void LogCutscene(CutsceneIDs film, LirraDialog dialog)
    {
        if (film == CutsceneIDs.CorvaneIntro)
        {
            dialog.BeginVisit();
            Log("cutsceneIntro");
            // Runs as the dialog closes, so that the exit status of this visit is Completed.
            dialog.DialogClosing += _ => dialog.ExitStatus = DialogExitStatus.Completed;
        }
        else if (film == CutsceneIDs.CorvaneOutro)
            Log("cutsceneOutro");
        else if (film == CutsceneIDs.IntroRivuvovu)
            Log("cutsceneRivuvovu");
    }

    public void LogStartAdditionalDownload(string url) => LogDownload("startAdditionalDownload", url);
    public void LogFinishAdditionalDownload(string url) => LogDownload("finishAdditionalDownload", url);

    /// <summary>Reports the start of the download, and each threshold at most once.</summary>
    public void OnBundlesTotalProgressChanged(long downloadedBytes, long totalBytes)
    {
        if (!bundleDownloadStarted)
            Log("assetBundleDownloadStart");
        bundleDownloadStarted = true;
        // The cast comes before the division; dividing the two whole numbers would give 0 until
        // the last byte.
        var percent = (float)downloadedBytes / totalBytes * 100;
        if (percent < nextBundleProgressLogPercentage)
            return;
        // Sends the percentage reached, not the threshold. A jump from 3 to 60 passes three
        // thresholds but gives one event with 60, and the next is due at 75.
        LogAssetBundlesProgress(percent);
        nextBundleProgressLogPercentage = bundleProgressLogPercentages.First(threshold => threshold > percent);
    }

    public void OnAllBundlesFinished()
    {
        // Without a progress report no start was logged, so a completion would have no
        // counterpart.
        if (!bundleDownloadStarted)
            return;
        // 100 has no threshold of its own, so the end of the download is reported here.
        LogAssetBundlesProgress(100);
        Log("assetBundleDownloadCompleted");
    }

    static void LogAssetBundlesProgress(float percent) => Log("assetBundleDownloadProgress", () => [("progress", percent)]);

    /// <summary>
    /// The URL is sent under the key bundleID.
    /// </summary>
    static void LogDownload(string eventName, string url) =>
        Log(eventName, () => [("playerRegion", Player.User.Region), ("bundleID", url)]);

    public void LogCodeRedeem(string redeemCode, bool status, RedeemFailedStatus failedStatus) =>
        Log("codeRedeem", () => [("redeemCode", redeemCode), ("actionStatus", status), ("redeemFailedStatus", failedStatus.ToString())]);

    public void LogNewsOpen(NewsData news, bool linkClicked) =>
        Log("newsOpened", () => [("newsID", news.NewsID), ("newsType", news.NewsType?.Value), ("openNewsLink", linkClicked)]);

    /// <summary>Call it before the preview opens: the event names the dialog from which the player came.</summary>
    public void LogItemPreview(string itemID, Price? price = null) => Log("itemPreview", () =>
    [
        .. Standing, ("productID", itemID), ("dialogID", GetTopDialogID()), ("seasonID", SeasonID),
        ("hardCurrencyCost", price?.Currency == CurrencyID.HardCurrency ? price.Amount : null),
        ("softCurrencyCost", price?.Currency == CurrencyID.SoftCurrency ? price.Amount : null),
    ]);
}
