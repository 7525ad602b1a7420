using System.Text.RegularExpressions;
using Quenvar.Json;
using Quenvar.Lirra.Server;

namespace Quenvar.Tests;

/// <summary>Mail, referral codes, push messages, career figures and watched matches on the server.</summary>
public sealed class InboxTests
{
    static string Find(TestPlayer player, InboxItemType type) => player.Data.Inbox.First(message => message.Type == type).MessageID;

    [Fact]
    public void A_parcel_is_claimed_once_and_never_deleted_and_expired_mail_goes_but_rewards_are_offered_for_a_year()
    {
        using var server = new TestServer();
        var player = server.Register();
        Assert.Equal(Enum.GetValues<InboxItemType>(), player.Data.Inbox.Select(message => message.Type).Order());
        var (parcel, text, gold) = (Find(player, InboxItemType.Reward), Find(player, InboxItemType.Text), player.Data.User.SoftCurrency);
        player.Refused(new InboxDeleteRequest(parcel));
        player.Refused(new InboxClaimRequest(text));
        Assert.Equal(gold + 200, player.Ask(new InboxClaimRequest(parcel)).User!.SoftCurrency);
        player.Refused(new InboxClaimRequest(parcel));
        player.Ask(new InboxDeleteRequest(text));
        Assert.Equal(2, player.Ask(new InboxFetchRequest()).Messages.Length);

        var late = server.Register();
        server.Now += TimeSpan.FromDays(31);
        late.Refused(new InboxClaimRequest(Find(late, InboxItemType.Reward)));
        Assert.True(Assert.Single(late.SignIn().Inbox).IsAvailable(server.Now));
        server.Now += TimeSpan.FromDays(365);
        Assert.Empty(late.SignIn().Inbox);
    }

    [Fact]
    public void Equipment_waits_in_the_inbox_until_there_is_room_and_counts_as_found()
    {
        using var server = new TestServer();
        var (player, piece) = (server.Register(), server.GameData.EquipmentArmors[0]);
        var parcel = Find(player, InboxItemType.Reward);
        player.Edit(account =>
        {
            account.Data.Inbox.Find(parcel)!.Rewards = [new(RewardType.Equipment, piece.ID, 1)];
            while (account.Data.GetInventoryFreeSpace(server.GameData) > 0)
                account.Data.Equipments.Add(EquipmentMaker.Make(server.GameData, piece, player.ID));
        });
        player.Refused(new InboxClaimRequest(parcel));
        var owned = player.Data.Equipments.Count;
        player.Ask(new SellEquipmentRequest(player.Data.Equipments[^1].EquipmentDbId));
        player.Ask(new InboxClaimRequest(parcel));
        Assert.Equal(owned + 1, player.Data.PlayerStats.Stats.EquipmentFound);
    }

    [Fact]
    public void A_code_needs_a_linked_account_and_mails_both_sides_and_the_welcome_text_names_a_good_one()
    {
        using var server = new TestServer();
        var (inviter, invitee) = (server.Register(), server.Register());
        inviter.Ask(new SendDeviceInfo("token", "machine", "lirra"));
        var code = inviter.Data.User.ReferralCode;
        invitee.Refused(new ReferralUserRequest(code));
        invitee.Ask(new LinkAccountRequest("invitee", "secret"));
        Assert.Equal(ReferralUserRequest.UnknownCode, (int)invitee.Refused(new ReferralUserRequest(invitee.Data.User.ReferralCode)));
        invitee.Ask(new ReferralUserRequest(code.ToLowerInvariant()));
        invitee.Refused(new ReferralUserRequest(code));
        Assert.All([inviter, invitee], side => Assert.Single(side.TakePushed<InboxMessageEvent>(InboxMessageEvent.ActionName)));
        Assert.Equal([invitee.ID], inviter.TakePushed<PlayerResponse>(ReferralUserRequest.InviteeEvent).Single().User!.ReferralInviteeIDs);
        Assert.Equal(GameLocation.Inbox, inviter.TakePushed<PushMessageEvent>(PushMessageEvent.ActionName).Single().Location);
        Assert.Empty(invitee.TakePushed<PushMessageEvent>(PushMessageEvent.ActionName));

        inviter.Ask(new LinkAccountRequest("inviter", "secret"));
        var welcome = server.Server.Content.GetTexts("en").Table["inbox/welcome/text"];
        Assert.Equal("P-001", inviter.Ask(new ReferralUserRequest(Regex.Match(welcome, "[A-Z]{4,}").Value)).User!.ReferralInviter);
    }

    [Fact]
    public void The_last_ten_machines_are_kept_and_hear_of_a_cup_once()
    {
        using var server = new TestServer();
        var player = server.Register();
        for (var machine = 0; machine < 12; machine++)
            player.Ask(new SendDeviceInfo("token", $"{machine}", "lirra"));
        var devices = player.Ask(new SendDeviceInfo("new token", "5", "lirra")).DeviceInfoArray;
        Assert.Equal("2 3 4 6 7 8 9 10 11 5", string.Join(' ', devices.Select(device => device.DeviceID)));

        server.Now = server.GameData.TournamentDataLiveOps.Select(cup => cup.StartDate).Where(start => start > server.Now).Min();
        server.Now += TimeSpan.FromSeconds(1);
        Assert.Equal(GameLocation.TournamentOverview, player.TakePushed<PushMessageEvent>(PushMessageEvent.ActionName).Single().Location);
    }

    [Fact]
    public void Only_rounds_won_with_little_life_left_are_close_calls()
    {
        using var server = new TestServer();
        var player = server.Register();
        player.Report(new MatchEnded(MatchKind.Ranked, BattleWinState.Win, new()
        {
            RoundResults = [BattleWinState.Win, BattleWinState.Lose, BattleWinState.Win], HPRemaining = [.05f, 0, .5f],
        }));
        Assert.Equal(1, player.Data.PlayerStats.Stats.CloseCall);
    }

    [Fact]
    public void A_spectator_finds_the_rounds_of_the_host_in_his_history()
    {
        using var server = new TestServer();
        var (host, guest, spectator) = (server.Register(), server.Register(), server.Register());
        var limit = server.GameData.GameConfigLive.MatchesRecordedLimit;
        server.Server.Run(() => server.Server.Documents.FindOrAdd<MatchHistory>(spectator.ID).Matches
            .AddRange(Enumerable.Range(0, limit).Select(number => new MatchResult { RoomID = $"own {number}" })));
        var match = new OpenMatch(MatchKind.Custom);
        host.Edit(account =>
            server.Server.Features.Get<MatchMaker>()
                .Start(account, server.Server.Documents.Find<Account>(guest.ID)!, match, 0, spectator.ID));
        var fighters = new[] { host, guest }.ToDictionary(side => side.ID, side => new { Player = MatchMaker.Describe(side.Account) });
        var round = JsonText.Write(new { replayData = fighters });
        host.Refused(new UploadReplayRequest(guest.ID, match.RoomID, 0, round));
        server.Fight(match.RoomID, host, guest);
        host.Ask(new UploadReplayRequest(guest.ID, match.RoomID, 0, round) { RoundWin = (int)BattleWinState.Win });
        guest.Ask(new UploadReplayRequest(host.ID, match.RoomID, 0, round) { RoundWin = (int)BattleWinState.Lose });
        host.Ask(new EndPVPMatchRequest(new() { RoundsWins = 2 }) { IsCustomMatch = 1, RoomID = match.RoomID });

        var history = spectator.Ask(new MatchHistoryRequest()).MatchResults;
        Assert.Equal(limit + 1, history.Length);
        var watched = history[0];
        Assert.Equal((ReplayType.Observer, host.ID, BattleWinState.Win), (watched.ReplayType, watched.ReplayOwnerID, watched.WinState));
        Assert.Equal(round, Assert.Single(spectator.Ask(new MatchReplayRequest(match.RoomID)).Replay).ReplayData);
    }
}
