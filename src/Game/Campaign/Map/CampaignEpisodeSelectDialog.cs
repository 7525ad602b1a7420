namespace Quenvar.Lirra.Campaign;

/// <summary>All episodes as banners. The chosen one shows on the map below.</summary>
public sealed class CampaignEpisodeSelectDialog : LirraDialog
{
    [Element] SceneObject content = null!;
    [Element] Button infoButton = null!;
    readonly List<EpisodeBanner> banners = [];

    public void Init(ChapterSelectDialog map)
    {
        foreach (var episode in CurrentPlayer.CampaignManager.EpisodeNodes)
        {
            var banner = AddBanner();
            banner.Setup(episode);
            banner.Clicked += () =>
            {
                LirraAnalyticsCampaign.Instance.LogSelectEpisode(episode.EpisodeID);
                map.Setup(episode);
                Close();
            };
        }
        if (GameData.Current.GameConfig.CampaignUpcomingEpisode)
            AddBanner().SetComingSoonState();
        infoButton.Clicked += static () => DialogManager.Show<CampaignInfoDialog>();
    }

    /// <param name="number">From 1.</param>
    public Button GetEpisodeButton(int number) => banners[Math.Min(number, banners.Count) - 1];

    EpisodeBanner AddBanner()
    {
        banners.Add(World.Layouts.Build<EpisodeBanner>(content));
        return banners[^1];
    }
}

/// <summary>An episode in the list, with its difficulty, its challenge progress and what unlocks it. A locked one takes no click.</summary>
public sealed class EpisodeBanner : Button
{
    const int ChallengesPerChapter = 3;

    [Element] Image bannerImage = null!;
    [Element] SceneObject normalRoot = null!;
    [Element] SceneObject comingSoonRoot = null!;
    [Element] SceneObject lockPanel = null!;
    [Element] Image rankIcon = null!;
    [Element] Label titleText = null!;
    [Element] Label descriptionText = null!;
    [Element] Label powerRecommended = null!;
    [Element] Label difficultyText = null!;
    [Element] Label unlockText = null!;
    [Element] Label challengeAmountText = null!;
    [Element] Icon challengeIcon = null!;

    public void Setup(EpisodeNodeData episode)
    {
        var data = episode.Data;
        var isLocked = episode.IsLocked(CurrentPlayer.Data);
        Object.Name = $"episode {data.EpisodeID}";
        titleText.Text = data.LocalizationName.Get();
        descriptionText.Text = data.LocalizationDesc.Get();
        titleText.Color = Painter.FindColor(isLocked ? "textMuted" : "textPrimary");
        powerRecommended.Text = data.RecommendedPower.ToText();
        var difficulty = CurrentPlayer.CampaignManager.GetDifficulty(data.RecommendedPower);
        difficultyText.Text = difficulty.NameLocalizationKey.Get();
        difficultyText.Color = Painter.FindColor(difficulty.ColorCode);
        bannerImage.Sprite = isLocked ? data.GetDisableEpisodeBannerPath() : data.GetEpisodeBannerPath();
        rankIcon.Sprite = GameData.Current.GetBattleScene(data.Scene)?.GetIntroductionIconPath() ?? "";
        SetLocked(isLocked);
        lockPanel.SetActive(isLocked);
        unlockText.Text = episode.Previous is { } previous
            ? "campaign-mode/episode-selection-dialog/complete-to-unlock".Format(
                Highlight(previous.Data.LocalizationName.Get()), Highlight($"{data.LevelRequired}"))
            : "mainmenu/dialog/select-mode-lock-message".Format(Highlight($"{data.LevelRequired}"));
        ShowChallenges(episode, isLocked);

        static string Highlight(string text) => $"<color=#FFFFFF>{text}</color>";
    }

    public void SetComingSoonState()
    {
        SetLocked(true);
        bannerImage.Sprite = "episode_coming";
        normalRoot.SetActive(false);
        comingSoonRoot.SetActive(true);
    }

    void SetLocked(bool isLocked)
    {
        Interactable = !isLocked;
        (bannerImage.Grey, bannerImage.Tint) = isLocked ? (.7f, new Color(84, 76, 96)) : (0, Color.White);
    }

    void ShowChallenges(EpisodeNodeData episode, bool isLocked)
    {
        var total = ChallengesPerChapter * episode.Chapters.Count;
        var done = episode.Chapters.Sum(chapter => CurrentPlayer.Data.CompletedChapters.Find(chapter.ChapterID)?.Challenges.Length ?? 0);
        challengeAmountText.Text = $"{done:00} / {total}";
        challengeAmountText.Color = challengeIcon.Color = Painter.FindColor(done == total && !isLocked ? "gold" : "textPrimary");
        challengeIcon.Symbol = isLocked ? "lock" : "star";
    }
}

/// <summary>Explains the campaign.</summary>
public sealed class CampaignInfoDialog : LirraDialog
{
    [Element] Button closeButton = null!;

    protected override void OnCreated() => closeButton.Clicked += Close;
}
