/*
 * Plays the tournament and boss fight screens in a running game connected to a test server. A test
 * prepares the account in the callback of Play, then presses buttons and waits with Until or
 * Opened, because dialogs and replies arrive over several frames. Managers and dialogs are reached
 * through static instances, so each test disposes its game through a using declaration. MoveClock
 * carries a running game over the end of an event or over midnight.
 */
using Quenvar.Lirra.BossFights;
using Quenvar.Lirra.Campaign;
using Quenvar.Lirra.ClanEvents;
using Quenvar.Lirra.Clans;
using Quenvar.Lirra.Shop;
using Quenvar.Lirra.Showcase;
using Quenvar.Lirra.Tournaments;

namespace Quenvar.Tests;

public sealed class ClanEventScreenTests
{
    /// <summary>
    /// The server's clock is set first, because the game's time is then taken from it. Changing the
    /// server alone would leave the open screens at the old time.
    /// </summary>
    static void MoveClock(TestGame game, DateTime time)
    {
        game.Server.Clock.Now = time;
        game.Backend.TimeManager.UpdateServerTime(game.Server.Clock.Milliseconds);
    }

    [Fact]
    public void The_rewards_of_a_tournament_show_once_although_it_is_opened_again_and_again()
    {
        using var game = new TestGame();
        game.Play(Life.InClan, account => new ClanEventScenes(game.Server, account).ScoreInTournament(9000));
        var shown = 0;
        // Counts every reward dialog that opens, including one that a later step closes again.
        DialogManager.Instance.DialogOpened += dialog => shown += dialog is EventRewardDialog ? 1 : 0;
        LirraDialogHelper.ShowTournamentDialog();
        game.Opened<TournamentDialog>();
        // The second opening comes before the end of the cup. When the end passes, two reward
        // dialogs must follow one after the other, not one pair for each opening.
        LirraDialogHelper.ShowTournamentDialog();
        MoveClock(game, TournamentManager.GetCurrentTournamentData()!.EndDate);
        game.Until(() => shown == 1);
        game.Press("closeButton").Until(() => shown == 2);
        Assert.Equal("9,000", game.Read("scoreValueText"));
        // The gold for cosmetics that the player has already.
        game.Press("closeButton").Opened<RewardDialog>();
        game.Press("closeButton").Opened<TournamentDialog>();
        // Opening the dialog afresh after the rewards were seen must leave the count at 2.
        DialogManager.Show<TournamentDialog>();
        game.Opened<TournamentDialog>();
        game.WaitFor("editLoadoutButton").Press("rulesTab").WaitFor("rewardsTab");
        Assert.Equal(2, shown);
        Assert.Contains("Land a hit: 2 points.", game.Read("subContentText"));
    }

    [Fact]
    public void The_open_boss_fight_pays_at_its_end_and_is_fresh_in_the_next_event()
    {
        using var game = new TestGame();
        game.Play(Life.InClan, account => new ClanEventScenes(game.Server, account).ClearSets(4));
        var manager = BossFightManager.Instance;
        LirraDialogHelper.ShowBossFightDialog();
        // The four cleared sets give at least four claimable rewards before the event ends.
        game.Until(() => manager.ClaimableRewardAmount >= 4);
        // The dialog stays open across the end, so the rewards must come up without a new visit,
        // and closing them must lead back to it.
        MoveClock(game, BossFightManager.CurrentEventData!.EndDate);
        game.Opened<EventRewardDialog>();
        game.Press("closeButton").Opened<RewardDialog>();
        game.Press("closeButton").Opened<BossFightDialog>();

        // The argument is worked out before the clock moves, so it is still the next event as seen
        // from the old one.
        MoveClock(game, BossFightManager.NextEventData!.StartDate);
        game.Until(() => manager.CurrentEventInfo?.BossEventID == "BE-2");
        Assert.False(manager.ClaimedClanReward);
        Assert.Equal(["BS-4", "BS-5", "BS-6"], manager.GetMilestones().Select(milestone => milestone.BossSet.BossSetID));
        // Nothing is carried over: no claimable rewards, and three full attempts.
        Assert.Equal((0, 3), (manager.ClaimableRewardAmount, manager.BattleAttempt));
        game.Press("infoButton").Opened<BossInfoPanel>();
        Assert.Contains("30%", game.Read("subContentText"));
    }

    [Fact]
    public void While_the_menu_shows_the_cup_the_play_modes_count_the_rewards_of_the_boss_fight()
    {
        using var game = new TestGame();
        // Set before Play, so the game starts with the event already over and no MoveClock is
        // needed.
        game.Server.Clock.Now = game.Server.Content.Data.BossFightGameData.GetCurrent(game.Server.Clock.Now)!.EndDate;
        game.Play(Life.InClan, account => new ClanEventScenes(game.Server, account).ClearSets(2));
        // The badge first shows one reward more than there are claimable milestones. Opening the
        // boss fight takes that one away, while at least two milestones stay claimable and
        // counted.
        game.Until(() => Count(game) == CountMilestones() + 1);
        game.Press("SelectModeButton").Press("boss_fightBanner").Opened<EventRewardDialog>();
        game.GoHome();
        Assert.InRange(CountMilestones(), 2, int.MaxValue);
        Assert.Equal(CountMilestones(), Count(game));

        // The badge is looked up among inactive objects too, so it is found even while it is
        // hidden.
        static int Count(TestGame game) => game.World.Find<SelectModeButton>()!.Object.GetInChildren<Badge>(includeInactive: true)!.Count;
        static int CountMilestones() =>
            BossFightManager.Instance.GetMilestones().Count(milestone => milestone.Status == BossFightClaimStatus.Claimable);
    }

    /// <summary>
    /// Three places react differently to a player without a clan: the overview explains in a
    /// message, the tournament goes straight to the clan search, and the boss fight asks first.
    /// </summary>
    [Fact]
    public void Without_a_clan_the_events_explain_themselves_or_lead_to_the_clan_search()
    {
        using var game = new TestGame();
        game.Play(Life.Rich);
        GameLocations.Instance.GoToLocation(GameLocation.TournamentOverview);
        game.Opened<CommonModalDialog>();
        Assert.Equal("tournament/no-clan-popup-message".Get(), game.Read("messageText"));
        game.GoHome();
        GameLocations.Instance.GoToLocation(GameLocation.Tournament);
        game.Opened<ClansSearchDialog>();
        game.GoHome();
        GameLocations.Instance.GoToLocation(GameLocation.BossFight);
        game.Press("YesButton").Opened<ClansSearchDialog>();
    }

    [Fact]
    public void A_recharge_without_gems_leads_to_the_shop_and_midnight_brings_new_attempts()
    {
        using var game = new TestGame();
        game.Play(Life.InClan, account =>
        {
            new ClanEventScenes(game.Server, account).SpendAttempts();
            // With 19 gems the player cannot pay for a recharge, so confirming it leads to a
            // question and from there to the shop.
            account.Data.User.HardCurrency = 19;
        });
        GameLocations.Instance.GoToLocation(GameLocation.TournamentOverview);
        game.Opened<TournamentDialog>();
        game.GoHome();
        GameLocations.Instance.GoToLocation(GameLocation.BossFight);
        game.Press("rechargeButton").Press("confirmButton").Press("YesButton").Opened<ShopDialog>();
        // Still 0, so the way to the shop has not granted the recharge.
        Assert.Equal(0, BossFightManager.Instance.BattleAttempt);
        // The open dialog learns of the new attempts, although another one covers it.
        MoveClock(game, BossFightManager.NextMidnight);
        game.Until(() => BossFightManager.Instance.BattleAttempt == 3);
    }
}
