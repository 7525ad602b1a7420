using System.Globalization;
using Quenvar.AssetBundle;

namespace Quenvar.Lirra.Startup;

/// <summary>Prepares what the player sees after the title, and shows the progress there unless it takes only a moment.</summary>
public sealed class AssetBundleProgressDialog : LirraDialog
{
    /// <summary>Seconds before the progress of a download appears.</summary>
    const float DownloadDelay = .4f;

    /// <summary>The same without a download. Most machines are ready sooner, and the progress would only flash.</summary>
    const float PreparationDelay = 2;

    /// <summary>After a download of this many bytes the player continues by a button, since he may have been away.</summary>
    const long LargeDownload = 1 << 20;

    static readonly string[] units = ["B", "KB", "MB", "GB", "TB", "PB", "EB"];

    [Element] Label progressText = null!;
    [Element] Label timeText = null!;
    [Element] Button continueButton = null!;
    [Element] SceneObject progressGroup = null!;
    [Element] ProgressBar progressBar = null!;

    /// <summary>Everything is ready, and the player continues.</summary>
    public event Action? AllDownloadFinished;

    public override void OnBackButton() => ShowCloseGamePopup();

    protected override void OnCreated()
    {
        progressGroup.SetActive(false);
        continueButton.Clicked += () =>
        {
            continueButton.Visible = false;
            AllDownloadFinished?.Invoke();
        };
    }

    public void Init(TitleDialog title)
    {
        title.HideContent();
        // The dialog is inactive until it opens and could not run a routine: everything may be ready before that.
        DialogManager.Instance.StartRoutine(Prepare(), failure => ShowFailed(failure.Message));
    }

    static void ShowFailed(string problem) => ConnectionWatch.Instance.ShowErrorDialog(
        "common/misc/error", $"{"assetbundle/dialog/unable-to-download-message-fatal".Get()}\n{problem}".TrimEnd());

    IEnumerator Prepare()
    {
        Task[] steps = CurrentPlayer.Profile.CharacterCreated ? MenuStage.Prepare()
            : [.. CutscenesPlayer.Prepare(CutsceneIDs.CorvaneIntro), .. CharacterSelectionAvatarRenderer.Prepare()];
        World.Platform.KeepsAwake = true;
        // Not the time of this frame, which began before the player was signed in and takes long.
        var start = Clock.RealTime;
        var bundles = QVAssetBundleManager.Instance;
        var isFetching = !bundles.AreAllAssetBundlesReady && GameData.Current.AssetBundle.ManifestName != "";
        if (isFetching)
            yield return DownloadAssetBundles(bundles, start);
        ShowPreparation();
        var pictures = RemoteResourcesPreloader.Instance;
        var loading = DialogManager.Instance.StartRoutine(
            pictures.PreloadRemoteResources(GetPictureURLs(), GameData.Current.GameConfig.PreloadTimeout));
        while (loading.IsRunning || steps.Any(step => !step.IsCompleted))
        {
            ShowProgress(start, isDownloading: pictures.Total > 0);
            progressBar.Value = (steps.Count(step => step.IsCompleted) + pictures.Downloaded) / (float)(steps.Length + pictures.Total);
            yield return null;
        }
        World.Platform.KeepsAwake = false;
        if (isFetching && bundles.TotalAssetBundleSize >= LargeDownload)
        {
            progressGroup.SetActive(false);
            continueButton.Visible = true;
        }
        else
            AllDownloadFinished?.Invoke();
    }

    /// <summary>Never ends after a failure: its message restarts the game.</summary>
    IEnumerator DownloadAssetBundles(QVAssetBundleManager bundles, double start)
    {
        bundles.BundlesSizeDataReady += bundles.StartDownloadAssetBundle;
        bundles.DownloadFailed += ShowFailed;
        WhileAlive<Action<int>>(SetTimeText,
            on => bundles.EstimatedDownloadTimeUpdate += on, off => bundles.EstimatedDownloadTimeUpdate -= off);
        bundles.Init(GameData.Current.AssetBundle.ManifestName, GameData.Current.AssetBundle.BaseAssetBundleUrl);
        ShowPreparation();
        while (!bundles.AreAllAssetBundlesReady)
        {
            ShowProgress(start, isDownloading: bundles.TotalAssetBundleSize > 0);
            if (bundles.TotalAssetBundleSize is >= LargeDownload and var total)
            {
                progressBar.Value = bundles.DownloadedSize / (float)total;
                progressText.Text = $"{BytesToString(bundles.DownloadedSize)}/{BytesToString(total)}";
            }
            yield return null;
        }
    }

    void ShowProgress(double start, bool isDownloading) =>
        progressGroup.SetActive(Clock.RealTime - start > (isDownloading ? DownloadDelay : PreparationDelay));

    void ShowPreparation()
    {
        progressText.Text = "assetbundle/dialog/download-additional-asset".Get();
        SetTimeText((int)GameData.Current.GameConfig.PreloadTimeout);
    }

    void SetTimeText(int seconds) => timeText.Text = seconds switch
    {
        < 60 => "assetbundle/dialog/estimated-time-less-than-minute".Get(),
        < 3600 => "assetbundle/dialog/estimated-time-message".Format((seconds + 59) / 60),
        _ => "assetbundle/dialog/estimated-time-more-than-hour".Get(),
    };

    /// <summary>1536 is "1.5KB".</summary>
    public static string BytesToString(long bytes)
    {
        if (bytes <= 0)
            return "0B";
        var unit = (int)long.Log2(bytes) / 10;
        return Math.Round(bytes / Math.Pow(1024, unit), 1).ToString("0.0", CultureInfo.InvariantCulture) + units[unit];
    }

    static IEnumerable<string> GetPictureURLs() => GameData.Current.GetMenuPictureURLs(
        LocalizationManager.Instance.CurrentLanguageCode, BackendService.Instance.ServerDateTime, Shop.QVStoreService.Instance.IsOnSale);
}
