namespace Quenvar.Lirra.BattleUI;

/// <summary>Says where the fight takes place, while that place is made ready.</summary>
public sealed class PlaceDialog : LirraDialog
{
    [Element] Image backgroundImg = null!;
    [Element] Image iconImg = null!;
    [Element] Label sceneTitleText = null!;
    [Element] Label sceneSubTitleText = null!;
    [Element] Label storyText = null!;

    public void Init(BattleScene scene)
    {
        (backgroundImg.Sprite, iconImg.Sprite) = (scene.GetIntroductionBackgroundPath(), scene.GetIntroductionIconPath());
        sceneTitleText.Text = scene.SceneName.Get();
        sceneSubTitleText.Text = scene.SceneYear.Get();
        storyText.Text = scene.SceneStory.Get();
    }

    /// <summary>What loads cannot be left.</summary>
    public override void OnBackButton() { }
}
