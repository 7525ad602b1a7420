using Quenvar.Analytics;
using Quenvar.AssetBundle;

namespace Quenvar.Lirra.Analytics;

/// <summary>Reports what no screen causes: the downloads after sign-in, and the window being minimised or closed.</summary>
sealed class AnalyticsFeature : GameFeature<AnalyticsFeature>
{
    static LirraAnalyticsGeneral General => LirraAnalyticsGeneral.Instance;

    protected override void OnSignedIn()
    {
        var (bundles, pictures) = (QVAssetBundleManager.Instance, RemoteResourcesPreloader.Instance);
        WhileAlive<Action<long, long>>(General.OnBundlesTotalProgressChanged,
            on => bundles.TotalProgressChanged += on, off => bundles.TotalProgressChanged -= off);
        WhileAlive(General.OnAllBundlesFinished,
            on => bundles.AllBundlesDownloadFinished += on, off => bundles.AllBundlesDownloadFinished -= off);
        WhileAlive<Action<string>>(General.LogStartAdditionalDownload,
            on => pictures.DownloadStart += on, off => pictures.DownloadStart -= off);
        WhileAlive<Action<string>>(General.LogFinishAdditionalDownload,
            on => pictures.DownloadFinish += on, off => pictures.DownloadFinish -= off);
    }

    protected override void OnAppPaused(bool isPaused)
    {
        if (isPaused)
            LogCloseGame();
    }

    protected override void OnAppQuit() => LogCloseGame();

    /// <summary>The program may end at any moment now, also in the middle of a round whose events are held back.</summary>
    static void LogCloseGame()
    {
        if (CurrentPlayer.Exists)
            General.LogCloseGame();
        SafeInvoke.Invoke(() => AnalyticsManager.Instance.GetAnalytics<LirraEngagement>()?.BackEnd.Flush());
    }
}
