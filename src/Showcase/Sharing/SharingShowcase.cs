/*
 * Shows the screenshot dialog and the recorder's buttons, and walks through watching a stored
 * match and sharing its picture. The recorder entry uses TrialRecorder, which keeps two flags and
 * makes no film. ShareJourney first files a match in the server's documents and then reaches it
 * through the history screen, as a player would.
 */
using Quenvar.Build;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Sharing;
using Quenvar.Social;

namespace Quenvar.Lirra.Showcase;

/// <summary>The picture of an empty arena, ready to be shared.</summary>
[GalleryEntry("screenshot")]
sealed class ScreenshotGallery : DialogGallery
{
    protected override void Show()
    {
        GalleryPlayer.SignIn();
        var studio = FighterStudio.Instance;
        // The stage is in place before the dialog is shown, so there is an arena to picture.
        World.Stage = new FightStage(studio.Arenas.Build(studio.Arenas.Names.First(), studio.Quality), studio.Effects, World.Quality).Stage;
        DialogManager.Show<CameraToScreenshotDialog>();
    }
}

/// <summary>The buttons of a recorder that is ready, and of one that is recording. Both can be pressed.</summary>
[GalleryEntry("recorder")]
sealed class RecorderGallery : DialogGallery
{
    protected override void Show()
    {
        var row = Object.Create("Recorders").Add<Row>();
        (row.Spacing, row.Align) = (40, new(.5f));
        // This recorder is never started here, so its controller shows the idle state beside the
        // running one below.
        World.Layouts.Build<RecordController>(row.Object).Recorder = new TrialRecorder();
        var running = World.Layouts.Build<RecordController>(row.Object);
        running.Recorder = new TrialRecorder();
        // Goes through the controller, and only after its recorder is set, because the controller
        // needs one to start.
        running.StartRecord();
    }

    /// <summary>Records nothing, and says what it would share.</summary>
    sealed class TrialRecorder : BaseRecorder
    {
        /// <summary>
        /// At most one of the two is true: Start and Stop set them as a pair, and Discard only
        /// clears the second. Start, Stop and Discard in turn give (true, false), (false, true) and
        /// (false, false).
        /// </summary>
        bool isRecording, hasRecording;

        public override bool IsAvailable => true;
        public override bool IsRecording => isRecording;
        public override bool IsShareReady => hasRecording;

        public override void Start() => (isRecording, hasRecording) = (true, false);
        public override void Stop() => (isRecording, hasRecording) = (false, true);
        public override void Discard() => hasRecording = false;
        public override void Share() => LirraDialogHelper.ShowMessage("Recording", "A real recorder would share its film now.");
    }
}

/// <summary>Watches a match from the history's last tab, from both sides, and shares a picture of it.</summary>
sealed class ShareJourney() : BattleJourney("share", Life.PastTutorial)
{
    protected override IEnumerable<Step> Walk()
    {
        // Filed before the first press, so that the history already holds the match when it is
        // opened.
        FileWatchedMatch();
        PlatformManager.Instance.Default.Login(_ => { });

        yield return Press("MatchHistoryButton");
        yield return Press("observerTab");
        yield return Press("watchButton");
        yield return RoundBegun();
        yield return CardsPlayed(1);
        yield return Press("switchViewButton");
        // The pattern also fails while Instance is null, so the walk waits through the change of
        // view instead of throwing.
        yield return Until(() => BattleLoop.Instance is { IsReady: true, Gameplay.IsRoundActive: true });
        yield return Station("watched");
        yield return Press("shareButton");
        yield return Opened<CameraToScreenshotDialog>();
        // UploadedURI stays null until the picture is uploaded, and the second press on
        // "shareButton" needs it.
        yield return Until(() => DialogManager.Instance.GetDialogByType<CameraToScreenshotDialog>()!.UploadedURI != null);
        yield return Press("shareButton");
        yield return Station("share");
    }

    void FileWatchedMatch()
    {
        var (playerID, rounds) = (CurrentPlayer.Profile.PlayerId, ReplayGallery.Record(Move.ReadAll()));
        Server.Run(() =>
        {
            Server.Documents.FindOrAdd<MatchHistory>(playerID).Matches.Add(new()
            {
                ReplayType = ReplayType.Observer, RoomID = "watched", ReplayOwnerID = "Edda Pike", PlayerName = "Edda Pike",
                OpponentName = "Morwen Ashe", ClientVersion = BuildInfo.GetBuildNumber(), RoundResults = { [0] = BattleWinState.Win },
            });
            // The player's ID and "watched" must be the same here as in the history entry above,
            // or that entry would lead to no stored match. Only round 0 is kept, which agrees with
            // the single result in RoundResults.
            Server.Documents.Add(StoredMatch.GetID(playerID, "watched"), new StoredMatch { Rounds = { [0] = rounds[0] } });
        });
    }
}
