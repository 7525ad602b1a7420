using Quenvar.Lirra.Campaign;

namespace Quenvar.Lirra.Rewards;

/// <summary>Reveals a grant, one reward after another. It can be left once everything shows.</summary>
public sealed class RewardDialog : LirraDialog
{
    [Element] Image backgroundImage = null!;
    [Element] Label headerText = null!;
    [Element] ScrollView scrollView = null!;
    [Element] Button skipButton = null!;
    [Element] Button closeButton = null!;
    bool isShowCampaignReward;

    [Element] public RewardItemPanel RewardPanel { get; private set; } = null!;
    [Element] public CampaignRewardButtonPanel CampaignRewardButtonPanel { get; private set; } = null!;

    /// <summary>The reveal has finished.</summary>
    public bool IsInitialized { get; private set; }

    /// <param name="closed">Runs when the dialog has left the screen.</param>
    public static RewardDialog Show(RewardResponseData grant, Action? closed = null) => DialogManager.Show<RewardDialog>(dialog =>
    {
        dialog.Init(grant);
        dialog.DialogClosed += _ => closed?.Invoke();
    });

    /// <summary>Shows what was paid for surplus cards and owned cosmetics, after a screen that showed the rewards themselves.</summary>
    public static void ShowConverted(IEnumerable<CurrencyDuplicatedModel> converted)
    {
        var paid = converted.Sum(entry => entry.CurrencyAmount);
        if (paid > 0)
            Show(new() { SoftCurrencyAdded = paid }).SetHeader("reward/popup/duplicate-cosmetic-title".Get());
    }

    public void Init(RewardResponseData grant) => RewardPanel.Init(grant);

    /// <summary>For what a reply does not list as a grant, such as bought currency.</summary>
    public void Init(params IEnumerable<RewardData> rewards) => RewardPanel.Init(rewards);

    public void SetHeader(string text) => headerText.Text = text;

    /// <summary>In place of the player's own background.</summary>
    public void SetBackground(string id) =>
        backgroundImage.Sprite = GameData.Current.GetGameDataBackgroundById(id)?.GetGeneralImagePath() ?? "";

    /// <summary>Ends with the campaign's buttons in place of the close button.</summary>
    public void SetShowCampaignReward() => isShowCampaignReward = true;

    protected override void OnCreated()
    {
        if (backgroundImage.Sprite.Length == 0)
            backgroundImage.Sprite = CurrentPlayer.Data.GetMenuBackground()?.GetGeneralImagePath() ?? "";
        backgroundImage.Rect.Envelops = true;
        // A short row stands in the middle.
        RewardPanel.Rect.Width = Math.Max(scrollView.Rect.Width, RewardPanel.Rect.Width);
        scrollView.PointerClicked += _ => RewardPanel.ShowNext();
        closeButton.Clicked += OnBackButton;
        skipButton.Clicked += RewardPanel.SkipAnimationSequence;
        RewardPanel.RewardAnimationFinish += OnRevealed;
    }

    protected override void OnStart() => RewardPanel.StartRewardSequence();

    void OnRevealed()
    {
        IsInitialized = true;
        skipButton.Visible = false;
        closeButton.Visible = !isShowCampaignReward;
        if (isShowCampaignReward)
            CampaignRewardButtonPanel.Init(OnBackButton);
    }

    public override void OnBackButton()
    {
        if (!IsInitialized)
        {
            skipButton.Click();
            return;
        }
        RewardPanel.CheckCosmeticDuplicated(() =>
        {
            if (CurrentPlayer.CampaignManager.Return is not { Destination: ChapterDestination.SameChapter })
                InterfaceSounds.Play("PageBackward");
            Close();
        });
    }
}
