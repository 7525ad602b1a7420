/*
 * Plays whole battles of several kinds in one game and checks what sets each kind apart: the
 * opponent, the cards, the configuration and the place where the player lands afterwards. A test
 * starts its fight by a button, by a match made on the server or through the controller, and waits
 * until a round is active before it reads the running gameplay. The client's state comes from
 * singletons, while server documents are read and changed through calls on game.Server.
 */
using Quenvar.GameState;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Clans;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;
using Quenvar.Lirra.Tournaments;
using Quenvar.Lirra.Tutorial;

namespace Quenvar.Tests;

public sealed class BattleKindTests
{
    static BattleController Controller => BattleController.Instance;
    /// <summary>
    /// The pattern also covers a loop that is still null and then gives false, so this can be
    /// polled from the moment a battle is asked for.
    /// </summary>
    static bool IsRoundActive => BattleLoop.Instance is { IsPlaying: true, Gameplay.IsRoundActive: true };

    /// <summary>
    /// Needs a running fight. It ends when the main menu's button is there, so callers can check
    /// the state at home right after it.
    /// </summary>
    static void WinAndGoHome(TestGame game) =>
        game.Hurry(() => game.World.FindButton("resultNextButton") != null, isWinning: true)
            .Press("resultNextButton").WaitFor("BattleButton");

    [Fact]
    public void The_computer_plays_a_resident_in_sparring_and_in_a_tournament()
    {
        using var game = new TestGame().Play(Life.PastTutorial);
        // Taken before any match exists, as the expected name and cards for the fight below.
        var resident = game.Server.Run(_ => MatchMaker.Describe(Find(game.Server.Features.Get<Residents>().All[0].ID)));
        var (me, residentID) = (CurrentPlayer.Profile.PlayerId, resident.User.PlayerId);
        // No button is pressed for this fight: the subscription hands the server's matchmaking
        // data to the controller. It is in place before the match is started, so that the data
        // cannot come without a listener.
        using var invitation = game.Backend.Listen<MatchmakingData>(MatchmakingData.ActionName, Controller.StartFriendlyMatchFlow);

        // The resident is the challenger.
        game.Server.Run(() => game.Server.Features.Get<MatchMaker>().Start(Find(residentID), Find(me), new(MatchKind.Friendly)));
        game.Hasten(() => IsRoundActive);
        var enemy = BattleLoop.Instance.Gameplay.EnemyController;
        Assert.Contains(game.World.FindAll<Label>(), label => label.Text == resident.User.Name);
        // Sequences are compared, so the cards must agree in ID, level and order.
        Assert.Equal(resident.Cards.Select(card => (card.GameDataID, card.Level)),
            enemy.PlayerBattleData.Cards.Select(card => (card.GameDataID, card.Level)));
        // Nothing in the test gives the opponent input, so a used card shows that the computer
        // plays him.
        game.Hasten(() => enemy.RoundStatistic.UsedCards.Count > 0);
        GoHome();

        var features = game.Server.Features;
        game.Server.Change(me, account => features.Get<Memberships>().Admit(account, features.Get<ClanRegistry>().Get("C-11")));
        ClanSystem.Instance.JoinClan();
        game.Until(() => ClanSystem.Instance.PlayerClan != null);
        var cup = GameData.Current.TournamentDataLiveOps[0];
        Controller.StartTournamentBattleFlow();
        // CanAbort marks the moment to go on. The test then pairs the two itself and does not
        // leave the choice of an opponent to the search.
        game.Until(() => Controller.CanAbort);
        game.Server.Run(() =>
            features.Get<MatchMaker>().Start(Find(me), Find(residentID), new(MatchKind.Tournament, cup.TournamentID)));
        game.Hasten(() => IsRoundActive);
        Assert.False(Controller.Relay.IsConnected);
        Assert.NotEqual(1, (float)BattleLoop.Instance.Gameplay.TourSpecialMode.StaminaRegenRateMultiplier);
        var shown = "";
        // The text is kept as the battle ends, because the comparison with the server's score
        // comes only after the result dialog has been left.
        BattleLoop.Instance.Gameplay.BattleEnded += () => shown = game.Read("tournamentScoreText");
        game.Hurry(() => game.World.FindButton("resultNextButton") != null, isWinning: true).Opened<BattleResultDialog>();
        // Enter leads on, Escape does not.
        game.World.Input.Tap(Key.Escape);
        game.Until(() => game.World.Find<WarningTextNotification>() != null);
        // Read after Escape, this value shows that the result is still on the screen.
        Assert.Equal("2", game.Read("roundsWonValue"));
        game.World.Input.Tap(Key.Enter);
        game.World.RunFrame(.02f);
        Assert.Equal(ClanSystem.Instance.PlayerClan!.Data.Name, game.Read("clanName"));
        game.Press("resultNextButton").Opened<TournamentDialog>();
        var points = game.Server.Run(documents => documents.Find<EventScores>(cup.TournamentID)!.OfPlayer(me).Score);
        // Without this check, a score of zero on both sides would satisfy the comparison below.
        Assert.True(points > 0);
        Assert.Equal(points.ToText(), shown);

        Account Find(string id) => game.Server.Documents.Find<Account>(id)!;

        void GoHome()
        {
            WinAndGoHome(game);
            // Both accounts have to be free again, as the same two meet in the tournament below.
            Assert.Equal((null, null), game.Server.Run(_ => (Find(me).Match, Find(residentID).Match)));
        }
    }

    [Fact]
    public void The_opponent_is_heard_from_the_right_and_the_own_fighter_from_no_side()
    {
        using var game = new TestGame().Play(Life.PastTutorial);
        game.Press("BattleButton");
        game.Hasten(() => IsRoundActive);
        var loop = BattleLoop.Instance;
        // Both play the same sound, so a difference can only come from whose fighter it is.
        foreach (var fighter in new[] { loop.Mine, loop.Enemy })
            fighter.Sounds.PlayAnimationSound(SoundIDs.Parry);
        Assert.Equal((false, true), (IsPositioned(loop.Mine), IsPositioned(loop.Enemy)));
        // In the listener's own coordinates, a positive X lies to the right.
        Assert.True(game.World.FindAll<AudioListener>().Single().Placement.ToLocal(loop.Enemy.Placement.Position).X > 0);

        // A spatial blend of 1 makes a source fully positional. Only playing sources on the
        // fighter's own object count.
        static bool IsPositioned(Component place) =>
            place.World.FindAll<AudioSource>().Any(audio => audio.Object == place.Object && audio is { IsPlaying: true, SpatialBlend: 1 });
    }

    [Fact]
    public void A_running_fight_keeps_the_configuration_with_which_it_began()
    {
        using var game = new TestGame().Play(Life.PastTutorial);
        game.Press("BattleButton");
        game.Hasten(() => IsRoundActive);
        // Both are taken before the update: the fight that must not change, and the value it began
        // with.
        var (gameplay, stamina) = (BattleLoop.Instance.Gameplay, GameData.Current.GameConfigLive.StaminaStartFP);
        var me = CurrentPlayer.Profile.PlayerId;
        var update = new UpdatedData<GameConfigLive> { Data = new() { StaminaStartFP = stamina + 2 } };
        game.Server.Run(() => game.Server.Push(me, LiveOpsEvent.GameConfig, update));
        // Without this wait the test could pass merely because the update had not arrived yet.
        game.Until(() => GameData.Current.GameConfigLive.StaminaStartFP != stamina);

        // The check needs a round that begins after the update, since that is where a new starting
        // value would show.
        game.Hurry(() => gameplay.Score.RoundCount == 1).Hasten(() => IsRoundActive);
        // The pushed value is higher by 2 and the tolerance is .5, so the old configuration passes
        // and the new one cannot.
        Assert.Equal((float)stamina, (float)gameplay.MyController.BattleController.CurrentStamina, tolerance: .5f);
    }

    /// <summary>The server knows no match of this lesson: an end request would be refused, and the game would restart.</summary>
    [Fact]
    public void The_combat_lesson_deals_its_own_cards_and_is_not_reported()
    {
        using var game = new TestGame().Play(Life.PastTutorial);
        Controller.StartFlow(new CombatLessonBattle(teacher: null));
        game.Hasten(() => IsRoundActive);
        var gameplay = BattleLoop.Instance.Gameplay;
        Assert.Equal(GameData.Current.GetTutorialCards(), gameplay.MyController.PlayerBattleData.Cards.Select(card => card.GameDataID));
        Assert.False(gameplay.TimerStateMachine!.Enabled);
        WinAndGoHome(game);
        Assert.Equal(GameStates.MainMenu, GameStateManager.Instance.CurrentStateID);
    }
}
