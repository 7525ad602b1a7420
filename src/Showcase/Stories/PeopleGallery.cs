/*
 * Shows the advisers, a fighter to turn, a story, the films and the quick menu, one to an entry.
 * Playing and downloading films runs on events: handlers are attached first, and the call that
 * sets off the work comes last. FilmDownloadPage also reads the progress of its manager on each
 * frame.
 */
namespace Quenvar.Lirra.Showcase;

/// <summary>All advisers of the player. The first three gain experience.</summary>
[GalleryEntry("people")]
sealed class PeopleGallery : WidgetGallery
{
    /// <summary>
    /// The order counts, since Fill treats the first panels differently.
    /// </summary>
    static readonly NPC[] people =
    [
        NPC.Commander, NPC.Blacksmith, NPC.WeaponMaster, NPC.Mercenary, NPC.Nightglove, NPC.Tournament, NPC.Tollkeeper, NPC.Hero,
        NPC.Innkeeper, NPC.General, NPC.Oldteacher, NPC.Shepherdess,
    ];

    protected override void Fill(GameData data)
    {
        var grid = Object.Create("Grid").Add<Grid>();
        (grid.Cell, grid.Spacing, grid.RowSpacing, grid.Padding, grid.Align) = (new(300, 424), 20, 60, new(20, 40), new(0.5f, 1));
        foreach (var npc in people)
        {
            var panel = World.Layouts.Build<NpcPanel>(grid.Object);
            // The count already includes the panel just built, so "< 7" shows the level on the
            // first six, and "<= 3" below picks the first three.
            panel.SetData(new(npc, 10), showLevel: grid.Object.Children.Count < 7);
            if (grid.Object.Children.Count <= 3)
                panel.PlayXpGainedAnimation(10, 500);
        }
    }
}

/// <summary>A fighter who can be turned by hand.</summary>
[GalleryEntry("avatar-renderer")]
sealed class AvatarRendererGallery : WidgetGallery
{
    protected override void Fill(GameData data) =>
        Object.Create("Avatar").Add<AvatarRenderer>().Show(Person.LookOf(NPC.Commander));
}

/// <summary>A story with two speakers and the player.</summary>
[GalleryEntry("story")]
sealed class StoryGallery : WidgetGallery
{
    /// <summary>
    /// The string has no dollar sign, so {player_name} reaches the dialog as written and is not
    /// filled in by the compiler. Show is handed over as a callback, which lets the entry be shown
    /// anew.
    /// </summary>
    protected override void Fill(GameData data) => LirraDialogHelper.ShowStorytellingDialog(
        "<left,commander,blacksmith>The toll gate is closed, {player_name}, and Gorm keeps the key around his neck."
        + "<next>Take your deck, choose your blows well, and bring it to me."
        + "<right,commander,blacksmith>I made that lock. I am sorry. It is a very good lock."
        + "<player,commander,blacksmith>Then I will knock.", true, Show);
}

/// <summary>The game's last film.</summary>
[GalleryEntry("film")]
sealed class FilmGallery : DialogGallery, IGalleryChoice
{
    protected override void Show() => GalleryPlayer.SignIn();

    /// <summary>The credits, unless a word names another film, such as TalonRank_ref.</summary>
    public void Choose(IReadOnlyList<string> words)
    {
        // Only the first word counts. With no words, or when FromString gives null for the first,
        // the credits are taken.
        var film = words.Select(CutsceneIDs.FromString).FirstOrDefault() ?? CutsceneIDs.Credits;
        // A film that already has a URL plays at once; an empty one means that the bundles have to
        // be fetched first.
        if (film.GetVideoURL() != "")
        {
            Play();
            return;
        }
        var bundles = AssetBundle.QVAssetBundleManager.Instance;
        bundles.BundlesSizeDataReady += bundles.StartDownloadAssetBundle;
        bundles.AllBundlesDownloadFinished += Play;
        // Starts the chain, so it comes after both handlers: the size data sets off the download,
        // and the end of all downloads calls Play.
        bundles.Init(GameData.Current.AssetBundle.ManifestName, GameData.Current.AssetBundle.BaseAssetBundleUrl);

        // Shared by both ways above, so the film and its closing message are the same whether or
        // not a download came first.
        void Play() => CutscenesPlayer.Instance.Play(film, () => LirraDialogHelper.ShowMessage("The end", "Thank you."), forcePlay: true);
    }
}

/// <summary>Fetches the films that are newer on the server, and names their files.</summary>
[GalleryEntry("film-download")]
sealed class FilmDownloadGallery : WidgetGallery
{
    protected override void Fill(GameData data) => World.Layouts.Build<FilmDownloadPage>(Object);
}

sealed class FilmDownloadPage : Component
{
    readonly CutsceneVideosManager films = new();
    [Element] Label progressText = null!;
    [Element] ProgressBar progressBar = null!;
    [Element] Label filesText = null!;

    protected override void OnStart()
    {
        // A successful fetch leads straight into the download. Both failures write their text to
        // the same label that otherwise lists the files.
        films.FetchPendingDownloadSuccess += films.Download;
        // Films without a downloaded file give null, which OfType drops, so the list has one line
        // for each film that has a file.
        films.DownloadSuccess += () => Show(string.Join('\n', CutsceneIDs.Members!.Select(films.GetDownloadedFilePath).OfType<string>()));
        films.FetchPendingDownloadFailed += Show;
        films.DownloadFailed += Show;
        films.FetchPendingDownloads();
    }

    protected override void OnFrame()
    {
        // Their size is unknown until then.
        progressBar.Visible = films.IsPendingDownloadsFetched;
        // Keeps the range above zero: with nothing to download the total is 0 and Max becomes 1.
        progressBar.Max = Math.Max(films.TotalDownloadSize, 1);
        progressBar.Value = films.DownloadedSize;
        progressText.Text = AssetBundleProgressDialog.BytesToString(films.DownloadedSize);
    }

    void Show(string text) => filesText.Text = text;
}

/// <summary>The quick menu at three places of the screen.</summary>
[GalleryEntry("quick-menu")]
sealed class QuickMenuGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        for (var i = 0; i < 3; i++)
        {
            // The value i / 2f is 0, 0.5 and 1, and serves as both anchors and pivot, so the
            // buttons sit flush left, centred and flush right. Whole-number division would give 0,
            // 0 and 1 and put two of them in one place.
            var button = Object.Create($"{i}").Add<Button>();
            (button.Text, button.Rect.Shape) = ("Isolde Marr",
                new() { AnchorMin = new(i / 2f, 0.5f), AnchorMax = new(i / 2f, 0.5f), Pivot = new(i / 2f, 0.5f) });
            // The variable belongs to one round of the loop, so each button opens the menu at
            // itself. Only the middle one also opens without a press.
            button.Clicked += () => Open(button);
            if (i == 1)
                Open(button);
        }
    }

    /// <summary>
    /// One item of each button type, with actions that do nothing, so the menu can be pressed
    /// without effect on a player.
    /// </summary>
    static void Open(Button button) => QuickMenuManager.Instance.RentPopup(button, "Isolde Marr", null,
        new(ButtonType.Normal, "Profile", () => { }), new(ButtonType.Special, "Promote", () => { }),
        new(ButtonType.Disabled, "Kick", () => { }));
}
