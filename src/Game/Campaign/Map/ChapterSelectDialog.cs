namespace Quenvar.Lirra.Campaign;

/// <summary>The campaign's home screen: the map of one episode, with its header and the buttons that lead to other episodes.</summary>
public sealed class ChapterSelectDialog : LirraDialog
{
    [Element] SceneObject overMap = null!;
    [Element] Image episodeIcon = null!;
    [Element] Label episodeName = null!;
    [Element] Label episodeDescription = null!;
    [Element] SceneObject messageBoxPanel = null!;
    [Element] Label messageBoxText = null!;
    [Element] Button headerLeftButton = null!;
    [Element] Button headerRightButton = null!;
    [Element] CanvasGroup toolButtons = null!;
    [Element] Button episodeButton = null!;
    [Element] Button cinematicButton = null!;
    [Element] Button repositionButton = null!;
    [Element] Button zoomOutButton = null!;
    ChapterDetailDialog? detail;
    bool needsGlide;

    [Element] public TopBar TopBar { get; private set; } = null!;
    [Element] public ChapterMapRenderer MapRenderer { get; private set; } = null!;

    /// <summary>The episode that shows.</summary>
    public EpisodeNodeData Episode { get; private set; } = null!;

    /// <summary>The map is laid out and its camera has come to rest.</summary>
    public bool FinishRefresh => !needsGlide && !MapRenderer.IsBlockInput;

    static CampaignManager Campaign => CurrentPlayer.CampaignManager;
    static ChapterNodeData AvatarChapter => Campaign.GetChapterNodeByID(Campaign.GetAvatarIconPositionID())!;

    public void Init()
    {
        // After a battle the analytics session that started it continues. The map logs no exit.
        if (Campaign.IsAutoOpenDialog)
            SessionID = Campaign.CampaignSessionID;
        else
            LirraAnalyticsGeneral.Instance.LogEnterDialogSession(SessionID, DialogID, !Campaign.IsLastEpisodeSeen());
        Setup(GetNextEpisodeByChapter(AvatarChapter) ?? AvatarChapter.EpisodeNode);
    }

    /// <summary>Shows an episode, and glides to <see cref="GetFocusChapterID"/> as soon as the map is in view.</summary>
    public void Setup(EpisodeNodeData episode)
    {
        Episode = episode;
        needsGlide = true;
        episodeIcon.Sprite = episode.Data.GetEpisodeIconSpritePath();
        episodeName.Text = episode.Data.LocalizationName.Get();
        episodeDescription.Text = episode.Data.LocalizationDesc.Get();
        cinematicButton.Visible = episode.Data.Cutscene != null;
        CampaignManager.SetEpisodeSeen(episode);
        Refresh();
    }

    /// <summary>The episode after a completed chapter without successor, if the player may enter it.</summary>
    public static EpisodeNodeData? GetNextEpisodeByChapter(ChapterNodeData chapter) =>
        chapter.GetNextNode() == null && chapter.IsCompleted(CurrentPlayer.Data)
            && chapter.EpisodeNode.Next is { } next && !next.IsLocked(CurrentPlayer.Data) ? next : null;

    /// <summary>The chapter of the shown episode that the player most likely wants next.</summary>
    public string GetFocusChapterID()
    {
        var avatar = AvatarChapter;
        var player = CurrentPlayer.Data;
        if (avatar.EpisodeNode == Episode && (avatar.IsCompleted(player) ? avatar.GetNextNode() : avatar) is { } wanted)
            return wanted.ChapterID;
        var isEntering = GetNextEpisodeByChapter(avatar) == Episode;
        return (isEntering ? Episode.Chapters[0] : Episode.Chapters.Last(chapter => chapter.CanPlay(player))).ChapterID;
    }

    /// <summary>Opens a chapter's detail beside the map, and brings the chapter into the part of the map that stays in view.</summary>
    public ChapterDetailDialog ShowDetail(ChapterNodeData chapter)
    {
        if (chapter.EpisodeNode != Episode)
            Setup(chapter.EpisodeNode);
        var shown = DialogManager.Show<ChapterDetailDialog>(dialog => dialog.Init(chapter, SessionID));
        detail = shown;
        needsGlide = true;
        overMap.Rect.Margin = overMap.Rect.Margin with { Right = shown.SheetWidth };
        shown.DialogClosing += _ =>
        {
            detail = null;
            needsGlide = true;
            overMap.Rect.Margin = overMap.Rect.Margin with { Right = 0 };
        };
        shown.ClickedBeside += point =>
        {
            if (MapRenderer.GetNodeAt(point) is { CanOpen: true } node && node.Chapter != chapter)
                ShowDetail(node.Chapter);
        };
        return shown;
    }

    /// <summary>Makes only the first node clickable.</summary>
    public void SetTutorialHighlightFirstNode()
    {
        MapRenderer.ShowTutorialHighlightFirstNode();
        DisableAllUIButton();
    }

    public void DisableAllUIButton()
    {
        toolButtons.Interactable = false;
        TopBar.SetInteractable(false);
    }

    /// <param name="skipped">Numbers of main-line chapters, from 1, that stay as they are.</param>
    public void SetEnableAllChapterNode(bool enable, params int[] skipped)
    {
        foreach (var number in Enumerable.Range(1, Episode.Chapters.Count).Except(skipped))
            MapRenderer.GetChapterNode(number).SetClickable(enable);
    }

    public void ForceCameraToCurrentChapter() => ForceCameraToChapter(GetFocusChapterID());

    /// <summary>Jumps there, in place of a glide that is running or still to come.</summary>
    public void ForceCameraToChapter(string chapterID)
    {
        needsGlide = false;
        MapRenderer.ForceCameraToChapterID(chapterID);
    }

    protected override void OnCreated()
    {
        MapRenderer.ChapterClicked += chapter => ShowDetail(chapter);
        headerLeftButton.Clicked += () => Setup(Episode.Previous!);
        headerRightButton.Clicked += () => Setup(Episode.Next!);
        episodeButton.Clicked += () => DialogManager.Show<CampaignEpisodeSelectDialog>(dialog => dialog.Init(this));
        cinematicButton.Clicked += () => CampaignManager.PlayFilm(Episode, !Campaign.IsLastEpisodeSeen(), forcePlay: true);
        repositionButton.Clicked += () =>
        {
            Setup(Campaign.GetLastEpisodeNode());
            LirraAnalyticsCampaign.Instance.LogJumpToCurrentChapter(Episode.EpisodeID, GetFocusChapterID());
        };
        zoomOutButton.Clicked += () =>
        {
            MapRenderer.ZoomOut();
            LirraAnalyticsCampaign.Instance.LogViewMap(Episode.EpisodeID);
        };
        var presets = CurrentPlayer.PresetManager;
        Follow(Refresh, presets.ActivePresetChanged, presets.PresetUpdated, CurrentPlayer.Data.UserDataChanged);
    }

    protected override void OnActive()
    {
        MainBGMPlayer.PlayBGM(SoundIDs.StoryModeTheme);
        Refresh();
    }

    protected override void OnFrame()
    {
        if (!needsGlide)
            return;
        needsGlide = false;
        MapRenderer.MoveCameraToChapterID(detail?.Chapter.ChapterID ?? GetFocusChapterID(), detail?.SheetWidth ?? 0);
    }

    void Refresh()
    {
        var player = CurrentPlayer.Data;
        headerLeftButton.Visible = Episode.Previous != null;
        headerRightButton.Visible = Episode.Next?.IsLocked(player) == false;
        messageBoxPanel.SetActive(Episode.Chapters[^1].IsCompleted(player) && !headerRightButton.Visible);
        messageBoxText.Text = Episode.Next is { } next
            ? "campaign-mode/chapter-selection-dialog/next-episode-locked".Format(next.Data.LevelRequired)
            : "campaign-mode/chapter-selection-dialog/next-episode-coming".Get();
        MapRenderer.SetupChapterNodes(Episode);
    }
}
