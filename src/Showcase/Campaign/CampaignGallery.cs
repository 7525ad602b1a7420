using Quenvar.Lirra.Campaign;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>Made-up progress in the campaign.</summary>
static class CampaignProgress
{
    /// <summary>Completes main-line chapters in order; the first with three challenges met, the next with two, and so on in turn.</summary>
    public static void CompleteChapters(this Account player, int count) => player.Data.CompletedChapters.Replace(
    [
        .. from index in Enumerable.Range(0, count)
           let id = $"{index / 8 + 1}-0{index % 8 + 1}"
           let met = Enumerable.Range(1, 3 - index % 3).Select(number => $"{id}-c{number}")
           select new CompletedChapterData { ChapterID = id, Challenges = [.. met] },
    ]);
}

/// <summary>The map of a player who has won some chapters.</summary>
abstract class CampaignGallery(int chapters, Life life = Life.Rich) : DialogGallery
{
    protected static ChapterNodeData Chapter(string id) => CurrentPlayer.CampaignManager.GetChapterNodeByID(id)!;

    protected override void Show()
    {
        GalleryPlayer.SignIn(life, player => player.CompleteChapters(chapters));
        Show(LirraDialogHelper.ShowChapterSelectDialog());
    }

    protected abstract void Show(ChapterSelectDialog map);
}

/// <summary>The last chapter of the first episode, with its boss.</summary>
[GalleryEntry("campaign-boss")]
sealed class CampaignBossGallery() : CampaignGallery(7)
{
    protected override void Show(ChapterSelectDialog map) => map.ShowDetail(Chapter("1-08"));
}

/// <summary>The first episode is won, and the second needs a higher level.</summary>
[GalleryEntry("campaign-episodes")]
sealed class CampaignEpisodesGallery() : CampaignGallery(8, Life.PastTutorial)
{
    protected override void Show(ChapterSelectDialog map) => DialogManager.Show<CampaignEpisodeSelectDialog>(dialog => dialog.Init(map));
}

/// <summary>The banner that announces an episode. The list shows it while the game configuration says that one is to come.</summary>
[GalleryEntry("campaign-upcoming")]
sealed class UpcomingEpisodeGallery : WidgetGallery
{
    protected override void Fill(GameData data) => World.Layouts.Build<EpisodeBanner>(Object).SetComingSoonState();
}

/// <summary>Every chapter is won. A word names the episode.</summary>
[GalleryEntry("campaign-completed")]
sealed class CampaignCompletedGallery() : CampaignGallery(16), IGalleryChoice
{
    ChapterSelectDialog map = null!;

    public void Choose(IReadOnlyList<string> words)
    {
        if (words is [var id, ..] && CurrentPlayer.CampaignManager.GetEpisodeNodeByID(id) is { } episode)
            map.Setup(episode);
    }

    protected override void Show(ChapterSelectDialog map)
    {
        this.map = map;
        map.ForceCameraToChapter("2-06");
    }
}

/// <summary>The map as the tutorial prepares it, with a pointer at the first node.</summary>
[GalleryEntry("campaign-tutorial")]
sealed class CampaignTutorialGallery() : CampaignGallery(0, Life.PastTutorial)
{
    protected override void Show(ChapterSelectDialog map)
    {
        map.ForceCameraToCurrentChapter();
        map.SetEnableAllChapterNode(false, 1);
        map.SetTutorialHighlightFirstNode();
        var pointer = map.Object.Create("Pointer").Add<Panel>();
        pointer.Style = "guideArrow";
        pointer.Rect.Shape = new() { AnchorMax = default, Pivot = new(-.8f, .5f) };
        pointer.Rect.MoveTo(map.MapRenderer.CameraToScreenPoint(ChapterMapRenderer.MapPositionToLocalPosition(Chapter("1-01"))));
    }
}

/// <summary>The play modes as the tutorial prepares them.</summary>
[GalleryEntry("select-mode")]
sealed class SelectModeGallery : WidgetGallery
{
    protected override void Fill(GameData data) => DialogManager.Show<SelectModeDialog>().DisableLayoutController();
}
