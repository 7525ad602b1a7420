using Quenvar.Lirra.Campaign;

namespace Quenvar.Lirra.Rewards;

/// <summary>The buttons after a campaign chapter: next chapter, play again, map and main menu.</summary>
public sealed class CampaignRewardButtonPanel : Component
{
    [Element] Button playAgainButton = null!;
    [Element] Label playAgainDesc = null!;
    [Element] Button homeButton = null!;
    Action leave = null!;

    [Element] public Button NextChapterButton { get; private set; } = null!;
    [Element] public Button MapButton { get; private set; } = null!;

    static CampaignManager Campaign => CurrentPlayer.CampaignManager;

    /// <param name="leave">Closes what shows the rewards.</param>
    public void Init(Action leave)
    {
        this.leave = leave;
        Visible = true;
        var chapter = Campaign.Return!.Chapter;
        var next = chapter.GetFollowing(CurrentPlayer.Data);
        NextChapterButton.Text = (next == null ? "campaign-mode/reward-dialog/back-to-map-button"
            : next.EpisodeNode == chapter.EpisodeNode ? "campaign-mode/reward-dialog/next-chapter-button"
            : "campaign-mode/reward-dialog/next-episode-button").Get();
        playAgainDesc.Text = $"{chapter.Data.EnergyRequired}";
        MapButton.Visible = next != null;
        MapButton.Clicked += leave;
        NextChapterButton.Clicked += () => Continue(next);
        playAgainButton.Clicked += () => PlayAgain(chapter);
        homeButton.Clicked += () =>
        {
            Campaign.ReturnTo(ChapterDestination.MainMenu);
            leave();
        };
    }

    void Continue(ChapterNodeData? next)
    {
        if (next?.EpisodeNode.Data.LevelRequired is { } level && level > CurrentPlayer.Profile.Level)
        {
            LirraDialogHelper.ShowMessage("campaign-mode/reward-dialog/level-up-to-continue-title".Get(),
                "campaign-mode/reward-dialog/level-up-to-continue-message".Format(level));
            return;
        }
        if (next != null)
        {
            Campaign.ReturnTo(ChapterDestination.NextChapter);
            CampaignManager.SetAvatarIconPositionByChapterID(next.ChapterID);
            LirraAnalyticsCampaign.Instance.PrevScreen = "NEXT_CHAPTER_BUTTON";
        }
        leave();
    }

    void PlayAgain(ChapterNodeData chapter)
    {
        if (!LirraDialogHelper.CheckEnergy(chapter))
            return;
        LirraAnalyticsCampaign.Instance.PrevScreen = "REPEAT_BUTTON";
        Campaign.ReturnTo(ChapterDestination.SameChapter);
        leave();
    }
}
