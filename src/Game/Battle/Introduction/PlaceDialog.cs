namespace Quenvar.Lirra.BattleUI;

/// <summary>Shows the name and the story of the arena while it is loading.</summary>
public sealed class PlaceDialog : LirraDialog
{
    [Element] Image backgroundImg = null!;
    [Element] Image iconImg = null!;
    [Element] Label sceneTitleText = null!;
    [Element] Label sceneSubTitleText = null!;
    [Element] Label storyText = null!;

    public void Init(BattleScene scene)
    {
        backgroundImg.Sprite = scene.GetIntroductionBackgroundPath();
        iconImg.Sprite = scene.GetIntroductionIconPath();
        sceneTitleText.Text = scene.SceneName.Get();
        sceneSubTitleText.Text = scene.SceneYear.Get();
        storyText.Text = scene.SceneStory.Get();
    }

    /// <summary>Does nothing: loading cannot be cancelled.</summary>
    public override void OnBackButton() { }
}
