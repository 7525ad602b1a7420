namespace Quenvar.Lirra.BattleUI;

/// <summary>Shows the name and the story of the arena while it is loading.</summary>
public sealed class PlaceDialog : LirraDialog
{
    /// <summary>Seconds for which the name stays at least, so that it does not flash up when the arena loads fast.</summary>
    const float MinDuration = 1.2f;

    [Element] Image backgroundImg = null!;
    [Element] Image iconImg = null!;
    [Element] Label sceneTitleText = null!;
    [Element] Label sceneSubTitleText = null!;
    [Element] Label storyText = null!;
    double shownSince = double.PositiveInfinity;

    /// <summary>The name has been shown for long enough.</summary>
    public bool IsRead => Clock.UnscaledTime - shownSince >= MinDuration;

    public void Init(BattleScene scene)
    {
        backgroundImg.Sprite = scene.GetIntroductionBackgroundPath();
        iconImg.Sprite = scene.GetIntroductionIconPath();
        sceneTitleText.Text = scene.SceneName.Get();
        sceneSubTitleText.Text = scene.SceneYear.Get();
        storyText.Text = scene.SceneStory.Get();
    }

    protected override void OnCreated() => shownSince = Clock.UnscaledTime;

    /// <summary>Does nothing: loading cannot be cancelled.</summary>
    public override void OnBackButton() { }
}
