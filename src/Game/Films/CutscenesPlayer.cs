using Quenvar.Lirra.Campaign;
using Quenvar.Lirra.Cinematics;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Films;

/// <summary>Plays films, unless they are disabled, or play only once and were seen. The callback runs exactly once in any case.</summary>
public sealed class CutscenesPlayer : Singleton<CutscenesPlayer>
{
    const string PlayOnceSavePrefix = "VideoPlayed_";

    readonly HashSet<CutsceneIDs> disabled = [];

    /// <summary>Null changes nothing.</summary>
    public void SetDisableVideos(IEnumerable<string>? videos)
    {
        if (videos == null)
            return;
        disabled.Clear();
        disabled.UnionWith(videos.Select(CutsceneIDs.FromString).OfType<CutsceneIDs>());
    }

    /// <param name="forcePlay">Plays the film even if the player has seen it.</param>
    public CutscenesPlayerDialog? Play(CutsceneIDs film, Action? callback = null, bool forcePlay = false)
    {
        if (disabled.Contains(film) || film.GetVideoURL().Length == 0 || film.IsPlayOnce && !forcePlay && !IsFirstTime(film))
        {
            callback?.Invoke();
            return null;
        }
        var shown = DialogManager.Show<CutscenesPlayerDialog>(dialog => dialog.Init(film, callback));
        LirraAnalyticsGeneral.Instance.LogCutscene(film, shown);
        return shown;
    }

    /// <summary>Starts to build the actors of a film that will play soon, without the player's own figure before he is signed in.</summary>
    public static Task[] Prepare(CutsceneIDs film) =>
    [
        .. from actor in FindFlight(film)?.Actors ?? []
           where !actor.IsPlayer || CurrentPlayer.Exists
           select FighterStudio.Instance.Make(actor.GetLook()),
    ];

    /// <summary>Null for a film that is a storyboard.</summary>
    internal static Timeline? FindFlight(CutsceneIDs film) => World.Current.Assets.TryLoad<FilmFlight>(film.GetVideoURL())?.Flight;

    /// <summary>Stored before the film begins, so an interrupted film counts as seen.</summary>
    static bool IsFirstTime(CutsceneIDs film)
    {
        var key = PlayOnceSavePrefix + film.Value;
        if (Preferences.HasKey(key))
            return false;
        Preferences.SetString(key, "");
        Preferences.Save();
        return true;
    }
}

/// <summary>A film over the whole screen. The first tap or key shows how to skip it.</summary>
public sealed class CutscenesPlayerDialog : LirraDialog
{
    [Element] ChapterMapRenderer map = null!;
    [Element] StoryboardPlayer videoPlayer = null!;
    [Element] SceneObject flightView = null!;
    [Element] Button skipButton = null!;
    [Element] PointerTarget showSkipButton = null!;
    [Element] Label subtitles = null!;
    List<SubtitleBlock> blocks = [];
    CinematicDirector? flight;
    CutsceneIDs film = null!;
    EpisodeNodeData? episode;
    Action? completed;

    internal void Init(CutsceneIDs film, Action? completed)
    {
        this.film = film;
        this.completed = completed;
        episode = CurrentPlayer.Exists ? Array.Find(CurrentPlayer.CampaignManager.EpisodeNodes, node => node.Data.Cutscene == film) : null;
        DialogID += "_" + film.Value;
        blocks = SubtitleBlock.ParseBlocks(film.GetSubtitle());
        ExitStatus = DialogExitStatus.Completed;
    }

    protected override void OnWake()
    {
        base.OnWake();
        skipButton.Visible = false;
        skipButton.Clicked += OnBackButton;
        showSkipButton.PointerClicked += _ => skipButton.Visible = true;
        WhileAlive<Action<Key>>(_ => skipButton.Visible = true, on => World.Input.KeyPressed += on, off => World.Input.KeyPressed -= off);
        videoPlayer.Ended += Complete;
        videoPlayer.Failed += _ => Complete();
    }

    protected override void OnActive()
    {
        if (CutscenesPlayer.FindFlight(film) is { } timeline)
        {
            flight ??= Fly(timeline);
            return;
        }
        // A popup that lay over the film has closed.
        if (videoPlayer.IsPlaying)
            return;
        videoPlayer.FindSound = name => SoundIDs.FromString(name) is { } sound ? SoundLibrary.Instance.Get(sound).Clip : null;
        videoPlayer.Bus = SoundManager.Instance.BusOf(SoundGroupID.Background);
        videoPlayer.Volume = SoundIDs.StoryModeTheme.VolumeMultiplier;
        videoPlayer.Url = film.GetVideoURL();
        videoPlayer.Play();
    }

    CinematicDirector Fly(Timeline timeline)
    {
        var director = flightView.Add<CinematicDirector>();
        director.Init(timeline);
        director.Stopped += Complete;
        return director;
    }

    protected override void OnFrame()
    {
        World.IsStageCovered |= !IsClosing;
        ShowMap();
        subtitles.Text = SubtitleBlock.TextAt(blocks, flight?.Time ?? videoPlayer.Time);
    }

    /// <summary>An episode's film begins with the road on its map, which lies under the film.</summary>
    void ShowMap()
    {
        map.Visible = episode != null && videoPlayer is { IsPlaying: true, FirstShotShare: < 2 };
        if (map.Visible)
            map.ShowRoad(episode!, videoPlayer.FirstShotShare);
    }

    public override void OnBackButton()
    {
        ExitStatus = DialogExitStatus.SkipButton;
        Complete();
    }

    void Complete()
    {
        videoPlayer.Stop();
        if (!IsClosing)
            Close();
    }

    /// <summary>Runs however the dialog was closed.</summary>
    protected override void OnClosed() => completed?.Invoke();
}
