/*
 * Scripts a whole match, from the battle button through matchmaking and the fight back to the main
 * menu. BattleJourney supplies the steps that wait on the running fight, and MatchJourney puts
 * them in order. RoundBegun has to come before CardsPlayed, which reads the battle loop without a
 * null check.
 */
using Quenvar.Lirra.Ranks;

namespace Quenvar.Lirra.Showcase;

/// <summary>A journey with a fight in it.</summary>
abstract class BattleJourney(string name, Life life = Life.Rich) : Journey(name, life)
{
    const float Haste = 6;

    protected static Step RoundBegun() =>
        new("the first round", () => BattleLoop.Instance is { IsPlaying: true, Gameplay.IsRoundActive: true });

    /// <summary>
    /// Compares with "at least", since several cards may be played between two checks.
    /// </summary>
    protected static Step CardsPlayed(int count) =>
        new($"{count} played cards", () => BattleLoop.Instance.Gameplay.MyController.RoundStatistic.UsedCards.Count >= count);

    /// <summary>Runs the rest of the fight fast, up to its result.</summary>
    protected static Step Result() => new("the result of the fight", () =>
    {
        // The check also drives the clock: while it fails the fight runs at six times the speed,
        // and the check that finds the dialog open sets normal speed again.
        var isOver = DialogManager.Instance.GetDialogByType<BattleResultDialog>() is { IsOpened: true };
        World.Clock.Scale = isOver ? 1 : Haste;
        return isOver;
    });
}

/// <summary>A match from the battle button. The computer plays both sides.</summary>
sealed class MatchJourney() : BattleJourney("match", Life.PastTutorial)
{
    protected override IEnumerable<Step> Walk()
    {
        yield return Press("BattleButton");
        yield return Opened<MatchmakingDialog>();
        yield return Station("matchmaking");
        // Nothing is pressed here, as matchmaking leads to the introduction by itself.
        yield return Until(() => DialogManager.Instance.GetDialogByType<IntroductionDialog>() is { IsOpened: true });
        yield return Pause(.8);
        yield return Station("versus");
        yield return Press("RankPanelButton");
        yield return Opened<PVPRankInfoDialog>();
        yield return Station("versus-ladder");
        yield return Press(Key.Escape);
        yield return RoundBegun();
        // Must follow RoundBegun, when the player's controller exists. The seed is fixed rather
        // than drawn anew for each run.
        BattleLoop.Instance.Gameplay.MyController.EnableAI(true, AIDifficulty.Hard.Value, seed: 1);
        yield return CardsPlayed(4);
        yield return Station("fight");
        yield return Result();
        yield return Pause(2);
        yield return Station("result");
        yield return Press("resultNextButton");
        yield return Home();
        yield return Station("home-again");
    }
}
