using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Campaign;
using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.Tutorial;

/// <summary>A step that leads through the choice of play modes.</summary>
abstract class PlayModeSequence(TutorialSetType set, TutorialCheckpoint checkpoint) : TutorialSequence(set, checkpoint)
{
    /// <summary>The map lies in dusk, and would be black below the full shade.</summary>
    public const float MapShade = .5f;

    public static bool IsBattleDecided() => BattleLoop.Instance is { IsPlaying: true, Gameplay.Score.IsFinished: true };

    protected static bool IsBattleRunning() => BattleController.Instance.IsRunning;

    protected static Guide? ToMode(BaseDialog top, ModeSelect mode) =>
        top is SelectModeDialog modes ? Guide.To(modes.GetGameModeButton(mode)) : ToMenuButton<SelectModeButton>(top);

    /// <summary>Leads to the campaign's map, past the episode's film if it has one.</summary>
    protected static IEnumerator LeadToMap() => Lead(() => Ready is ChapterSelectDialog, top => ToMode(top, ModeSelect.Campaign));

    /// <summary>From the map, wherever its camera is, to the detail of the very first chapter.</summary>
    protected static IEnumerator LeadToFirstChapter()
    {
        yield return Reach<ChapterSelectDialog>();
        var map = (ChapterSelectDialog)Top!;
        var episode = CurrentPlayer.CampaignManager.EpisodeNodes[0];
        map.Setup(episode);
        map.ForceCameraToChapter(episode.Chapters[0].ChapterID);
        // The player's icon and the arrow may stand on a later chapter.
        map.MapRenderer.SetAvatarIconToChapter(1);
        yield return LeadTo<ChapterDetailDialog>(top => top == map ? ToFirstChapter(map.MapRenderer) : null);
    }

    /// <summary>From the side, since the map's own arrow may stand above the node.</summary>
    static Guide ToFirstChapter(ChapterMapRenderer map)
    {
        var node = map.GetChapterNode(1);
        return new([node, node.PowerPanel, .. map.GetMarks(node)]) { SharesFrame = true, Side = Vector2.UnitX, Shade = MapShade };
    }
}

sealed class SequenceStoryModeIntroStart() : TutorialSequence(TutorialSetType.StoryModeIntro, TutorialCheckpoint.StoryModeIntroStart)
{
    public override IEnumerator Play() => Tell<MainMenuDialog>("tutorial/storytelling/story-commander-tutorial-dialog-start");
}

/// <summary>The first chapter. A defeat completes it too; a battle that ended with an error is repeated.</summary>
sealed class SequenceStoryModeIntroAction() : PlayModeSequence(TutorialSetType.StoryModeIntro, TutorialCheckpoint.StoryModeIntroAction)
{
    public override TutorialCheckpoint SubCheckpoint => TutorialCheckpoint.StoryModeIntroEnd;

    public override IEnumerator Play()
    {
        do
        {
            yield return LeadToMap();
            var map = (ChapterSelectDialog)Top!;
            var episodes = DialogManager.Show<CampaignEpisodeSelectDialog>(dialog => dialog.Init(map));
            yield return Lead(() => episodes.IsClosing, top => top != episodes ? null
                : Guide.To(episodes.GetEpisodeButton(1))?.Saying("tutorial/campaign/story-commander-episode-1"));
            yield return LeadToFirstChapter();
            yield return Lead(IsBattleRunning, top => Guide.To((top as ChapterDetailDialog)?.PlayButton) is { } guide
                ? guide with { Shade = MapShade } : null);
            yield return WaitUntil(() => IsBattleDecided() || !IsBattleRunning());
        }
        while (!IsBattleDecided());
    }
}

/// <summary>Leads back to the main menu, over the rewards, which a defeat does not have, and the map.</summary>
sealed class SubSequenceStoryModeIntroEnd() : TutorialSequence(TutorialSetType.StoryModeIntro, TutorialCheckpoint.StoryModeIntroEnd)
{
    public override IEnumerator Play() => Lead(() => Ready is MainMenuDialog, top => top switch
    {
        RewardDialog { IsInitialized: true, CampaignRewardButtonPanel.MapButton: { IsInteractable: true } toMap } =>
            // Beside the button, since the rewards stand above it.
            new(toMap) { Shade = .5f, Side = -Vector2.UnitX },
        ChapterSelectDialog map => new(map.TopBar.HomeButton) { Shade = PlayModeSequence.MapShade },
        _ => null,
    });
}

/// <summary>Explains the challenges of the first chapter.</summary>
sealed class SequenceCampaignModeStart() : PlayModeSequence(TutorialSetType.CampaignModeTutorial, TutorialCheckpoint.StoryCampaignModeStart)
{
    const string Texts = "tutorial/campaign/";

    public override IEnumerator Play()
    {
        yield return Tell<MainMenuDialog>(Texts + "story-commander-main-menu");
        yield return LeadToMap();
        yield return LeadToFirstChapter();
        yield return Tell<ChapterDetailDialog>(Texts + "chapter-info-intro");
        yield return Press<ChapterDetailDialog>(detail => Explain(detail.ChallengeInfoPanel, "chapter-info-challenge"));
        yield return Press<ChapterDetailDialog>(detail => Explain(detail.RewardPanel.ScrollPanel, "chapter-info-rewards"));
        // Only the press is required, since a player without energy cannot start the battle.
        yield return Press<ChapterDetailDialog>(detail => Guide.To(detail.PlayButton, "", Texts + "chapter-info-battle"));
    }

    static Guide Explain(Component panel, string key) => new(panel) { Note = ("", Texts + key), HasNext = true };
}

sealed class SequenceStartPVP() : PlayModeSequence(TutorialSetType.PvpBattleTutorial, TutorialCheckpoint.StartPVP)
{
    public override IEnumerator Play() => Lead(IsBattleRunning, top => top is SelectModeDialog ? ToMode(top, ModeSelect.Matchmaking)
        : ToMenuButton<SelectModeButton>(top)?.Saying("tutorial/pvp-mode/commander-introduction"));
}

/// <summary>Any result completes it.</summary>
sealed class SequenceCompletePVP() : BattleSequence(TutorialSetType.PvpBattleTutorial, TutorialCheckpoint.CompletePVP)
{
    protected override IEnumerator PlayBattle() => WaitUntil(PlayModeSequence.IsBattleDecided);
}

/// <summary>The main menu shows one clan event at a time, so the tournament is reached through the play modes.</summary>
sealed class SequenceJoinTournament() : PlayModeSequence(TutorialSetType.ClanTournament, TutorialCheckpoint.TournamentTapAnywhere)
{
    public override IEnumerator Play()
    {
        yield return LeadTo<SelectModeDialog>(top =>
            ToMenuButton<SelectModeButton>(top, "tutorial/tournament/unlock-dialog/title", "tutorial/tournament/unlock-dialog/message"));
        yield return Reach<SelectModeDialog>();
        if (ToMode(Top!, ModeSelect.Tournament) is { } guide)
            yield return Press<SelectModeDialog>(_ => guide);
    }
}
