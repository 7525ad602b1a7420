using Quenvar.Engine;
using Quenvar.GameState;
using Quenvar.Lirra.Battles;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Startup;

namespace Quenvar.Tests;

public sealed class WholeMatchTests
{
    [Fact]
    public void A_match_leads_from_the_menu_through_the_fight_and_back_and_is_remembered()
    {
        using var game = new TestGame();
        game.World.Quality = QualityLevel.Low;
        var states = new List<int>();
        GameScenes.Play(game.World);
        Press("agreeButton");
        Press("startGameButton");
        Until(() => GameStateManager.Instance.CurrentStateID == GameStates.MainMenu);
        GameStateManager.Instance.StateChanged += (_, state, _) => states.Add(state.StateID);
        Press("BattleButton");
        Until(() => BattleController.Instance.CurrentStateType == StateType.BattleRound);
        var fought = FollowRounds();
        Until(() => BattleController.Instance.CurrentStateType == StateType.BattleResult);
        Press("resultNextButton");
        Until(() => GameStateManager.Instance.CurrentStateID == GameStates.MainMenu);
        Assert.Equal([3, 4, 5, 6, 5, 6, 7, 2], states);

        states.Clear();
        Press("MatchHistoryButton");
        Press("watchButton");
        Until(() => BattleController.Instance.CurrentStateType == StateType.BattleReplay && BattleLoop.Instance.Gameplay.TimerStateMachine != null);
        var watched = FollowRounds();
        game.World.Clock.Scale = 3;
        Press("resultNextButton");
        Assert.Equal(fought, watched);
        Press("backButton");
        Press("watchButton");
        Assert.Equal([9, 4, 5, 2], states);

        // What each round came to, and the state in which it ended.
        static List<(BattleWinState, int, int, ulong)> FollowRounds()
        {
            var (gameplay, rounds) = (BattleLoop.Instance.Gameplay, new List<(BattleWinState, int, int, ulong)>());
            gameplay.RoundEnded += (mine, enemy) => rounds.Add((mine.WinState, mine.RemainingHP, enemy.RemainingHP, gameplay.StateHash));
            return rounds;
        }

        void Press(string button)
        {
            Button? found = null;
            Until(() => (found = game.World.FindButton(button)) != null);
            found!.Click();
        }
        void Until(Func<bool> holds)
        {
            var watch = System.Diagnostics.Stopwatch.StartNew();
            while (!holds())
            {
                Assert.True(watch.Elapsed.TotalSeconds < 90, "This took too long: " + GameStateManager.Instance.CurrentState + " " + BattleController.Instance.CurrentStateType + " " + Quenvar.Framework.DialogManager.Instance.GetTopDialog()?.Name);
                game.World.RunFrame(1 / 30f);
            }
        }
    }
}
