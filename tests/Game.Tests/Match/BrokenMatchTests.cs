using Quenvar.GameState;
using Quenvar.Lirra.Battles;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Startup;
using Quenvar.Localization;

namespace Quenvar.Tests;

public sealed class BrokenMatchTests
{
    /// <summary>Whatever breaks, the player is back in the menu with one message, and can fight again.</summary>
    [Fact]
    public void A_battle_that_fails_in_any_state_ends_at_home()
    {
        using var game = new TestGame().Play();
        game.Press("agreeButton").Press("startGameButton").WaitFor("BattleButton");
        var controller = BattleController.Instance;
        StateType failing = default;
        controller.StateStarted += state =>
        {
            if (state == failing)
                throw new InvalidOperationException("This is a test");
        };
        foreach (var state in new[] { StateType.Matchmaking, StateType.Singleplayer, StateType.Introduction, StateType.BattleRound, StateType.BattleRoundResult, StateType.BattleResult })
        {
            failing = state;
            game.Press("BattleButton");
            game.Hurry(() => game.World.FindButton("YesButton") != null);
            Assert.Equal("battle/matchmaking/error-title".Get(), game.Read("titleText"));
            game.Press("YesButton").WaitFor("BattleButton");
            Assert.Equal((StateType.None, GameStates.MainMenu), (controller.CurrentStateType, GameStateManager.Instance.CurrentStateID));
        }

        failing = default;
        game.Press("BattleButton");
        game.Hurry(() => controller.CurrentStateType == StateType.BattleRound);
        game.Server.Dispose();
        game.WaitFor("YesButton");
        Assert.Equal("common/disconnect-title".Get(), game.Read("titleText"));
        Assert.True(BattleLoop.Instance.Gameplay.IsPaused);
        game.Press("YesButton");
        game.Until(() => game.World.ActiveScene.Name == GameScenes.Loader);
    }
}
