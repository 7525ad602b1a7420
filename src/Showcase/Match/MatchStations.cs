/*
 * Takes the tour through a ranked fight and then a fight of the story, as stations numbered 200 to
 * 260. A station's Walk is a coroutine that brings the game to the named screen and starts from
 * where the station before it ended, so their numbers must keep this order. They share the running
 * battle and the clock, which the two result stations speed up and set back.
 */
using Quenvar.Lirra.Campaign;

namespace Quenvar.Lirra.Showcase;

sealed class MatchmakingStation() : TourStation(200, "matchmaking")
{
    public override IEnumerator Walk()
    {
        yield return Press("BattleButton");
        yield return new WaitDialogOpened(typeof(MatchmakingDialog));
    }
}

/// <summary>
/// Presses nothing: the match found by the station before it opens the introduction.
/// </summary>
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
        // Fetched after the wait, because until then there may be no battle loop to ask.
        var fighter = BattleLoop.Instance.Gameplay.MyController;
        fighter.EnableAI(true, AIDifficulty.Hard.Value, seed: 1);
        yield return Wait.Until(() => fighter.RoundStatistic.UsedCards.Count >= 4);
    }
}

sealed class ResultStation() : TourStation(230, "result")
{
    /// <summary>
    /// Public because the story's reward station uses the same speed.
    /// </summary>
    public const float Haste = 6;

    public override IEnumerator Walk()
    {
        Clock.Scale = Haste;
        yield return new WaitDialogOpened(typeof(BattleResultDialog));
        // Set back before the pause; otherwise the result and the later stations would go on at
        // six times the speed.
        Clock.Scale = 1;
        yield return Wait.Seconds(2);
    }
}

sealed class HomeAgainStation() : TourStation(240, "home-again")
{
    public override IEnumerator Walk()
    {
        yield return Press("resultNextButton");
        // The battle button belongs to the main menu, so finding it shows that the player is home.
        yield return Find("BattleButton");
    }
}

/// <summary>The next fight of the story, in which the guide lets the computer play as any player can.</summary>
sealed class ChapterStation() : TourStation(250, "chapter")
{
    public override IEnumerator Walk()
    {
        // Needs a current chapter node; with none, reading its id throws.
        var chapter = CurrentPlayer.CampaignManager.GetCurrentChapterNode()!.ChapterID;
        // The battle flow starts in the reply to the request, so the next step has to wait for the
        // round.
        CampaignManager.StartCampaignMatchBattleRequest(chapter, _ => BattleController.Instance.StartCampaignBattleFlow(chapter));
        yield return Wait.Until(() => BattleLoop.Instance is { IsPlaying: true, Gameplay.IsRoundActive: true });
        // Goes through the button on the screen, where the ranked fight switches the computer on
        // in code.
        yield return Press("autoPlayButton");
        yield return Wait.Until(() => BattleLoop.Instance.Gameplay.MyController.RoundStatistic.UsedCards.Count >= 2);
    }
}

/// <summary>What it brought; who lost it is at home at once.</summary>
sealed class ChapterRewardStation() : TourStation(260, "chapter-rewards")
{
    public override IEnumerator Walk()
    {
        Clock.Scale = ResultStation.Haste;
        yield return new WaitDialogOpened(typeof(BattleResultDialog));
        Clock.Scale = 1;
        yield return Press("resultNextButton");
        // A win leaves the play-again button and a loss the main menu, so either one ends the
        // station.
        yield return Wait.Until(() => World.FindButton("playAgainButton") != null || World.FindButton("BattleButton") != null);
    }
}
