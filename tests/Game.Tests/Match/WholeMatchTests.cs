using Quenvar.GameState;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Match;

namespace Quenvar.Tests;

public sealed class WholeMatchTests
{
    [Fact]
    public void A_match_leads_from_the_menu_through_the_fight_and_back_and_is_remembered()
    {
        using var game = new TestGame().Play();
        var states = new List<int>();
        game.Press("agreeButton").Press("startGameButton").Until(() => GameStateManager.Instance.CurrentStateID == GameStates.MainMenu);
        GameStateManager.Instance.StateChanged += (_, state, _) => states.Add(state.StateID);
        game.Press("BattleButton");
        game.Hasten(() => BattleController.Instance.CurrentStateType == StateType.BattleRound);
        var fought = FollowRounds();
        game.Hasten(() => BattleController.Instance.CurrentStateType == StateType.BattleResult);
        game.Press("resultNextButton");
        game.Hasten(() => GameStateManager.Instance.CurrentStateID == GameStates.MainMenu);
        Assert.Equal([3, 13, 4, 5, 6, 5, 6, 7, 2], states);

        states.Clear();
        game.Press("MatchHistoryButton");
        // The profile opens above the decks, and back leads to them.
        game.Press("deckButton").Press("infoButton").Press("BackButton").Press("closeButton");
        game.Press("watchButton");
        game.Hasten(() => BattleController.Instance.CurrentStateType == StateType.BattleReplay &&
            BattleLoop.Instance.Gameplay.TimerStateMachine != null);
        var watched = FollowRounds();
        for (var speed = 2; speed <= 3; speed++)
            game.Hasten(game.Clicks("speedLoopButton"));
        // A minimised window keeps the speed of the replay.
        game.World.SetPaused(true);
        game.World.SetPaused(false);
        Assert.Equal(3, game.World.Clock.Scale);
        game.Hasten(game.Clicks("resultNextButton"));
        Assert.Equal(fought, watched);
        game.Press("backButton");
        game.Press("watchButton");
        Assert.Equal([9, 4, 5, 2], states);

        var events = game.ReadEvents();
        Assert.Equal(["battleStart", "roundEnd", "roundEnd", "battleLog", "watchReplay"], events.Select(line => line.Name)
            .Where(name => name is "battleStart" or "roundEnd" or "battleLog" or "watchReplay"));

        // The result and the state hash of each round.
        static List<(BattleWinState, int, int, ulong)> FollowRounds()
        {
            var (gameplay, rounds) = (BattleLoop.Instance.Gameplay, new List<(BattleWinState, int, int, ulong)>());
            gameplay.RoundEnded += (mine, enemy) => rounds.Add((mine.WinState, mine.RemainingHP, enemy.RemainingHP, gameplay.StateHash));
            return rounds;
        }
    }
}
