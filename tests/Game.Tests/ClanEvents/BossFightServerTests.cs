/*
 * Checks the server's rules for the clan boss fight by sending requests as registered players and
 * comparing the replies. xUnit builds a new instance of the class for each test, so every test
 * starts with its own server, store and clock, and Dispose ends that server. Time passes where a
 * test sets server.Now, which makes exact comparisons of times and scores possible. Tests use Ask
 * where a request must be answered and Refused where a rule must turn it down, and they prepare
 * states by editing accounts or documents directly.
 */
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

public sealed class BossFightServerTests : IDisposable
{
    readonly TestServer server = new();

    /// <summary>
    /// Looked up with the fixed start time, so it stays the same event after a test has moved the
    /// clock beyond its end.
    /// </summary>
    BossFightGameData Fight => field ??= server.GameData.BossFightGameData.GetCurrent(TestServer.Start)!;

    public void Dispose() => server.Dispose();

    static BossFightInfo GetInfo(TestPlayer player) => player.Ask(new RequestBossFightInfo()).BossInfo!;
    /// <summary>
    /// First throws once the whole set is dead, so callers need a boss with health left.
    /// </summary>
    static int GetStandingBoss(TestPlayer player) => GetInfo(player).BossRemainingHPDict.First(boss => boss.Value > 0).Key;

    /// <summary>
    /// A complete battle against the first standing boss. The end names the same boss as the start,
    /// and the reply's BattleAttempt holds the attempts left.
    /// </summary>
    static EndBossFightMatchData Battle(TestPlayer player, int damage)
    {
        var boss = GetStandingBoss(player);
        player.Ask(new RequestBossFightStartBattle(boss));
        return player.Ask(new EndBossFightMatchRequest(boss, damage));
    }

    [Fact]
    public void Attempts_are_recharged_only_when_gone_and_begin_anew_at_midnight()
    {
        var player = server.Register(Life.InClan);
        var gems = player.Data.User.HardCurrency;
        player.Refused(new RequestBossFightRecharge());
        // Four rounds of three battles but three recharges: rounds 0 to 2 end with a recharge from
        // 0 to 3, and round 3 stays at 0 so that the fourth recharge can be refused.
        for (var recharge = 0; recharge <= 3; recharge++)
        {
            Assert.Equal([2, 1, 0], Enumerable.Range(0, 3).Select(_ => Battle(player, 1).BattleAttempt).ToArray());
            player.Refused(new RequestBossFightStartBattle(GetStandingBoss(player)));
            if (recharge < 3)
                Assert.Equal(3, player.Ask(new RequestBossFightRecharge()).BattleAttempt);
        }
        player.Refused(new RequestBossFightRecharge());
        // Three recharges cost 60 gems together; the refused ones cost nothing.
        Assert.Equal(gems - 60, player.Data.User.HardCurrency);
        server.Now = server.Now.Date.AddDays(1);
        Assert.Equal((3, 0), (GetInfo(player).BattleAttempt, GetInfo(player).RechargeCount));

        player.MoveTo(server, "C-03");
        // Joining a clan blocks fights for a day. MoveTo joins at server.Now and the clock stands
        // still, so the end of the wait can be compared exactly.
        Assert.Equal(server.Now.AddDays(1), GetInfo(player).Cooldown);
        player.Refused(new RequestBossFightStartBattle(GetStandingBoss(player)));
    }

    [Fact]
    public void The_final_blow_is_logged_and_a_slower_mate_comes_too_late()
    {
        var (fast, slow) = (server.Register(Life.InClan), server.Register(Life.InClan));
        const int Health = 900;
        var boss = GetStandingBoss(slow);
        var fights = server.Server.Features.Get<BossFights>();
        // The health belongs to the clan, so both mates see 900. A blow of 1000 therefore counts
        // as 900, and the battle that the slower mate had already begun finds the boss dead.
        slow.Edit(account => fights.GetBosses(Fight, account.Data.User.ClanID).RemainingHP[boss] = Health);
        Assert.Equal(Health, slow.Ask(new RequestBossFightStartBattle(boss)).BossRemainingHP);
        Assert.Equal(Health, Battle(fast, Health + 100).BattleResult.DamageDealt);
        Assert.True(slow.Ask(new EndBossFightMatchRequest(boss, 500)).BattleResult.IsTooLate());
        // The late result was accepted and closed the battle, so sending it again is refused.
        slow.Refused(new EndBossFightMatchRequest(boss, 500));
        var log = slow.Ask(new RequestBossBattleLog()).BossBattleLogs;
        Assert.Equal((fast.ID, true, Health), (log[0].PlayerID, log[0].IsExecutor, log[0].TotalDamage));
        Assert.Equal(log.OrderByDescending(line => line.TimeStamp), log);
    }

    [Fact]
    public void Damage_that_no_deck_can_do_does_not_count()
    {
        // At level 4 a damage of 5000 counts in full, while int.MaxValue is cut to a limit
        // somewhere above 5000 and up to 30,000.
        var player = server.Register(Life.InClan).Edit(account => account.Data.User.Level = 4);
        Assert.Equal(5000, Battle(player, 5000).BattleResult.DamageDealt);
        Assert.InRange(Battle(player, int.MaxValue).BattleResult.DamageDealt, 5001, 30_000);
    }

    [Fact]
    public void Milestones_and_the_clan_reward_are_claimed_once_by_those_who_were_there()
    {
        var player = server.Register(Life.InClan);
        player.Edit(account => new ClanEventScenes(server.Server, account).ClearSets(4));
        // One second separates the cleared sets from the latecomer's entry, so the latecomer was
        // not a member when they fell.
        server.Now += TimeSpan.FromSeconds(1);
        var late = server.Register(Life.Rich).MoveTo(server, ClanBelongings.ClanID);
        late.Refused(new RequestBossFightClaimMilestoneReward("BS-1", 1));
        player.Refused(new RequestBossFightClaimMilestoneReward("BS-2", 1));
        // Four cleared sets do not cover milestone 5; BS-3 is claimed with 4 further down.
        player.Refused(new RequestBossFightClaimMilestoneReward("BS-3", 5));
        Assert.Equal(20, player.Ask(new RequestBossFightClaimMilestoneReward("BS-1", 1)).HardCurrencyAdded);
        player.Refused(new RequestBossFightClaimMilestoneReward("BS-1", 1));
        player.Refused(new RequestBossFightClaimClanReward());

        // The end of the event opens the clan reward, and milestones stay claimable until the
        // rewarding period ends as well.
        server.Now = Fight.EndDate;
        var further = player.Ask(new RequestBossFightClaimMilestoneReward("BS-3", 4));
        Assert.Equal([1, 4], further.ClaimedMilestoneRewards.Keys);
        Assert.StartsWith("LB-event", Assert.Single(further.RewardObjects).GetItemGameDataID());
        Assert.True(player.Ask(new RequestBossFightClaimClanReward()).HasRewards());
        // A second claim is answered with Claimed instead of being refused, unlike a repeated
        // milestone.
        Assert.True(player.Ask(new RequestBossFightClaimClanReward()).Claimed);
        Assert.Equal([true, false], new[] { player, late }.Select(one => one.Ask(new RequestBossFightInfo()).ClaimedClanReward));
        // The latecomer gets the clan reward despite having no right to the milestone above.
        Assert.True(late.Ask(new RequestBossFightClaimClanReward()).HasRewards());

        server.Now = Fight.GetRewardingEndDate();
        player.Refused(new RequestBossFightClaimMilestoneReward("BS-2", 2));
        server.Now = server.GameData.BossFightGameData.GetNext(server.Now)!.StartDate;
        var next = player.Ask(new RequestBossFightInfo());
        Assert.Equal((0, 0, 0), (next.BossInfo!.BossSetClearedAmount, next.ClaimedMilestoneRewards.Count, next.ClanRecord.ClanScore));
    }

    [Fact]
    public void Events_long_past_leave_the_store()
    {
        var player = server.Register(Life.InClan).Edit(_ =>
        {
            // Thirty old events, last played 10 to 300 days ago, each with a boss document under
            // the same ID. Once the next event has begun, 20 score documents are left, among them
            // the new event and the youngest old one.
            for (var past = 1; past <= 30; past++)
            {
                server.Server.Documents.Add($"past-{past}", new EventScores { PlayedUntil = server.Now.AddDays(-10 * past) });
                server.Server.Documents.Add($"C-03/past-{past}", new ClanBossFight());
            }
        });
        var fight = server.GameData.BossFightGameData.GetNext(server.Now)!;
        server.Now = fight.StartDate;
        GetInfo(player);
        var (events, bosses) = server.Server.Run(documents => (documents.GetIDs<EventScores>(), documents.GetIDs<ClanBossFight>()));
        Assert.Equal(20, events.Count);
        Assert.Superset(new HashSet<string> { fight.BossEventID, "past-1" }, events.ToHashSet());
        Assert.Contains("C-03/past-1", bosses);
        Assert.DoesNotContain("C-03/past-30", bosses);
    }

    [Fact]
    public void A_middling_clan_clears_the_third_set_on_the_fourth_day()
    {
        var player = server.Register(Life.InClan);
        server.Now = Fight.EndDate.AddMinutes(-1);
        var middling = player.Ask(new GetBossFightClanScoreLeaderboardRequest()).Leaderboard[6];
        var killed = GetInfo(player.MoveTo(server, middling.ClanID)).BossKilledDict;
        // Between 3.0 and 4.0 days after the start is the fourth day. The player joins the clan in
        // seventh place because the kill times come with the info about one's own clan.
        Assert.InRange((killed[3] - Fight.StartDate).TotalDays, 3, 4);
    }
}
