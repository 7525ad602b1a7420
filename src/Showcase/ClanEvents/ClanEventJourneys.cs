/*
 * Walks a clan member through the tournament and boss fight screens in steps that press buttons,
 * wait for the game and mark stations. Both walks are lazy iterators, so a statement between two
 * steps runs when the next step is asked for. Their shared base hands fights to the computer and
 * changes the server directly through SetScene and MoveClock instead of waiting in real time. The
 * tournament walk arranges its ending midway, while the boss fight sets its scene in Prepare and
 * then goes through recharge, fight, log, milestones and leaderboard.
 */
using Quenvar.Lirra.BossFights;
using Quenvar.Lirra.Campaign;
using Quenvar.Lirra.ClanEvents;
using Quenvar.Lirra.Leaderboard;
using Quenvar.Lirra.Tournaments;

namespace Quenvar.Lirra.Showcase;

abstract class ClanEventJourney(string name) : BattleJourney(name, Life.InClan)
{
    /// <summary>
    /// A panel that is open but still has no rows does not count as loaded.
    /// </summary>
    protected static Step BoardLoaded() => Until(() => World.FindAll<LeaderboardPanel>().Any(panel => panel.Rows.Count > 0));

    /// <summary>
    /// Holds at its first check, right after switching the AI on. It needs the controller of a
    /// running battle, so both walks place it after RoundBegun.
    /// </summary>
    protected static Step PlayByItself() => new("the computer to take over", () =>
    {
        BattleLoop.Instance.Gameplay.MyController.EnableAI(true, AIDifficulty.Impossible.Value, seed: 1);
        return true;
    });

    /// <summary>
    /// ClanEventScenes is meant for use inside a transaction, so the change goes through
    /// Server.Change on the current player's account.
    /// </summary>
    protected void SetScene(Action<ClanEventScenes> change) =>
        Server.Change(CurrentPlayer.Profile.PlayerId, account => change(new(Server, account)));

    /// <summary>Moves the clock, and lets the game know without waiting for its next request.</summary>
    protected void MoveClock(DateTime time)
    {
        // Has to precede the update, which passes on the clock's milliseconds; the other way round
        // the game would be told the old time.
        Server.Clock.Now = time;
        BackendService.Instance.TimeManager.UpdateServerTime(Server.Clock.Milliseconds);
    }
}

/// <summary>Looks at the tournament, fights a resident in it, and collects the rewards at its end.</summary>
sealed class TournamentJourney() : ClanEventJourney("tournament")
{
    protected override IEnumerable<Step> Walk()
    {
        yield return Station("event-menu");
        yield return Press("SelectModeButton");
        yield return Opened<SelectModeDialog>();
        yield return Station("event-modes");
        yield return Press("tournamentBanner");
        yield return Press("infoButton");
        yield return Station("tournament-info");
        yield return Press("closeButton");
        yield return Press("rulesTab");
        yield return Station("tournament-rules");
        yield return Press("rewardsTab");
        yield return Station("tournament-rewards");
        yield return Press("winsToggle");
        yield return Station("tournament-win-rewards");
        yield return Press("clanToggle");
        yield return Press("previewButton");
        yield return Opened<SkinPreviewDialog>();
        yield return Press("closeButton");
        yield return Press("overviewTab");
        yield return Press("battleButton");
        yield return Until(() => Match.BattleController.Instance.CanAbort);
        // Skips fifteen seconds on the server's clock once the battle can be aborted, instead of
        // sitting them out before the introduction.
        MoveClock(Server.Clock.Now.AddSeconds(15));
        yield return Until(() => DialogManager.Instance.GetTopDialog() is IntroductionDialog);
        yield return RoundBegun();
        yield return PlayByItself();
        yield return CardsPlayed(4);
        yield return Station("tournament-fight");
        yield return Result();
        yield return Press("resultNextButton");
        yield return Station("tournament-result");
        yield return Press("resultNextButton");
        yield return Find("battleButton");
        // While the info is null the comparison is false and the wait goes on, so the station is
        // taken only with a rank of 1 or more.
        yield return Until(() => TournamentManager.Instance.CurrentTournamentInfo?.PersonalStat.Rank > 0);
        yield return Station("tournament");
        yield return Press("leaderboardTab");
        yield return Press("memberBoard");
        yield return BoardLoaded();
        yield return Pause(.8);
        yield return Station("tournament-leaderboard");

        // Scored before the clock nears the end. The six wins are added to those the entry already
        // has from the fight.
        SetScene(scenes => scenes.ScoreInTournament(1500, wins: 6));
        // One minute is left, which is when battleButton is expected to lead to the processing
        // dialog. The later move of 60 seconds adds to whatever time has passed by then, so it
        // reaches the end date or goes beyond it.
        MoveClock(TournamentManager.GetCurrentTournamentData()!.EndDate.AddSeconds(-60));
        yield return Press("overviewTab");
        yield return Press("battleButton");
        yield return Opened<EventProcessingDialog>();
        MoveClock(Server.Clock.Now.AddSeconds(60));
        yield return Opened<EventRewardDialog>();
        yield return Station("tournament-clan-reward");
        yield return Press("closeButton");
        // Waits for the player reward's own label rather than for a dialog type, so the station is
        // not taken while the clan reward is still on display.
        yield return Until(() => World.FindAll<Label>()
            .Any(label => label.Text == "tournament/received-reward-dialog/player-reward".Get()));
        yield return Station("tournament-player-reward");
        yield return Press("closeButton");
        yield return Until(() => World.FindAll<Label>().Any(label => label.Text == "tournament/overview/wins".Get()));
        yield return Station("tournament-win-reward");
        yield return Press("closeButton");
        yield return Opened<TournamentDialog>();
    }
}

/// <summary>Fights a boss, recharges, claims a milestone and reads the other tabs.</summary>
sealed class BossFightJourney() : ClanEventJourney("boss-fight")
{
    public override void Prepare(Server.Account player)
    {
        // The account is handed in here, so the scenes work on it directly; SetScene would look it
        // up through the current player's profile. The cleared sets leave the walk a milestone to
        // claim, and the spent attempts make its first battleButton lead to the recharge panel.
        var scenes = new ClanEventScenes(Server, player);
        scenes.ClearSets(2, minutesAgo: 90);
        scenes.SpendAttempts();
    }

    protected override IEnumerable<Step> Walk()
    {
        yield return Press("SelectModeButton");
        yield return Press("boss_fightBanner");
        yield return Press("infoButton");
        yield return Station("boss-info");
        yield return Press("closeButton");
        yield return Press("battleButton");
        yield return Opened<BossFightRechargePanel>();
        yield return Station("boss-recharge");
        yield return Press("confirmButton");
        // The recharge must have arrived before battleButton is pressed again, or the press would
        // meet a player without attempts, as it did the first time.
        yield return Until(() => BossFightManager.Instance.BattleAttempt > 0);
        yield return Press("battleButton");
        yield return RoundBegun();
        yield return PlayByItself();
        yield return Result();
        yield return Press("resultNextButton");
        yield return Find("battleButton");
        yield return Station("boss-fight");
        yield return Press("battleLogButton");
        yield return Opened<BossBattleLogDialog>();
        yield return Station("boss-log");
        yield return Press(Key.Escape);
        yield return Press("rulesTab");
        yield return Station("boss-rules");
        yield return Press("rewardsTab");
        yield return Press("milestoneToggle");
        yield return Station("boss-milestones");
        yield return Press("claimButton");
        yield return Opened<RewardDialog>();
        // Runs after the step above has seen the reward dialog open, and closes it from code
        // without looking for a button.
        DialogManager.Instance.GetTopDialog()!.Close();
        yield return Press("leaderboardTab");
        yield return BoardLoaded();
        yield return Pause(.8);
        yield return Station("boss-leaderboard");
    }
}
