using Quenvar.Lirra.Server;

namespace Quenvar.Tests;

/// <summary>The server's rules for the season pass.</summary>
public sealed class SeasonPassTests : IDisposable
{
    readonly TestServer server = new();
    readonly TestPlayer player;

    public SeasonPassTests() => player = server.Register();

    PlayerSeasonPassProgression Progression => player.Data.SeasonPassProgression;

    public void Dispose() => server.Dispose();

    SeasonPassServerEvent[] TakeEvents() => player.TakePushed<SeasonPassServerEvent>(SeasonPassServerEvent.ActionName);
    void UnlockPremium(string productID) => player.Edit(account => server.Server.Features.Get<Seasons>().UnlockPremium(account, productID));
    void SetLevel(int level) => player.Edit(account => account.Data.SeasonPassProgression.Level = level);

    [Fact]
    public void Wins_earn_xp_up_to_exactly_the_daily_limit()
    {
        player.Report(new MatchEnded(MatchKind.Ranked, BattleWinState.Lose, new()));
        player.Report(new MatchEnded(MatchKind.Friendly, BattleWinState.Win, new()));
        Assert.Empty(TakeEvents());

        player.Report(new MatchEnded(MatchKind.Campaign, BattleWinState.Win, new()));
        player.Report(new MatchEnded(MatchKind.Campaign, BattleWinState.Win, new()));
        for (var i = 0; i < 35; i++)
            player.Report(new MatchEnded(MatchKind.Ranked, BattleWinState.Win, new()));
        var events = TakeEvents();
        Assert.Equal((24, 880), (events.Length, events[^2].UpdatedXP));
        Assert.Equal((900, 900, 4), (events[^1].UpdatedXP, events[^1].UpdatedDailySeasonXpGained, events[^1].UpdatedLevel));

        server.Now += TimeSpan.FromHours(12);
        player.Report(new MatchEnded(MatchKind.Tournament, BattleWinState.Win, new()));
        Assert.Equal((945, 45), (Progression.SeasonXp, Assert.Single(TakeEvents()).UpdatedDailySeasonXpGained));
    }

    [Theory]
    [InlineData(19.8, 1)]
    [InlineData(19.95, 3)]
    [InlineData(20.95, 3)]
    public void A_ranked_win_earns_season_xp_and_more_gold_if_any_of_it_was_in_the_golden_hour(double startHour, int multiplier)
    {
        server.Now = TestServer.Start.Date.AddHours(startHour);
        var match = new OpenMatch(MatchKind.Ranked);
        player.Edit(account => account.Match = match).Ask(new StartRoundRequest(match.RoomID));
        server.Now += TimeSpan.FromMinutes(6);
        var rewards = player.Ask(new EndPVPMatchRequest(new() { RoundsWins = 2 }) { RoomID = match.RoomID }).Rewards!;
        Assert.Equal((multiplier * server.GameData.PvpRanks[0].SoftCurrencyWinReward, multiplier),
            (rewards.SoftCurrency, rewards.LuckyHourMultiplier));
        Assert.Equal(40, Assert.Single(TakeEvents()).UpdatedXP);
    }

    [Fact]
    public void A_reward_needs_its_level_and_tier_and_comes_once()
    {
        player.Refused(new SeasonPassClaimRewardRequest(2, 0));
        player.Refused(new SeasonPassClaimRewardRequest(1, 1));
        Assert.Equal(165, player.Ask(new SeasonPassClaimRewardRequest(1, 0)).SoftCurrencyAdded);
        player.Refused(new SeasonPassClaimRewardRequest(1, 0));

        SetLevel(35);
        Assert.Equal(2, player.Ask(new SeasonPassClaimRewardRequest(35, 0)).RewardObjects.OfType<PlayerLootBox>().Count());
        var all = player.Ask(new SeasonPassClaimAllRequest()).SeasonPassProgression!;
        Assert.Equal((35, 0, 200, 0), (all.ClaimedFreeRewards.Count, all.ClaimedPremiumRewards.Count, all.SeasonXp, all.DailyXpGained));
        player.Refused(new SeasonPassClaimAllRequest());
    }

    [Fact]
    public void Levels_are_sold_to_premium_players_up_to_the_top_and_leave_the_earned_xp()
    {
        player.Edit(account => account.Data.User.HardCurrency = 2000).Refused(new SeasonPassPurchaseLevelRequest());
        UnlockPremium("season_premium_extra");
        Assert.Throws<Refused>(() => UnlockPremium("season_premium"));
        Assert.Equal(11, Progression.Level);

        player.Edit(account => account.Data.SeasonPassProgression.SeasonXp += 90);
        Assert.Equal(800, player.Ask(new SeasonPassPurchaseLevelRequest()).User!.HardCurrency);
        Assert.Equal((31, 11940), (Progression.Level, Progression.SeasonXp));
        Assert.Equal(260, player.Ask(new SeasonPassPurchaseLevelRequest()).User!.HardCurrency);
        player.Refused(new SeasonPassPurchaseLevelRequest());
    }

    [Theory]
    [InlineData(40)]
    [InlineData(400)]
    public void A_new_season_grants_what_was_left_and_says_so_once(int daysAway)
    {
        UnlockPremium("season_premium");
        var gold = player.Data.User.SoftCurrency;
        server.Now += TimeSpan.FromDays(daysAway);

        var data = player.SignIn();
        Assert.Equal((true, gold + 165), (data.User.IsClaimedSeasonReward, data.User.SoftCurrency));
        Assert.True(data.EquipmentSkins.Has("SK-ember-helmet"));
        Assert.Equal((server.GameData.GetRunningSeason(server.Now)!.SeasonID, false),
            (Progression.SeasonID, Progression.IsPremiumTierUnlocked));
        Assert.False(player.SignIn().User.IsClaimedSeasonReward);
    }
}
