namespace Quenvar.Lirra.Startup;

/// <summary>Prepares what the main menu shows at once, and says over the title how far it is. When all is there, nobody sees it.</summary>
public sealed class AssetBundleProgressDialog : LirraDialog
{
    /// <summary>What is done sooner needs no bar.</summary>
    const float Patience = .4f;

    [Element] SceneObject progressGroup = null!;
    [Element] ProgressBar progressBar = null!;

    /// <summary>Everything is there; the way goes on.</summary>
    public event Action? AllDownloadFinished;

    public override void OnBackButton() => ShowCloseGamePopup();

    protected override void OnCreated() => progressGroup.SetActive(false);

    public void Init(TitleDialog title)
    {
        title.HideContent();
        StartRoutine(Prepare());
    }

    IEnumerator Prepare()
    {
        Task[] steps = [.. MenuStage.Prepare(), .. CharacterSelectionAvatarRenderer.Prepare()];
        var pictures = RemoteResourcesPreloader.Instance;
        var loading = StartRoutine(pictures.PreloadRemoteResources(GetPictureURLs(), GameData.Current.GameConfig.PreloadTimeout));
        var start = Clock.UnscaledTime;
        while (loading.IsRunning || steps.Any(step => !step.IsCompleted))
        {
            progressGroup.SetActive(Clock.UnscaledTime - start > Patience);
            progressBar.Value = (steps.Count(step => step.IsCompleted) + pictures.Downloaded) / (float)(steps.Length + pictures.Total);
            yield return null;
        }
        AllDownloadFinished?.Invoke();
    }

    static IEnumerable<string> GetPictureURLs() =>
        GameData.Current.GetMenuPictureURLs(LocalizationManager.Instance.CurrentLanguageCode, BackendService.Instance.ServerDateTime);
}
