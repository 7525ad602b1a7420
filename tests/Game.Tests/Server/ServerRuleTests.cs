using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

public sealed class ServerRuleTests : IDisposable
{
    readonly TestServer server = new();

    public void Dispose() => server.Dispose();

    [Theory]
    [InlineData(0, "2027-03-07 23:59", "2027-03-07 00:00", "2027-03-01 00:00")]
    [InlineData(0, "2027-03-08 00:00", "2027-03-08 00:00", "2027-03-08 00:00")]
    [InlineData(5, "2027-03-08 04:59", "2027-03-07 05:00", "2027-03-01 05:00")]
    public void Days_and_weeks_begin_at_the_reset_hour(int resetHour, DateTime now, DateTime day, DateTime week)
    {
        var data = new GameData { GameConfig = new() { LimitResetTime = resetHour } };
        Assert.Equal((day, week), (data.GetDayStart(now), data.GetWeekStart(now)));
    }

    [Theory]
    [InlineData(-13), InlineData(-500_000), InlineData(2), InlineData(40 * 24)]
    public void A_start_with_a_wrong_clock_takes_nothing_and_pays_nothing_twice(int hoursOff)
    {
        var player = server.Register(Life.Rich).Edit(account => account.Data.SeasonPassProgression.IsPremiumTierUnlocked = true);
        player.Ask(new GetFreeLootBoxRequest());
        foreach (var machineTime in new[] { TestServer.Start.AddHours(hoursOff), TestServer.Start.AddMinutes(1) })
        {
            var latest = new[] { server.Now, machineTime }.Max();
            player = server.Restart(machineTime, player);
            Assert.Equal(latest, server.Now);
        }

        var data = player.Data;
        Assert.Contains(data.Inbox, message => message.Rewards.Length > 0);
        // 40 days end the season and the calendar, and bring a new box.
        if (hoursOff < 24)
        {
            Assert.Equal((true, true), (data.SeasonPassProgression.IsPremiumTierUnlocked, data.DailyLoginRewards.Has("DL-new")));
            player.Refused(new GetFreeLootBoxRequest());
        }
        else
        {
            player.Ask(new GetFreeLootBoxRequest());
        }
        // Time goes by between two starts, also while the server is ahead.
        player = server.Restart(TestServer.Start.AddDays(3), player);
        player.Ask(new GetFreeLootBoxRequest());
    }

    [Fact]
    public void A_grant_resolves_boxes_and_sets_and_the_authored_rewards_all_give_something()
    {
        var (player, reply) = (server.Register(), new RewardResponseData());
        RewardData[] rewards = [new(RewardType.LootBox, "", 2) { Category = LootBoxCategory.Tournament }, new(RewardType.Skin, "SS-cup")];
        player.Edit(account => server.Server.Features.Get<Grants>().Give(account, rewards, reply));

        var box = server.GameData.GetGameDataLootBoxByCategoryAndRank(LootBoxCategory.Tournament, 1)!;
        Assert.Equal(2, player.Data.LootBoxes.Count(owned => owned.LootBoxGameDataID == box.Id));
        Assert.All(server.GameData.EquipmentSkinSets.Single(set => set.ID == "SS-cup").Skins, id =>
            Assert.True(player.Data.EquipmentSkins.Has(id)));
        Assert.Empty(server.Server.Run(_ => server.Server.Features.Get<RewardCheck>().CheckContent().ToArray()));
    }

    [Fact]
    public void A_refusal_names_a_text_and_takes_nothing()
    {
        var player =
            server.Register().Edit(account => (account.Data.User.EnergyStartTime, account.Data.User.ExtraEnergy) = (server.Now, 1));
        Assert.Equal(ErrorCode.BadRequest,
            player.Refused(new StartCampaignMatchRequest(server.GameData.CampaignChapterDataArray[0].ChapterID)));
        Assert.Equal(1, player.Data.User.ExtraEnergy);
    }

    [Fact]
    public void Mail_is_pushed_and_a_full_inbox_keeps_its_rewards()
    {
        var player = server.Register();
        Send(new() { Message = "parcel", Rewards = [new(RewardType.SoftCurrency, Amount: 5)] });
        Assert.Equal(InboxItemType.Reward, player.TakePushed<InboxMessageEvent>(InboxMessageEvent.ActionName).Last().AddedMessage.Type);

        var limit = server.GameData.GameConfig.InboxMessageLimit;
        for (var i = 0; i < limit; i++)
            Send(new() { Message = "text" });
        Assert.Equal(limit, player.Data.Inbox.Count);
        Assert.Contains(player.Data.Inbox, message => message.Message == "parcel");
        Assert.NotEmpty(player.TakePushed<NoData>(InboxMessageEvent.RefreshActionName));

        void Send(PlayerInboxItem message) => player.Edit(account => server.Server.Features.Get<Mail>().Send(account, [message]));
    }

    [Fact]
    public void The_calendar_pushes_what_it_adds_to_the_game_data()
    {
        var player = server.Register();
        var known = server.GameData.LuckyHourDataArray;
        server.Now += TimeSpan.FromDays(2);
        var pushed = Assert.Single(player.TakePushed<UpdatedData<LuckyHourData[]>>(LiveOpsEvent.LuckyHours));
        Assert.Equal(server.GameData.LuckyHourDataArray.Except(known), pushed.Data);
        Assert.Empty(player.TakePushed<UpdatedData<GameConfigLive>>(LiveOpsEvent.GameConfig));

        var hour = pushed.Data![0];
        Assert.Equal(hour.Multiplier, server.GameData.GetLuckyMultiplier(hour.LuckyHourType!, hour.StartDate));
        Assert.Equal(1, server.GameData.GetLuckyMultiplier(hour.LuckyHourType!, hour.EndDate));

        var open = server.GameData.Snapshot();
        server.Now += TimeSpan.FromDays(100);
        open.UpdateEvents(Assert.Single(player.TakePushed<UpdatedData<EventCalendar>>(LiveOpsEvent.Events)).Data!);
        Assert.Equal(server.GameData.GetRunningSeason(server.Now)!.SeasonID, open.GetRunningSeason(server.Now)?.SeasonID);
        Assert.Equal(GetNextCup(server.GameData)!.TournamentID, GetNextCup(open)?.TournamentID);

        TournamentDataLiveOps? GetNextCup(GameData data) => data.TournamentDataLiveOps.GetNext(server.Now);
    }
}
