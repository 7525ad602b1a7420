using Quenvar.Lirra.Cinematics;
using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.Campaign;

/// <summary>Shows the story around the battles: that of each chapter, and the campaign's beginning and ending.</summary>
static class CampaignStory
{
    /// <summary>Closes all dialogs, so that nothing of the main menu shows between the story and the battle.</summary>
    public static IEnumerator TellOpening(ChapterNodeData chapter)
    {
        DialogManager.Instance.CloseAll();
        if (chapter is { Previous: null, EpisodeNode.Previous: null } && !chapter.IsCompleted(CurrentPlayer.Data))
            yield return CinematicManager.Instance.PlayOnce(CinematicScene.Intro);
        if (chapter.Data.StoryDialog != "")
            yield return Tell(chapter.Data.StoryDialog, chapter);
    }

    /// <summary>The closing cinematic, the ending story and the credits.</summary>
    public static IEnumerator TellEnding(ChapterNodeData chapter)
    {
        SoundManager.Instance.StopAll();
        yield return CinematicManager.Instance.PlayOnce(CinematicScene.Outro);
        MainBGMPlayer.PlayBGM(SoundIDs.StoryModeTheme);
        yield return Tell(chapter.Data.LocalizationEnding, chapter);
        yield return BattleKind.PlayFilm(CutsceneIDs.Credits);
    }

    static WaitDialogClosed Tell(string storyKey, ChapterNodeData chapter)
    {
        var story = LirraDialogHelper.ShowStorytellingDialog(storyKey.Get(), canSkipStory: true);
        story.SetBackground($"{chapter.EpisodeNode.Data.Scene}");
        story.DialogID += $"_{chapter.EpisodeNode.EpisodeID}_{chapter.ChapterID}";
        story.BeginVisit();
        return new(story);
    }
}
