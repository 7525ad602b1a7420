using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.Campaign;

/// <summary>
/// The player's progress in the campaign, and his way back from a chapter's battle. A battle begins with
/// <see cref="CampaignBattleStart.StartCampaignBattleFlow"/> once the server has agreed.
/// </summary>
public sealed class CampaignManager(Player player)
{
    const string AvatarIconPositionKey = "campaign_avatar_icon_position", EpisodeSeenPrefix = "EpisodeSeen_";

    public EpisodeNodeData[] EpisodeNodes => field ??= EpisodeNodeData.CreateAll(GameData.Current);

    public AutoPlayController AutoPlay { get; } = new();

    /// <summary>Null until a chapter is fought.</summary>
    public ChapterReturn? Return { get; set; }

    /// <summary>The map opens by itself as soon as there is a main menu.</summary>
    public bool IsAutoOpenDialog => Return is { Destination: ChapterDestination.Map or ChapterDestination.NextChapter };

    /// <summary>The analytics session of the map from which the running battle was started.</summary>
    public int CampaignSessionID { get; set; }

    IEnumerable<ChapterNodeData> Chapters => EpisodeNodes.SelectMany(episode => episode.AllChapters);

    public ChapterNodeData? GetChapterNodeByID(string id)
    {
        var found = FindChapter(id);
        Check.That(found != null, $"Chapter node not found. ID : {id}");
        return found;
    }

    public EpisodeNodeData? GetEpisodeNodeByID(string id)
    {
        var found = Array.Find(EpisodeNodes, episode => episode.EpisodeID == id);
        Check.That(found != null, $"Episode node not found. ID : {id}");
        return found;
    }

    ChapterNodeData? FindChapter(string id) => Chapters.FirstOrDefault(chapter => chapter.ChapterID == id);

    /// <summary>The main-line chapter after the last one that was completed. Null when the campaign is completed.</summary>
    public ChapterNodeData? GetCurrentChapterNode()
    {
        var last = player.Data.CompletedChapters.Select(completed => FindChapter(completed.ChapterID))
            .LastOrDefault(chapter => chapter is { BranchFrom: null });
        return last == null ? EpisodeNodes.FirstOrDefault()?.Chapters.FirstOrDefault()
            : last.GetNextNode() ?? last.EpisodeNode.Next?.Chapters.FirstOrDefault();
    }

    /// <summary>The furthest main-line chapter that the player may enter.</summary>
    public ChapterNodeData GetLastChapterNode()
    {
        if (GetCurrentChapterNode() is not { } current)
            return EpisodeNodes[^1].Chapters[^1];
        var episode = current.EpisodeNode;
        return episode.Previous != null && episode.IsLocked(player.Data) ? episode.Previous.Chapters[^1] : current;
    }

    public EpisodeNodeData GetLastEpisodeNode() => GetLastChapterNode().EpisodeNode;

    public bool IsLastEpisodeSeen() => Preferences.HasKey(EpisodeSeenPrefix + GetLastEpisodeNode().EpisodeID);
    public static void SetEpisodeSeen(EpisodeNodeData episode) => Store(EpisodeSeenPrefix + episode.EpisodeID, "");

    /// <summary>Compares the active preset's power with another.</summary>
    public Difficulty GetDifficulty(int targetPower) =>
        Difficulty.Of(player.PresetManager.ActivePreset.Power, targetPower, GameData.Current.GameConfig.CampaignNormalDifficultyRange);

    public void ReturnTo(ChapterDestination destination) => Return = Return! with { Destination = destination };

    /// <summary>The chapter on which the map shows the player's icon: the one fought or moved on to last, or else the furthest.</summary>
    public string GetAvatarIconPositionID() =>
        (FindChapter(Preferences.GetString(AvatarIconPositionKey)) is { } stored && stored.IsOpen(player.Data)
            ? stored : GetLastChapterNode()).ChapterID;

    public static void SetAvatarIconPositionByChapterID(string id) => Store(AvatarIconPositionKey, id);

    static void Store(string key, string value)
    {
        Preferences.SetString(key, value);
        Preferences.Save();
    }

    /// <summary>Opens the map, with the episode's film first if the player has not seen it.</summary>
    public void OpenChapterSelectDialog()
    {
        // The map already lies below the film, so that the main menu does not show between the two.
        var isFirstTime = !IsLastEpisodeSeen();
        OpenNextChapter(LirraDialogHelper.ShowChapterSelectDialog());
        PlayFilm(GetLastEpisodeNode(), isFirstTime, forcePlay: false);
    }

    void OpenNextChapter(ChapterSelectDialog map)
    {
        if (Return is not { Destination: ChapterDestination.NextChapter, Chapter: var chapter })
            return;
        if (chapter.GetFollowing(player.Data) is { } next)
            map.ShowDetail(next);
        ReturnTo(ChapterDestination.Map);
    }

    internal static void PlayFilm(EpisodeNodeData episode, bool isFirstTime, bool forcePlay)
    {
        if (episode.Data.Cutscene is not { } film || CutscenesPlayer.Instance.Play(film, forcePlay: forcePlay) is not { } dialog)
            return;
        MainBGMPlayer.StopPlayingBGM(isFadeOut: true);
        dialog.BeginVisit(isFirstTime);
    }

    /// <summary>Pays for a battle. The callback runs before a failure is shown.</summary>
    public static void StartCampaignMatchBattleRequest(string chapterID, Action<bool> answered)
    {
        var energy = CurrentPlayer.Profile.GetTotalEnergy();
        Send(new StartCampaignMatchRequest(chapterID), reply =>
        {
            LirraAnalyticsCampaign.Instance.EnergyUsed = CurrentPlayer.Profile.GetTotalEnergy() - energy;
            if (reply != null)
                SetAvatarIconPositionByChapterID(chapterID);
            answered(reply != null);
        });
    }

    /// <summary>Takes the rewards of a chapter without a fight.</summary>
    /// <param name="answered">Gets the reply, null after a failure, and the player's XP before it.</param>
    public static void SendAutoCompletedCampaignBattleRequest(
        ChapterNodeData chapter, WeaponType weapon, Action<RewardResponseData?, long> answered)
    {
        var xp = CurrentPlayer.Profile.XP;
        Send(new AutoCompletedCampaignBattleRequest(chapter.ChapterID, chapter.EpisodeNode.EpisodeID, weapon), reply =>
        {
            if (reply != null)
                SetAvatarIconPositionByChapterID(chapter.ChapterID);
            answered(reply, xp);
        });
    }

    static void Send<T>(GameRequest<T> request, Action<T?> answered) where T : class => CurrentPlayer.Send(request, response =>
    {
        answered(response.IsSuccess ? response.ModelData : null);
        if (!response.IsSuccess)
            LirraDialogHelper.ShowResponseError(response);
    });
}
