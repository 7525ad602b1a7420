using Quenvar.Analytics;
using Quenvar.AssetBundle;

namespace Quenvar.Lirra.Analytics;

/// <summary>Reports events that belong to no screen: downloads after sign-in, and the window being minimised or closed.</summary>
sealed class AnalyticsFeature : GameFeature<AnalyticsFeature>
{
    static LirraAnalyticsGeneral General => LirraAnalyticsGeneral.Instance;

    protected override void OnSignedIn()
    {
        var bundles = QVAssetBundleManager.Instance;
        var pictures = RemoteResourcesPreloader.Instance;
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

    /// <summary>Also writes the events that a running round has buffered, because the program may end at any moment.</summary>
    static void LogCloseGame()
    {
        if (CurrentPlayer.Exists)
            General.LogCloseGame();
        SafeInvoke.Invoke(() => AnalyticsManager.Instance.GetAnalytics<LirraEngagement>()?.BackEnd.Flush());
    }
}
