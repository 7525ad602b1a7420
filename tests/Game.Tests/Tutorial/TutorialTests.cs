/*
 * Plays the tutorial through its dialogs and battles against a test server, and checks the
 * server's own rules for saving checkpoints. Begin starts a game for a prepared player; Follow
 * then lets a Pupil act once before each frame until a condition holds. Screen, guide and
 * checkpoint are read through static members, so a test that needs another game disposes the old
 * one before it begins the next. The last test uses no game at all and sends its requests straight
 * to the server.
 */
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Inbox;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.News;
using Quenvar.Lirra.Ranks;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;
using Quenvar.Lirra.Tutorial;
using Quenvar.Numerics;

namespace Quenvar.Tests;

public sealed class TutorialTests
{
    static BaseDialog? Top => PlayedScreen.TopDialog;
    /// <summary>
    /// None stands for "no tutorial running", so that callers can compare checkpoints without a
    /// null check.
    /// </summary>
    static TutorialCheckpoint Checkpoint => Pupil.Tutorial?.Checkpoint ?? TutorialCheckpoint.None;

    /// <summary>
    /// The player has to be written and the news marked as opened before Play, since the game
    /// starts from both. The mark uses the server's clock, not the machine's.
    /// </summary>
    static TestGame Begin(TestGame game, PlayerFile player)
    {
        player.Write();
        NewsPopup.MarkOpened(game.Server.Clock.Now);
        return game.Play(isTaught: true);
    }

    /// <summary>
    /// Plays on until the condition holds. Callers pass the same pupil again to go on within one
    /// game.
    /// </summary>
    static void Follow(TestGame game, Pupil pupil, Func<bool> until, float frameSeconds = .1f)
    {
        var what = "the tutorial";
        // Each turn of the loop plays one checkpoint, so the timeout applies to a single
        // checkpoint and not to the whole tutorial. A turn ends when the condition holds or the
        // checkpoint changes; going from A to B sets "B, after A" as the text for the next turn,
        // because the right side is evaluated before reached is overwritten. isDone is set inside
        // the lambda, which tells the two endings apart.
        for (var (reached, isDone) = (Checkpoint, false); !isDone; (reached, what) = (Checkpoint, $"{Checkpoint}, after {reached}"))
            game.Run(() => (isDone = until()) || Checkpoint != reached, PlayerActions.Timeout, what, () =>
            {
                // The back key must not lead out of a step, nor out of the game between two steps.
                if (Pupil.Guide is { AllowBackButton: false } || Top is MainMenuDialog && Pupil.Tutorial?.ActiveSet != null)
                    game.World.Input.Tap(Key.Escape);
                // The clan may load after the main menu has chosen a lesson. The next dialog lets it choose again.
                if (Top is MainMenuDialog && PlayedScreen.IsAtRest && Pupil.Tutorial is { IsBusy: false })
                    DialogManager.Show<InboxDialog>();
                // The pupil acts on what the last frame left on the screen, and the frame after it
                // carries the action out.
                pupil.Act();
                game.RunFastFrame(frameSeconds);
            });
    }

    /// <summary>
    /// A finished set is not enough: a request may still be under way, and the tests go on to read
    /// the stored account or close the game.
    /// </summary>
    static bool IsHome(TutorialSetType finished) => Top is MainMenuDialog && TutorialManager.IsTutorialFinishedByType(finished)
        && !BackendService.Instance.IsAsking;

    /// <summary>What each note claims is true when it shows, at any frame rate and distance, and however long the player reads.</summary>
    [Theory]
    [InlineData(false, 0, 1 / 60f, null)]
    [InlineData(true, 4, .2f, null)]
    [InlineData(true, 0, .1f, 1)]
    [InlineData(false, 4, .1f, 17)]
    public void The_fight_lessons_show_what_they_say(bool usesKeys, double readingSeconds, float frameSeconds, int? distance)
    {
        using var game = new TestGame();
        Begin(game, game.Server.AddPlayer(Life.Fresh));
        var pupil = new Pupil { UsesKeys = usesKeys, ReadingSeconds = readingSeconds, WinsAtOnce = true };

        // Moves the fighters before the parry, so that the lesson has to work from the distance
        // under test.
        PlaceFighters(FollowTo("first-battle/parry"));
        var fight = FollowTo("first-battle/stamina");
        var (me, wick) = (fight.MyController, fight.EnemyController);
        // Keys pass any overlay; only the card that is asked for may be played.
        game.World.Input.Tap(Key.D1);
        FollowTo("first-battle/attack-intro");
        // One parry and no hit taken: the pupil came through the defence part as its notes
        // describe.
        Assert.Equal((1, false), (me.RoundStatistic.SuccessParry, me.BattleController.WasHit));
        Assert.Equal(["LS-DF-002"], me.RoundStatistic.UsedCards.Keys);
        FollowTo("first-battle/free");
        // The enemy has to be hit, yet survive, because the second battle's lessons still need
        // him.
        Assert.True(wick.BattleController is { WasHit: true, IsDead: false });
        Assert.Equal(GameData.Current.GameConfig.CombatTutorialSpecialCardStamina, me.LatestCard!.BattleStaminaCost);

        PlaceFighters(FollowTo("second-battle/poise-intro"));
        FollowTo("second-battle/poise-health");
        // First the player's own poise is broken and recovers; further on, at the poise-break
        // note, it is the enemy's turn.
        Assert.Equal((true, false), (me.BattleController.IsPoiseRecovering, wick.BattleController.IsPoiseRecovering));
        FollowTo("second-battle/counter-again");
        // Remembered here to show that the player has the same health at the end of the poise
        // lesson.
        var health = me.BattleController.CurrentHP;
        FollowTo("second-battle/poise-break");
        Assert.True(wick.BattleController.IsPoiseRecovering);
        FollowTo("second-battle/poise-tutorial-end");
        Assert.Equal((health, false), (me.BattleController.CurrentHP, wick.BattleController.IsDead));

        // A failure ends the battle: the lesson begins anew, with the first round credited.
        BattleController.Instance.Abort("battle/connection/disconnect/description");
        game.Press("YesButton");
        // Arguments are evaluated from left to right, so the old battle is compared with the new
        // one although the variable is overwritten in the same call. From here on, me and wick
        // still belong to the old battle.
        Assert.NotSame(fight, fight = FollowTo("second-battle/poise-intro"));
        Assert.Equal(1, fight.Score.MasterWins);

        // Plays until the guide shows the note with this title. The gameplay is fetched anew each
        // time, since a restarted battle has another one.
        MainGameplayManager FollowTo(string note)
        {
            Follow(game, pupil, () => Pupil.Guide?.Note.Title == $"tutorial/{note}-title", frameSeconds);
            return BattleLoop.Instance.Gameplay;
        }

        // Puts the fighters symmetrically about the origin: a distance of 17 gives -17/2 and 17/2
        // on the z axis. Without a distance they stay where the game placed them.
        void PlaceFighters(MainGameplayManager gameplay)
        {
            if (distance is not { } apart)
                return;
            gameplay.MyController.AnimationController.Transform.LocalPosition = new(FP.Zero, FP.Zero, FP.Ratio(-apart, 2));
            gameplay.EnemyController.AnimationController.Transform.LocalPosition = new(FP.Zero, FP.Zero, FP.Ratio(apart, 2));
            // Makes sure that the battle itself measures the intended distance, or the case would
            // test something else.
            Assert.Equal(FP.Ratio(apart, 1), gameplay.BattleRange.GetPlayersDistance());
        }
    }

    [Fact]
    public void A_slow_machine_restarts_at_low_quality_into_the_lesson()
    {
        using var game = new TestGame();
        Begin(game, game.Server.AddPlayer(Life.Fresh));
        var pupil = new Pupil();
        Follow(game, pupil, () => Pupil.Guide != null);
        // Set once the first guide shows, so that there is a lower level left to fall to while
        // frames of a tenth of a second go on.
        game.World.Quality = QualityLevel.Medium;

        // The later note is a second way out: if no restart comes, the assertion below fails at
        // once instead of the wait running into its timeout.
        Follow(game, pupil, () => GameRestart.IsRestarting || Pupil.Guide?.Note.Title == "tutorial/first-battle/defense-intro-title");
        Assert.Equal((true, QualityLevel.Low), (GameRestart.IsRestarting, game.World.Quality));
        Follow(game, pupil, () => Pupil.Guide?.Note.Title == "tutorial/first-battle/introduction-title");
    }

    /// <summary>With kills, the game starts anew in an empty folder as soon as a checkpoint shows something for the first time.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Every_set_can_be_finished(bool isKilled)
    {
        // The server outlives the games: each restart replaces the game but keeps the account,
        // which is how progress carries over. The game is therefore no using variable; the finally
        // block disposes whichever one is current.
        using var host = new Sandbox();
        using var server = Sandbox.StartServer(host.Folder);
        var player = server.AddPlayer(Life.Fresh);
        var game = Begin(new(server), player);
        // None counts as killed from the start, so no kill falls due while no checkpoint is
        // active.
        HashSet<TutorialCheckpoint> killed = [TutorialCheckpoint.None];
        try
        {
            PlayUntil(TutorialSetType.WeaponChange);
            var (data, config) = (Stored(), GameData.Current.GameConfig);
            Assert.Equal(WeaponType.SwordAndShield, CurrentPlayer.PresetManager.ActivePreset.WeaponType);
            Assert.Contains(data.CardPresets[1], card => card.GameDataID == "LS-AT-021");
            Assert.DoesNotContain(data.CardPresets[1], card => card.GameDataID == config.CardEquipTutorialId);
            Assert.Equal(2, data.Equipments.Single(piece => piece.GameDataID == config.EnhanceTutorialArmorID).Level);
            // The killed pupil wins at once only in the Combat set and loses elsewhere where he
            // can, so his run is expected to leave the chapter, and the quest that counts it,
            // open.
            Assert.Equal(!isKilled, data.CompletedChapters.Count == 1);
            // This quest is given after the lesson's chapter, which counts for it.
            Assert.Equal(!isKilled, data.Quests.Single(quest => quest.GameDataID == "T-002").IsCompleted(GameData.Current));
            Assert.NotEmpty(data.LootBoxes);
            // Shows that the kills really reached this checkpoint. Without kills the set holds
            // nothing but None.
            Assert.Equal(isKilled, killed.Contains(TutorialCheckpoint.OverchargeButton));
            Assert.False(data.User.IsTutorialLootboxAvailable);
            Assert.Contains(TutorialSetType.PvpBattleTutorial.Value, server.Run(documents => Find(documents).FoughtLessons));

            // Level and rating are raised on the server between two games, so that the new game
            // signs in with what the following sets need.
            Restart(account => (account.Data.User.Level, account.Data.User.PVPRating) = (4, 400));
            PlayUntil(TutorialSetType.JoinClan);
            Assert.Single(Stored().Equipments, piece => piece.GameDataID == "EQ-tollroad-ss");
            Restart(new ClanBelongings { Server = server }.Give);
            PlayUntil(TutorialSetType.ClanTournament);
            Assert.True(Stored().IsTutorialFinished(GameData.Current));
            Assert.Single(File.ReadLines(Path.Combine(game.Folder, "analytics.jsonl")), line => line.Contains("tutorialEnded"));
        }
        finally
        {
            game.Dispose();
        }

        Account Find(Documents documents) => documents.Find<Account>(player.PlayerID)!;
        PlayerData Stored() => server.Run(documents => Find(documents).Data);

        // The order matters: the old game is closed before the account changes, and the new one
        // begins after it, so it starts from the changed data.
        void Restart(Action<Account> change)
        {
            game.Dispose();
            server.Change(player.PlayerID, change);
            game = Begin(new(server), player);
            // The first start shows the episode's film on the way to the map; the later ones do not.
            Preferences.SetString("VideoPlayed_" + CutsceneIDs.HorksbaneRank.Value, "");
        }

        void PlayUntil(TutorialSetType finished)
        {
            // Each turn ends at home or at a kill. A kill records its checkpoint before the
            // restart, so the same checkpoint cannot be killed twice and the loop comes to an end.
            while (true)
            {
                // Each game has its own clock, so it needs its own pupil. One who is killed also loses wherever he can, and has no mouse.
                var pupil = new Pupil { UsesKeys = isKilled };
                Follow(game, pupil, () =>
                {
                    // Set anew before each check, because the active set changes while the pupil
                    // plays.
                    pupil.WinsAtOnce = !isKilled || Pupil.Tutorial?.ActiveSet?.Set == TutorialSetType.Combat;
                    return IsHome(finished) || IsKillDue();
                });
                if (!IsKillDue())
                    return;
                killed.Add(Checkpoint);
                // Nothing is changed in the account: the new game has to go on from what the
                // server has saved.
                Restart(_ => { });
            }
        }

        // Waits for a guide or one of these dialogs, so that the kill strikes while the step is on
        // the screen and not on the way to it.
        bool IsKillDue() => isKilled && !killed.Contains(Checkpoint)
            && (Pupil.Guide != null || Top is StorytellingDialog or CharacterSelectionDialog or IntroductionDialog);
    }

    [Fact]
    public void A_lesson_that_goes_on_while_the_player_is_elsewhere_lets_him_out()
    {
        // Taking back a single checkpoint leaves the PvP lesson unfinished for a player who is
        // otherwise past the tutorial.
        using var game = new TestGame().Play(Life.PastTutorial, account => account.Data.TutorialCheckpoints
            .Find(TutorialSetType.PvpBattleTutorial.Value)!.FinishedCheckpoints.Remove(TutorialCheckpoint.CompletePVP.Value));
        TutorialSkipper.Instance.Enabled = false;
        TutorialManager.Instance.Enabled = true;
        // The inbox is open when the lesson takes hold, which puts the player elsewhere than the
        // lesson expects him.
        DialogManager.Show<InboxDialog>();
        game.Until(() => Top is InboxDialog { AcceptsClicks: true } && TutorialManager.Instance.IsPVPBattleTutorial(), 20);
        GoBackUntil(() => BattleController.Instance.IsRunning, "the lesson's fight");

        game.Press("RankPanelButton");
        game.Until(() => Top is PVPRankInfoDialog { AcceptsClicks: true }, 20);
        GoBackUntil(() => Top is BattleDialog, "the round");

        // Presses the back key before each frame and does nothing else, so reaching the goal
        // proves that this key alone leads there.
        void GoBackUntil(Func<bool> holds, string what) => game.Run(holds, 60, what, () =>
        {
            game.World.Input.Tap(Key.Escape);
            game.World.RunFrame(.1f);
        });
    }

    [Fact]
    public void Checkpoints_are_saved_in_order_and_give_once()
    {
        using var server = new TestServer();
        var (player, config) = (server.Register(), server.GameData.GameConfig);
        foreach (var set in new[] { TutorialSetType.Quest1, TutorialSetType.EnhanceEquipment, TutorialSetType.PVPRankUp })
            player.Ask(new CreateTutorialSetRequest(set.Value));

        // Refused at this point, before the steps of Quest1 have been saved.
        player.Refused(Save(TutorialCheckpoint.EnhanceEquipment));
        player.Edit(account => account.AddLootBox(config.TutorialQuestLootBoxID, server.GameData));
        foreach (var step in server.GameData.TutorialCheckpoints.Where(step => step.Set == TutorialSetType.Quest1))
            player.Ask(Save(step.Checkpoint!));
        // The steps of Quest1 have used up the loot box and left the armour at level 1, ready to
        // be enhanced.
        Assert.Empty(player.Data.LootBoxes);
        Assert.Single(player.Data.Equipments, piece => piece.GameDataID == config.EnhanceTutorialArmorID && piece.Level == 1);
        Assert.Equal(2, CountGifts(TutorialCheckpoint.EquipmentEnhanceAddItems));
        // Saving a checkpoint again is accepted, but gives nothing: two gifts the first time, none
        // the second.
        Assert.Equal(0, CountGifts(TutorialCheckpoint.EquipmentEnhanceAddItems));

        player.Refused(Save(TutorialCheckpoint.RankUpDialog));
        // The sign-in happens while the rating is 400. The drop to 0 afterwards must not close the
        // checkpoint again, so the save still brings its one gift.
        player.Edit(account => (account.Data.User.Level, account.Data.User.PVPRating) = (4, 400)).SignIn();
        player.Edit(account => account.Data.User.PVPRating = 0);
        Assert.Equal(1, CountGifts(TutorialCheckpoint.RankUpDialog));

        // Counting is not free of effects: each call saves the checkpoint, so the order of the
        // calls is part of the test.
        int CountGifts(TutorialCheckpoint checkpoint) => player.Ask(Save(checkpoint)).RewardObjects.Count;

        // Looks up the set that the checkpoint belongs to, so a refusal here does not come from a
        // mismatched pair.
        SaveTutorialCheckpointRequest Save(TutorialCheckpoint checkpoint) =>
            new(server.GameData.GetTutorialCheckpointDataByCheckPoint(checkpoint)!.Set!.Value, checkpoint.Value);
    }
}
