using Quenvar.Json;

namespace Quenvar.Tests;

/// <summary>The server's rules for login calendars and reward links. The test server starts at noon on the first of March.</summary>
public sealed class DailyLoginTests : IDisposable
{
    readonly TestServer server = new();
    readonly TestPlayer player;

    public DailyLoginTests() => player = server.Register().Edit(account => account.Data.User.HardCurrency = 15);

    public void Dispose() => server.Dispose();

    LoginCalendar? Find(DailyLoginRewardType type)
    {
        player.Ask(new GetDailyLoginCampaignsRequest());
        var calendars = server.GameData.GetLoginCalendars(player.Data, server.Now);
        Assert.Equal(calendars.Length, player.Data.DailyLoginRewards.Count);
        return calendars.SingleOrDefault(calendar => calendar.Campaign.CampaignType == type);
    }

    [Fact]
    public void Today_is_free_and_only_the_earliest_missed_day_is_sold()
    {
        server.Now += TimeSpan.FromDays(3);
        var id = Find(DailyLoginRewardType.Monthly)!.Campaign.Id;
        foreach (var day in (int[])[0, 2, 5])
            player.Refused(new ClaimDailyLoginRewardRequest(id, day));

        Assert.Equal(15, player.Ask(new ClaimDailyLoginRewardRequest(id, 4)).User!.HardCurrency);
        player.Refused(new ClaimDailyLoginRewardRequest(id, 4));
        player.Refused(new ClaimDailyLoginRewardRequest(id, 1, isFree: true));
        var bought = player.Ask(new ClaimDailyLoginRewardRequest(id, 1));
        Assert.Equal((5, 110), (bought.User!.HardCurrency, bought.SoftCurrencyAdded));
        player.Refused(new ClaimDailyLoginRewardRequest(id, 2));
        Assert.Equal([4, 1], player.Data.DailyLoginRewards.Find(id)!.ClaimedDate);
    }

    [Fact]
    public void The_new_player_calendar_lasts_to_the_end_of_its_seventh_day_and_never_returns()
    {
        server.Now = TestServer.Start.Date.AddDays(7).AddMinutes(-1);
        Assert.Single(player.Ask(new ClaimDailyLoginRewardRequest("DL-new", 7)).RewardObjects);
        server.Now += TimeSpan.FromMinutes(1);
        Assert.Null(Find(DailyLoginRewardType.NewPlayer));
        Assert.False(player.SignIn().DailyLoginRewards.Has("DL-new"));
    }

    [Fact]
    public void Event_days_begin_with_the_daily_limits()
    {
        var data = JsonText.Read<GameData>("""
            {"player_level":[{}],"card_shuffling":[{}],"game_config":{"limit_reset_time":5},
             "daily_login_rewards":[{"id":"1","day":1},{"id":"2","day":2}],
             "daily_login_campaign":[{"campaign_id":"event","campaign_type":"new_player","duration":2,"rewards":"1,2"}]}
            """)!;
        var player = new PlayerData();
        player.DailyLoginRewards.Add(new() { DailyLoginCampaignId = "event", CreatedDate = TestServer.Start });
        var morning = TestServer.Start.Date.AddDays(1).AddHours(5);
        int? DayAt(DateTime now) => data.GetLoginCalendars(player, now).SingleOrDefault()?.PendingDay?.Day;
        Assert.Equal([1, 2, 2, null], new[] { -1, 0, 1439, 1440 }.Select(minutes => DayAt(morning.AddMinutes(minutes))));
    }

    [Fact]
    public void A_month_has_its_own_days()
    {
        server.Now = TestServer.Start.AddMonths(1).Date.AddMinutes(-10);
        var march = Find(DailyLoginRewardType.Monthly)!;
        player.Ask(new ClaimDailyLoginRewardRequest(march.Campaign.Id, 31));
        server.Now += TimeSpan.FromMinutes(20);
        Assert.Equal((31, 30), (march.Days.Length, Find(DailyLoginRewardType.Monthly)!.Days.Length));
    }

    [Fact]
    public void A_link_sends_one_parcel_within_its_window()
    {
        Assert.Equal(["warm-soup"], player.Ask(new ClaimDeepLinkRewardRequest("warm-soup")).ClaimedDeepLinks);
        foreach (var key in (string[])["warm-soup", "first-snow", "cold-soup"])
            player.Refused(new ClaimDeepLinkRewardRequest(key));
        Assert.Equal(2, Assert.Single(player.Data.Inbox, message => message.Message == "reward/link/mail").Rewards.Length);
    }
}
