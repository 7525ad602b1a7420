namespace Quenvar.Lirra.Campaign;

/// <summary>What is told around the battles: each chapter's story, and the campaign's beginning and ending.</summary>
static class CampaignStory
{
    /// <summary>Closes all dialogs, so that nothing of the main menu shows between the story and the battle.</summary>
    public static IEnumerator TellOpening(ChapterNodeData chapter)
    {
        if (chapter.Data.StoryDialog == "")
            yield break;
        DialogManager.Instance.CloseAll();
        yield return Tell(chapter.Data.StoryDialog, chapter, chapter.EpisodeNode.Data.Scene);
    }

    public static IEnumerator TellEnding(ChapterNodeData chapter)
    {
        yield return Tell(chapter.Data.LocalizationEnding, chapter, chapter.EpisodeNode.Data.Scene);
    }

    static WaitDialogClosed Tell(string storyKey, ChapterNodeData chapter, PVPScene scene)
    {
        var story = LirraDialogHelper.ShowStorytellingDialog(storyKey.Get(), canSkipStory: true);
        story.SetBackground(scene.ToString());
        story.DialogID += $"_{chapter.EpisodeNode.EpisodeID}_{chapter.ChapterID}";
        story.BeginVisit();
        return new(story);
    }
}
