/*
 * Interrupts battles and the ways into them, and checks that the player gets one message which
 * leads him to a known place. The faults are an exception in a state's handler, a server that is
 * disposed of, and an error dialog opened while something else is under way. After such a fault,
 * several tests let game time run on, so that a late step of the interrupted flow would show
 * itself. The last test is about an introduction that is skipped.
 */
using Quenvar.GameState;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Campaign;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

public sealed class BrokenMatchTests
{
    /// <summary>Whatever breaks, the player is back in the menu with one message, and can fight again.</summary>
    [Fact]
    public void A_battle_that_fails_in_any_state_ends_at_home()
    {
        // Faults that the test provokes itself are announced before the game starts.
        Faults.Expect("File download failed");
        Faults.Expect("This is a test");
        using var game = new TestGame().Play();
        game.Press("agreeButton").Press("startGameButton").WaitFor("BattleButton");
        var controller = BattleController.Instance;
        StateType failing = default;
        // The handler throws from within the controller's own event. It reads the captured
        // variable at each call, so the loop below moves the failure from state to state with a
        // single subscription.
        controller.StateStarted += state =>
        {
            if (state == failing)
                throw new InvalidOperationException("This is a test");
        };
        StateType[] states =
        [
            StateType.Matchmaking, StateType.Singleplayer, StateType.Introduction,
            StateType.BattleRound, StateType.BattleRoundResult, StateType.BattleResult,
        ];
        foreach (var state in states)
        {
            failing = state;
            game.Press("BattleButton");
            // States before the failing one pass as usual, and the button appears with the error
            // message.
            game.Hurry(() => game.World.FindButton("YesButton") != null);
            Assert.Equal("battle/matchmaking/error-title".Get(), game.Read("titleText"));
            game.Press("YesButton").WaitFor("BattleButton");
            // The controller must be idle too, not only the menu visible, because the next turn
            // starts a battle from here.
            Assert.Equal((StateType.None, GameStates.MainMenu), (controller.CurrentStateType, GameStateManager.Instance.CurrentStateID));
        }

        // Disarms the handler, so that this battle reaches its round undisturbed.
        failing = default;
        game.Press("BattleButton");
        game.Hurry(() => controller.CurrentStateType == StateType.BattleRound);
        // The loss comes in the middle of a round. Unlike the failures above, its message leads to
        // the loader and not to the menu.
        game.Server.Dispose();
        game.WaitFor("YesButton");
        Assert.Equal("common/disconnect-title".Get(), game.Read("titleText"));
        Assert.True(BattleLoop.Instance.Gameplay.IsPaused);
        game.Press("YesButton");
        game.Until(() => game.World.ActiveScene.Name == GameScenes.Loader);
    }

    [Fact]
    public void No_round_begins_behind_the_message_that_the_server_is_lost()
    {
        Faults.Expect("File download failed");
        using var game = new TestGame().Play();
        game.Press("agreeButton").Press("startGameButton").Press("BattleButton");
        game.Hurry(() => DialogManager.Instance.GetDialogByType<IntroductionDialog>() != null);
        game.Server.Dispose();
        // Hardly any time passes for the introduction, however late the machine tells of the loss.
        game.Run(() => game.World.FindButton("YesButton") != null, 120, "the message", () =>
        {
            game.World.RunFrame(.001f);
            // Each turn costs at least 10 ms of real time but only 1 ms of game time. A second of
            // waiting for the loss thus takes at most a tenth of a second from the introduction.
            Thread.Sleep(10);
        });
        // The state is noted when the message appears. Ten more seconds of game time give the
        // introduction every chance to move on, and it must not.
        var (state, later) = (BattleController.Instance.CurrentStateType, game.World.Clock.Time + 10);
        game.Hurry(() => game.World.Clock.Time > later);
        Assert.Equal((state, "common/disconnect-title".Get()), (BattleController.Instance.CurrentStateType, game.Read("titleText")));
        Assert.False(BattleLoop.Instance.Gameplay.IsRoundActive);
    }

    [Fact]
    public void A_reply_that_is_too_late_opens_no_story_over_the_message()
    {
        using var game = new TestGame().Play(Life.Rich, account => account.CompleteChapters(7));
        game.Press("StoryModeButton").Opened<CutscenesPlayerDialog>().OnBackButton();
        var map = game.Opened<ChapterSelectDialog>();
        game.Until(() => map.FinishRefresh);
        // Stops while the request is still open, so that the message below comes between question
        // and reply.
        game.Press("chapter 1-08").Press("PlayButton").Hurry(() => game.Backend.IsAsking);
        ConnectionWatch.Instance.ShowErrorDialog("common/no-internet-title", "");
        // The reply has ten seconds of game time to arrive. If it opened anything, another title
        // would be read.
        var later = game.World.Clock.Time + 10;
        game.Hurry(() => game.World.Clock.Time > later);
        Assert.Equal("common/no-internet-title".Get(), game.Read("titleText"));
        game.Press("YesButton").WaitFor("BattleButton");
    }

    [Fact]
    public void The_end_of_the_first_film_starts_no_battle_over_the_message()
    {
        using var game = new TestGame().Play(isTaught: true);
        game.Press("agreeButton").Press("startGameButton").Opened<CutscenesPlayerDialog>();
        ConnectionWatch.Instance.ShowErrorDialog("common/disconnect-title", "");
        // The film runs on to its end under the message. The five seconds count from there,
        // because that end is what could start a battle.
        game.Hurry(() => DialogManager.Instance.GetDialogByType<CutscenesPlayerDialog>() == null);
        var later = game.World.Clock.Time + 5;
        game.Hurry(() => game.World.Clock.Time > later);
        Assert.Equal("common/disconnect-title".Get(), game.Read("titleText"));
        game.Press("YesButton").Opened<CutscenesPlayerDialog>();
    }

    [Fact]
    public void An_opponent_whose_emote_was_skipped_comes_armed_to_the_next_battle()
    {
        using var game = new TestGame().Play();
        game.Press("agreeButton").Press("startGameButton").Press("BattleButton");
        // The missing weapon shows that the emote is playing, and skipping now cuts it off before
        // the weapon is back.
        game.Hurry(() => !BattleLoop.Instance.Enemy.Avatar.ShowsWeapon);
        game.Press("skipButton").Press("resultFightButton");
        game.Hurry(() => BattleController.Instance.CurrentStateType == StateType.BattleRound);
        // A weapon still hidden by the emote that was cut off would show here.
        Assert.True(BattleLoop.Instance.Enemy.Avatar.ShowsWeapon);
    }
}
