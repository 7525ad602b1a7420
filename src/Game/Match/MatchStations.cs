using System.Collections;
using Quenvar.Engine;
using Quenvar.Framework;
using Quenvar.Lirra.Battles;

namespace Quenvar.Lirra.Match;

sealed class MatchmakingStation() : TourStation(200, "matchmaking")
{
    public override IEnumerator Walk()
    {
        yield return Press("BattleButton");
        yield return new WaitDialogOpened(typeof(MatchmakingDialog));
    }
}

sealed class VersusStation() : TourStation(210, "versus")
{
    public override IEnumerator Walk()
    {
        yield return new WaitDialogOpened(typeof(IntroductionDialog));
        yield return Wait.Seconds(.8);
    }
}

/// <summary>In the middle of the first round. The computer plays for the guide.</summary>
sealed class FightStation() : TourStation(220, "fight")
{
    public override IEnumerator Walk()
    {
        yield return Wait.Until(() => BattleLoop.Instance is { IsPlaying: true, Gameplay.IsRoundActive: true });
        var fighter = BattleLoop.Instance.Gameplay.MyController;
        fighter.EnableAI(true, AIDifficulty.Hard.Value, seed: 1);
        yield return Wait.Until(() => fighter.RoundStatistic.UsedCards.Count >= 4);
    }
}

sealed class ResultStation() : TourStation(230, "result")
{
    const float Haste = 6;

    public override IEnumerator Walk()
    {
        Clock.Scale = Haste;
        yield return new WaitDialogOpened(typeof(BattleResultDialog));
        Clock.Scale = 1;
        yield return Wait.Seconds(2);
    }
}

sealed class HomeAgainStation() : TourStation(240, "home-again")
{
    public override IEnumerator Walk()
    {
        yield return Press("resultNextButton");
        yield return Find("BattleButton");
    }
}
