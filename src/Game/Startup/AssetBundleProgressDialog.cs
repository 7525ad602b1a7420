using System.Collections;
using Quenvar.Engine;
using Quenvar.Lirra.Common;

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
        var steps = MainMenu.MenuStage.Prepare();
        var start = Clock.UnscaledTime;
        while (steps.Any(step => !step.IsCompleted))
        {
            progressGroup.SetActive(Clock.UnscaledTime - start > Patience);
            progressBar.Value = steps.Count(step => step.IsCompleted) / (float)steps.Length;
            yield return null;
        }
        AllDownloadFinished?.Invoke();
    }
}
