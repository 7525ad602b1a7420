namespace Quenvar.Lirra.Data;

/// <summary>An episode on the map: its main line of chapters, and the branches that leave it.</summary>
public sealed class EpisodeNodeData(CampaignEpisodeData data)
{
    public CampaignEpisodeData Data => data;
    public string EpisodeID => data.EpisodeID;
    public EpisodeNodeData? Previous { get; private init; }
    public EpisodeNodeData? Next { get; private set; }

    /// <summary>The main line.</summary>
    public List<ChapterNodeData> Chapters { get; } = [];

    /// <summary>All branches, one after the other.</summary>
    public List<ChapterNodeData> BranchChapters { get; } = [];

    public IEnumerable<ChapterNodeData> AllChapters => Chapters.Concat(BranchChapters);

    /// <summary>Branch chapters do not count.</summary>
    public bool IsEpisodeCleared(PlayerData player) => Chapters.TrueForAll(chapter => chapter.IsCompleted(player));

    public bool IsLocked(PlayerData player) => player.User.Level < data.LevelRequired || Previous?.IsEpisodeCleared(player) == false;

    /// <summary>The whole campaign, in the order of its episodes.</summary>
    public static EpisodeNodeData[] CreateAll(GameData data)
    {
        var episodes = new List<EpisodeNodeData>();
        foreach (var row in data.CampaignEpisodeDataArray)
        {
            var episode = new EpisodeNodeData(row) { Previous = episodes.LastOrDefault() };
            episode.Previous?.Next = episode;
            episode.AddRoad(episode.Chapters, row.ChapterIDs, null, data);
            foreach (var branch in row.BranchIDs.Select(data.GetCampaignChapterBranchDataByBranchID).OfType<CampaignChapterBranchData>())
                if (episode.Chapters.Find(chapter => chapter.ChapterID == branch.BranchingFrom) is { } start)
                    episode.AddRoad(episode.BranchChapters, branch.ChapterIDs, start, data);
            episodes.Add(episode);
        }
        return [.. episodes];
    }

    void AddRoad(List<ChapterNodeData> road, string[] chapters, ChapterNodeData? branchFrom, GameData data)
    {
        var last = branchFrom;
        foreach (var chapter in chapters.Select(data.GetCampaignChapterDataByID).OfType<CampaignChapterData>())
        {
            var node = new ChapterNodeData(chapter, this) { BranchFrom = branchFrom, Previous = last };
            last?.Nexts.Add(node);
            road.Add(last = node);
        }
    }
}

/// <summary>A chapter on the map, with its neighbours.</summary>
public sealed class ChapterNodeData(CampaignChapterData data, EpisodeNodeData episode)
{
    public CampaignChapterData Data => data;
    public string ChapterID => data.ChapterID;
    public EpisodeNodeData EpisodeNode => episode;

    /// <summary>The main-line chapter that this chapter's branch leaves from; null on the main line.</summary>
    public ChapterNodeData? BranchFrom { get; init; }
    public ChapterNodeData? Previous { get; init; }

    /// <summary>The successor on its own line, then the first chapter of a branch that leaves here.</summary>
    public List<ChapterNodeData> Nexts { get; } = [];

    /// <summary>The successor on its own line; never the start of a branch.</summary>
    public ChapterNodeData? GetNextNode() => Nexts.Find(next => next.BranchFrom == BranchFrom);

    /// <summary>Where "next" leads after a win: along the same line, then into the next episode once this one is cleared.</summary>
    public ChapterNodeData? GetFollowing(PlayerData player) =>
        GetNextNode() ?? (episode.IsEpisodeCleared(player) ? episode.Next?.Chapters.FirstOrDefault() : null);

    public bool IsCompleted(PlayerData player) => player.CompletedChapters.Has(ChapterID);

    /// <summary>It or the chapter before it is completed. Ignores the episode's lock.</summary>
    public bool CanPlay(PlayerData player) => IsCompleted(player) || Previous?.IsCompleted(player) != false;

    /// <summary>It can be played, and its episode is unlocked.</summary>
    public bool IsOpen(PlayerData player) => CanPlay(player) && !episode.IsLocked(player);
}
