using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.Campaign;

/// <summary>
/// Where a player stands in the story, and what he wants next: that outlives the fight between two visits of the map. Its
/// battles begin with <see cref="CampaignBattleStart.StartCampaignBattleFlow"/>, once the server has agreed.
/// </summary>
public sealed class CampaignManager(Player player)
{
    string selectedChapter = "";

    public EpisodeNodeData[] EpisodeNodes => field ??= EpisodeNodeData.CreateAll(GameData.Current);

    public AutoPlayController AutoPlay { get; } = new();

    /// <summary>The map opens by itself as soon as there is a main menu.</summary>
    public bool IsAutoOpenDialog { get; set; }

    /// <summary>With it comes the chapter after the selected one.</summary>
    public bool IsAutoOpenNextChapterDialog { get; set; }

    /// <summary>The same chapter once more, without a way back to the map.</summary>
    public bool IsPlayCurrentChapterAgain { get; set; }

    IEnumerable<ChapterNodeData> Chapters => EpisodeNodes.SelectMany(episode => episode.Chapters.Concat(episode.BranchChapters));

    public ChapterNodeData? GetChapterNodeByID(string id)
    {
        var found = Chapters.FirstOrDefault(chapter => chapter.ChapterID == id);
        Check.That(found != null, $"Chapter node not found. ID : {id}");
        return found;
    }

    /// <summary>What comes next on the main road: after the last chapter that was completed there. None at the end of the story.</summary>
    public ChapterNodeData? GetCurrentChapterNode()
    {
        var last = player.Data.CompletedChapters.Select(completed => Chapters.FirstOrDefault(chapter => chapter.ChapterID == completed.ChapterID))
            .LastOrDefault(chapter => chapter is { BranchFrom: null });
        return last == null ? EpisodeNodes.FirstOrDefault()?.Chapters.FirstOrDefault() : last.GetNextNode() ?? last.EpisodeNode.Next?.Chapters.FirstOrDefault();
    }

    /// <summary>The chapter that is fought, or was fought last; empty for none.</summary>
    public void SetSelectedChapter(string id) => selectedChapter = id;

    public ChapterNodeData? GetSelectedChapter() =>
        Check.That(selectedChapter != "", "Selected chapter should not be null.") ? GetChapterNodeByID(selectedChapter) : null;

    /// <summary>What the player is led to after it.</summary>
    public ChapterNodeData? GetNextSelectedChapter() => selectedChapter == "" || GetSelectedChapter() is not { } selected ? null
        : selected.Nexts.Count > 0 ? selected.GetNextNode() : selected.EpisodeNode.Next?.Chapters.FirstOrDefault();

    /// <summary>Pays for a battle. The caller hears of a refusal before the player does.</summary>
    public static void StartCampaignMatchBattleRequest(string chapterID, Action<bool> answered) =>
        Send(new StartCampaignMatchRequest(chapterID), reply => answered(reply != null));

    /// <summary>Takes the rewards of a chapter without a fight; none when the server refuses.</summary>
    public static void SendAutoCompletedCampaignBattleRequest(ChapterNodeData chapter, WeaponType weapon, Action<RewardResponseData?> answered) =>
        Send(new AutoCompletedCampaignBattleRequest(chapter.ChapterID, chapter.EpisodeNode.EpisodeID, weapon), answered);

    static void Send<T>(GameRequest<T> request, Action<T?> answered) where T : class => CurrentPlayer.Send(request, response =>
    {
        answered(response.IsSuccess ? response.ModelData : null);
        if (!response.IsSuccess)
            LirraDialogHelper.ShowResponseError(response);
    });
}
