using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.SeasonPass;

/// <summary>
/// Advertises the season's preview rewards, in random order and never one twice in a row. The fighter wears what can be worn.
/// </summary>
public sealed class SeasonPassHighlight : Component
{
    const float RandomRewardInterval = 6, RewardAnimationTime = .8f;

    [Element] CanvasGroup rewardCanvas = null!;
    [Element] AvatarRenderer figure = null!;
    [Element] SceneObject iconFrame = null!;
    [Element] RewardPicture rewardIcon = null!;
    [Element] Label rewardHeaderText = null!;
    [Element] Label rewardNameText = null!;
    [Element] Label rewardDescriptionText = null!;
    [Element] Button previewRewardButton = null!;
    SeasonPassData season = null!;
    SeasonPassItem[] previews = [];

    public SeasonPassItem? Shown { get; private set; }

    protected override void OnWake() => previewRewardButton.Clicked += () => SeasonPassRewardPreviewPopup.Show(Shown!, "_RandomPreview");

    public void Init(SeasonPassData season)
    {
        this.season = season;
        previews = [.. Items(SeasonPassTier.Free, season.PreviewItems.Free), .. Items(SeasonPassTier.Premium, season.PreviewItems.Premium)];
        Visible = Check.That(previews.Length > 1, "preview reward incorrect. Data must have more than 1 item");
        if (Visible)
            Show(GetRandomItem());

        static IEnumerable<SeasonPassItem> Items(SeasonPassTier tier, string[] ids) =>
            ids.Select(GameData.Current.GetSeasonPassRewardByID).OfType<SeasonPassReward>().Select(row => new SeasonPassItem(tier, row));
    }

    protected override void OnEnable() => StartRoutine(CrossFade());
    protected override void OnDisable() => StopAllRoutines();

    IEnumerator CrossFade()
    {
        rewardCanvas.Alpha = 1;
        while (true)
        {
            yield return Wait.RealSeconds(RandomRewardInterval);
            // The next figure is built while the last one still shows.
            var next = GetRandomItem();
            if (SeasonPassPreviews.GetLook(next.Reward) is { } look && FighterStudio.Instance.Make(look, isCloseUp: true) is var making)
                yield return Wait.Until(() => making.IsCompleted);
            yield return this.Tween(RewardAnimationTime / 2, Ease.Linear, done => rewardCanvas.Alpha = 1 - done);
            Show(next);
            yield return this.Tween(RewardAnimationTime / 2, Ease.Linear, done => rewardCanvas.Alpha = done);
        }
    }

    SeasonPassItem GetRandomItem() => Random.Shared.GetItems(Array.FindAll(previews, item => item != Shown), 1)[0];

    void Show(SeasonPassItem item)
    {
        Shown = item;
        var look = SeasonPassPreviews.GetLook(item.Reward);
        figure.Visible = look != null;
        iconFrame.SetActive(look == null);
        if (look == null)
            rewardIcon.Show(item.Reward);
        else
            figure.Show(look);
        Refresh();
    }

    /// <summary>Refreshes the texts after the reward's state has changed.</summary>
    public void Refresh()
    {
        if (Shown is not { } item)
            return;
        var kind = item.Level == season.SeasonLevelMax
            ? "season-pass/dialog/preview-reward-tag-final-reward" : item.Reward.Type!.NameLocalizationKey;
        rewardHeaderText.Text = $"{season.LocalizationName.Get()} · {kind.Get()}";
        rewardNameText.Text = item.Reward.Resolve().GetName();
        rewardDescriptionText.Text = (SeasonPassManager.Progression.GetRewardState(item) switch
        {
            SeasonPassRewardState.Claimable => "season-pass/dialog/preview-reward-status-available",
            SeasonPassRewardState.Claimed => "season-pass/dialog/preview-reward-status-claimed",
            _ => "season-pass/dialog/preview-reward-status-lock",
        }).Format(item.Tier.SmallNameLocalizationKey.Get(), item.Level);
    }
}
