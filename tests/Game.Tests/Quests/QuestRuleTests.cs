using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

public sealed class QuestRuleTests : IDisposable
{
    readonly TestServer server = new();

    public void Dispose() => server.Dispose();

    /// <summary>Won two to one with the long sword: a quick flawless round, a quick lost one, and a slow one ended by LS-AT-005.</summary>
    static MatchEnded Win(MatchKind kind = MatchKind.Ranked) => new(kind, BattleWinState.Win, new()
    {
        RoundResults = [BattleWinState.Win, BattleWinState.Lose, BattleWinState.Win], RoundsTime = [30, 20, 70], RoundsFlawless = [1, 1, 0],
        FinalHitCards = ["", "", "LS-AT-005"], Hits = 40, Knockdowns = 2, SuccessBlock = 3, SuccessParry = 2, SuccessDodge = 1,
    });

    static MatchEnded Loss => new(MatchKind.Ranked, BattleWinState.Lose, new());

    /// <summary>Makes these the player's only quests, and returns the first one's database id.</summary>
    string Hold(TestPlayer player, bool isCompleted, params string[] ids) => player.Edit(account =>
    {
        account.Data.Quests.Clear();
        foreach (var row in ids.Select(id => server.GameData.GetGameDataQuestByID(id)!))
            server.Server.Features.Get<QuestRules>().Give(account, row, account.Data.Quests.Count).QuestTypeProgress = isCompleted
                ? row.QuestTypeAmount : 0;
    }).Data.Quests[0].QuestDbID;

    [Fact]
    public void Each_quest_counts_what_its_objective_names()
    {
        (string ID, int Progress)[] expected =
        [
            ("Q-002", 2), ("Q-003", 2), ("Q-004", 2), ("Q-006", 0), ("Q-007", 2), ("Q-008", 2), ("Q-009", 12), ("Q-010", 80), ("Q-011", 4),
            ("Q-012", 2), ("Q-013", 0), ("Q-015", 2), ("Q-017", 1), ("Q-019", 2), ("Q-020", 1), ("T-005", 1), ("Q-001", 1),
        ];
        var player = server.Register();
        Hold(player, false, [.. expected.Select(quest => quest.ID)]);
        player.Report(Win());
        player.Report(Win(MatchKind.Campaign));
        player.Report(Win(MatchKind.Friendly));
        player.Report(Win() with { HasLeft = true });
        player.Report(new ChapterAutoCompleted("any"));
        player.Report(new EquipmentEnhanced(new() { GameDataID = "EQ-hedge-helmet" }));

        Assert.Equal(expected, player.Data.Quests.Select(quest => (quest.GameDataID, quest.QuestTypeProgress)));
        Assert.Equal(2, player.TakePushed<QuestCompleteResponse>(QuestCompleteResponse.ActionName).Length);
    }

    [Fact]
    public void A_streak_counts_from_when_its_quest_was_given_and_never_falls()
    {
        var player = server.Register();
        player.Report(Win());
        Hold(player, false, "Q-018");
        foreach (var match in (MatchEnded[])[Win(), Win(), Loss, Win()])
            player.Report(match);
        Assert.Equal(2, player.Data.Quests[0].QuestTypeProgress);
        Assert.Equal(3, player.Data.Achievements.Find("A-02-1")!.AchievementProgress);

        player.Edit(account => account.Match = new(MatchKind.Ranked) { IsStarted = true }).SignOut();
        player.SignIn();
        Assert.Equal(0, player.Account.WinStreak);
    }

    [Fact]
    public void The_first_quest_is_hurried_for_free_and_brings_the_others()
    {
        var player = server.Register();
        var first = Assert.Single(player.Data.Quests).QuestDbID;
        player.Refused(new ClaimQuest(first));
        player.Report(new TutorialCheckpointSaved("complete_combatTutorial"));
        player.Ask(new UnlockQuest(first));
        var gems = player.Data.User.HardCurrency;

        var reply = player.Ask(new ClaimQuest(first));

        Assert.Equal((gems, 100, "T-002", "LB-tutorial"),
            (reply.User!.HardCurrency, reply.User.XP, reply.NewQuest!.GameDataID, reply.LootBoxReward!.LootBoxGameDataID));
        Assert.Equal(3,
            player.TakePushed<TutorialFinishedQuestsResponse>(TutorialFinishedQuestsResponse.ActionName).Single().NewQuests.Length);
        Assert.Equal([0, 1, 2, 3], player.Data.Quests.Select(quest => quest.QuestOrder).Order());
        player.Refused(new ClaimQuest(first));
    }

    [Theory]
    [InlineData(null, 8)]
    [InlineData(29 * 60, 8)]
    [InlineData(30 * 60, 4)]
    [InlineData(3594, 4)]
    [InlineData(3595, 0)]
    [InlineData(90_000, 0)]
    public void A_claim_before_its_time_costs_gems_for_each_begun_half_hour(int? secondsUnlocking, int price)
    {
        var player = server.Register();
        var (quest, gems) = (Hold(player, true, "Q-003", "Q-004"), player.Data.User.HardCurrency);
        if (secondsUnlocking is { } seconds)
        {
            player.Ask(new UnlockQuest(quest));
            player.Refused(new UnlockQuest(player.Data.Quests[1].QuestDbID));
            server.Now += TimeSpan.FromSeconds(seconds);
        }
        Assert.Equal(gems - price, player.Ask(new ClaimQuest(quest)).User!.HardCurrency);
    }

    [Fact]
    public void Experience_is_doubled_in_the_lucky_hour_and_cut_at_the_daily_limit()
    {
        var player = server.Register(Life.Rich);
        server.Now = server.Now.Date.AddHours(18.5);
        Assert.Equal(400, ClaimXP());
        player.Edit(account => account.Data.User.DailyXPGain = 3950);
        Assert.Equal([50, 0], (long[])[ClaimXP(), ClaimXP()]);
        server.Now += TimeSpan.FromHours(6);
        Assert.Equal(200, ClaimXP());

        long ClaimXP()
        {
            var before = player.Data.User.XP;
            return player.Ask(new ClaimQuest(Hold(player, true, "Q-003"))).User!.XP - before;
        }
    }

    [Fact]
    public void Rerolls_wait_four_hours_and_draw_only_what_the_player_can_do()
    {
        var player = server.Register();
        var quest = Hold(player, false, "Q-001", "Q-002");
        for (var (i, last) = (0, "Q-001"); i < 40; i++)
        {
            var drawn = player.Ask(new RerollQuest(quest)).NewQuest;
            Assert.DoesNotContain(drawn.GameDataID, (string[])[last, "Q-002", "Q-016", "Q-017"]);
            Assert.Equal(0, drawn.QuestOrder);
            (quest, last) = (drawn.QuestDbID, drawn.GameDataID);
            player.Refused(new RerollQuest(quest));
            player.Edit(account => account.Data.User.QuestRerollTimeStamp -= TimeSpan.FromHours(4));
        }
        var clanQuest = Hold(player, false, "Q-016");
        player.Report(new ClanLeft("C-01"));
        Assert.Equal(clanQuest, player.TakePushed<NewQuestResponse>(NewQuestResponse.ActionName).Single().QuestToReplaceDBId);
    }

    [Fact]
    public void Daily_quests_are_claimed_once_and_the_first_deed_of_a_day_brings_new_ones()
    {
        var player = server.Register(Life.PastTutorial);
        Deed[] day =
        [
            .. Enumerable.Repeat(Win(), 5), new EnergySpent(10), new CardUpgraded(new("", 1)), new CardUpgraded(new("", 1)),
            new EquipmentEnhanced(new() { GameDataID = "EQ-hedge-arms" }), new EquipmentEnhanced(new() { GameDataID = "EQ-hedge-hips" }),
        ];
        player.Refused(new ClaimDailyQuest("D-008"));
        foreach (var preset in (int[])[1, 7])
            Array.ForEach(day, player.Edit(account => account.Data.User.ActivePreset = preset).Report);
        Assert.Equal(20, player.Ask(new ClaimDailyQuest("D-008")).HardCurrencyAdded);
        player.Refused(new ClaimDailyQuest("D-008"));
        Assert.All(player.TakePushed<DailyQuestProgressionResponse>(DailyQuestProgressionResponse.ActionName), news =>
            Assert.Null(news.NewQuests));

        server.Now += TimeSpan.FromDays(1);
        player.Report(new EnergySpent(1));
        var fresh = player.TakePushed<DailyQuestProgressionResponse>(DailyQuestProgressionResponse.ActionName).Single().NewQuests!;
        Assert.Equal(5, fresh.Count(quest => quest is { IsNew: true, Claimed: false }));
    }

    [Fact]
    public void An_achievement_passes_its_progress_to_the_next_level()
    {
        var player = server.Register();
        player.Refused(new ClaimAchievement("A-11-2"));
        player.Refused(new ClaimAchievement("A-08-1"));
        player.Report(new CardsDonated(25));
        var next = player.Ask(new ClaimAchievement("A-08-1")).Achievement!;
        Assert.Equal(("A-08-2", 25), (next.AchievementId, next.AchievementProgress));
        player.Refused(new ClaimAchievement("A-08-1"));
        player.Ask(new ClaimAchievement("A-11-1"));
    }

    [Theory]
    [InlineData(23, true)]
    [InlineData(24, false)]
    public void A_sponsor_quest_lasts_a_day_and_is_followed_by_a_day_of_rest(int hours, bool isInTime)
    {
        var player = server.Register(Life.PastTutorial);
        Assert.Empty(GetCoupons());
        player.Edit(account => account.Data.User.PublisherID = "somebody");
        var revoked = GetCoupons()[0];
        player.Ask(new SelectSponsorQuest("en", null, null, [revoked.Token]));
        player.Refused(new SelectSponsorQuest("en", revoked.Token, revoked.Deal, null));
        var quest = player.Ask(new SelectSponsorQuest("en", GetCoupons()[0].Token, revoked.Deal, null)).SponsorQuest!.QuestDbID;
        for (var i = 0; i < 4; i++)
            player.Report(Win());
        player.Refused(new ClaimQuest(quest));

        server.Now += TimeSpan.FromHours(hours);
        if (isInTime)
            Assert.Equal(player.Ask(new ClaimSponsorQuest(quest)).DeeplinkURL, player.Ask(new GetCouponDeeplinkRequest()).DeeplinkURL);
        Assert.Equal(ClaimSponsorQuest.InvalidCouponToken, player.Refused(new ClaimSponsorQuest(quest)));
        Assert.Equal(isInTime, player.Data.Inbox.Any(mail => mail.Message == "quest/sponsor/mail"));
        Assert.Empty(GetCoupons());
        server.Now += TimeSpan.FromHours(24);
        Assert.Equal(2, GetCoupons().Length);

        SponsorCouponData[] GetCoupons() => player.Ask(new GetSponsorQuestCoupons("de")).CouponsData;
    }
}
