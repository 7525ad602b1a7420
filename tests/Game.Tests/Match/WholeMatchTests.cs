using Quenvar.Engine;
using Quenvar.GameState;
using Quenvar.Lirra.Battles;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Startup;

namespace Quenvar.Tests;

public sealed class WholeMatchTests
{
    [Fact]
    public void A_match_leads_from_the_menu_through_the_fight_and_back()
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
        Until(() => BattleController.Instance.CurrentStateType == StateType.BattleResult);
        Press("resultNextButton");
        Until(() => GameStateManager.Instance.CurrentStateID == GameStates.MainMenu);
        Assert.Equal([3, 4, 5, 6, 5, 6, 7, 2], states);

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
