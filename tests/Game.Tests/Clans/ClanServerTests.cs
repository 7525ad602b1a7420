using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

/// <summary>The server's rules for clans of people.</summary>
public sealed class ClanServerTests : IDisposable
{
    readonly TestServer server = new();
    readonly TestPlayer leader;
    readonly string clanID;

    public ClanServerTests()
    {
        leader = server.Register(Life.Rich);
        clanID = leader.Ask(Create("Red Spoons")).Clan.ID;
    }

    ClanData Settings => new()
    {
        Description = "Soup.", Badge = ClanBadgeData.GetDefaultBadgeData(server.GameData), Country = GameDataCountry.InternationalCode,
    };

    ClanCreate Create(string name, ClanData? settings = null) => new(name) { Settings = settings ?? Settings };
    ClanData Clan => leader.Ask(new GetClanInfo(clanID)).Clan;
    ClanMemberData MemberOf(TestPlayer player) => Clan.MembersData.Single(member => member.PlayerID == player.ID);

    TestPlayer Join(Role role = Role.Member)
    {
        var player = server.Register(Life.Rich);
        player.Ask(new JoinClanRequest(clanID));
        if (role != Role.Member)
            leader.Ask(new ChangeMemberRoleRequest(player.ID, role));
        server.Now += TimeSpan.FromSeconds(1);
        return player;
    }

    [Fact]
    public void Founding_costs_its_price_and_refuses_what_the_form_would()
    {
        var founder = server.Register(Life.Rich);
        var gold = founder.Data.User.SoftCurrency;
        Assert.Equal(ErrorCode.DuplicateClanName, founder.Refused(Create(" red SPOONS")));
        ClanCreate[] invalid =
        [
            Create("ab"), Create(new('a', 23)), Create("<b>Bold"), Create("Fine", Settings with { Description = "" }),
            Create("Fine", Settings with { Country = "ANY" }), Create("Fine", Settings with { Type = ClanType.Any }),
            Create("Fine", Settings with { Badge = Settings.Badge with { BadgeCrest = Settings.Badge.BadgeColor } }),
        ];
        Assert.All(invalid, request => founder.Refused(request));
        server.Register(Life.PastTutorial).Edit(account => account.Data.User.SoftCurrency = 9999).Refused(Create("Too young"));
        Assert.Equal(gold - 2000, founder.Ask(Create("Fine")).User!.SoftCurrency);
        founder.Refused(Create("Second"));
    }

    [Fact]
    public void Searches_filter_and_list_the_strongest_first()
    {
        string[] Find(string name, string country, ClanType type, long? rating) =>
            [.. leader.Ask(SearchClanRequest.For(name, country, type, rating)).ClanSearch.Select(clan => clan.Name)];

        Assert.Equal(["The Loose Threads", "Ninety-nine Sheep", "Mostly Straight Hems", "Red Spoons"],
            Find("", "INTERNATIONAL", ClanType.Open, 0));
        Assert.Equal(["Iron Lanterns"], Find("LANTERN", "ANY", ClanType.Any, null));
        Assert.Empty(Find("lantern", "ANY", ClanType.Any, 1199));
        Assert.Empty(Find("lantern", "ANY", ClanType.Request, 1199));
        Assert.Equal(["Rook's Nest"], Find("", "ELL05", ClanType.Any, 9999));
    }

    [Fact]
    public void Applications_are_withdrawn_declined_and_accepted()
    {
        var (chat, member, applicant) = (new TestChat(server, leader), Join(), server.Register(Life.Rich));
        leader.Ask(new ClanEdit(clanID) { Settings = Settings with { Type = ClanType.Request } });
        applicant.Ask(new JoinClanRequest(clanID));
        applicant.Ask(new CancelClanRequest(clanID));
        leader.Refused(new AcceptClanRequest(clanID, applicant.ID));

        applicant.Ask(new JoinClanRequest(clanID));
        leader.Refused(new RemoveActivityMessage(clanID, chat.Take<JoinRequestEvent>()[^1].MessageID!));
        member.Refused(new DeclineClanRequest(applicant.ID));
        applicant.SignOut();
        leader.Ask(new DeclineClanRequest(applicant.ID));
        Assert.Equal(JoinRequestStatus.Declined, Assert.Single(applicant.SignIn().ClanJoinRequests).RequestStatus);

        applicant.Ask(new JoinClanRequest("C-04"));
        Assert.Equal(JoinClanRequestResult.Sent, applicant.Ask(new JoinClanRequest(clanID)).Status);
        leader.Ask(new AcceptClanRequest(clanID, applicant.ID));
        Assert.Equal(clanID, Assert.Single(applicant.TakePushed<JoinedClanEvent>(JoinedClanEvent.ActionName)).MemberData.ClanID);
        Assert.Empty(applicant.Data.ClanJoinRequests);
        Assert.Empty(server.Server.Run(documents => documents.Find<StoredClan>("C-04")!.Applications));
    }

    [Fact]
    public void An_invitation_is_one_link_and_opens_the_door_once()
    {
        var guest = server.Register(Life.Rich);
        Join().Refused(new ClanInviteRequest(guest.ID, clanID));
        leader.Ask(new ClanEdit(clanID) { Settings = Settings with { Type = ClanType.Closed } });
        leader.Refused(new ClanInviteRequest(guest.ID, clanID));
        leader.Ask(new ClanEdit(clanID) { Settings = Settings with { Type = ClanType.Request } });
        Assert.Equal(guest.ID, Assert.Single(leader.Ask(new ClanSearchInviteRequest(guest.ID)).ClanSearchInviteItems).PlayerId);
        leader.Ask(new ClanInviteRequest(guest.ID, clanID));
        leader.Ask(new ClanInviteRequest(guest.ID, clanID));
        Assert.Single(guest.Data.Inbox, message => message.SenderClanId == clanID);
        Assert.Equal(JoinClanRequestResult.Joined, guest.Ask(new JoinClanRequest(clanID)).Status);

        guest.SignOut();
        leader.Ask(new KickMemberRequest(guest.ID));
        Assert.Single(guest.SignIn().Inbox, message => message.Message == "clans/kick/inbox-message");
        guest.Refused(new JoinClanRequest(clanID));
        server.Now += TimeSpan.FromHours(1);
        Assert.Equal(JoinClanRequestResult.Sent, guest.Ask(new JoinClanRequest(clanID)).Status);
    }

    [Fact]
    public void Roles_decide_who_may_promote_and_kick_and_the_lead_passes_on()
    {
        // After the first cup: a clan that is registered for one keeps its members.
        server.Now += TimeSpan.FromDays(3);
        var (member, other, elder, first, second) = (Join(), Join(), Join(Role.Elder), Join(Role.CoLeader), Join(Role.CoLeader));
        first.Refused(new ChangeMemberRoleRequest(second.ID, Role.Member));
        first.Refused(new ChangeMemberRoleRequest(elder.ID, Role.CoLeader));
        leader.Refused(new ChangeMemberRoleRequest(elder.ID, Role.Leader));
        leader.Refused(new ChangeMemberRoleRequest(member.ID, (Role)(-1)));
        elder.Refused(new KickMemberRequest(first.ID));
        elder.Refused(new ClanEdit(clanID) { Settings = Settings });
        elder.Ask(new KickMemberRequest(member.ID));
        Assert.Equal("", Assert.Single(member.TakePushed<LeaveClanResult>(LeaveClanResult.KickedEvent)).User!.ClanID);
        elder.Refused(new KickMemberRequest(other.ID));

        Assert.Equal([Role.Leader, Role.CoLeader],
            leader.Ask(new ChangeMemberRoleRequest(second.ID, Role.Leader)).ClanMembers.Select(one => one.Role));
        second.Ask(new LeaveClanRequest());
        Assert.Equal(Role.Leader, MemberOf(leader).Role);

        server.Server.Run(() =>
            server.Server.Documents.Find<StoredClan>(clanID)!.Data = Settings with { ID = clanID, TournamentID = "cup" });
        Assert.Equal(ErrorCode.CannotKick, leader.Refused(new KickMemberRequest(other.ID)));
    }

    [Fact]
    public void The_last_member_ends_the_clan_and_frees_its_name()
    {
        leader.Ask(new LeaveClanRequest());
        Assert.Equal(ErrorCode.NotFound, leader.Refused(new GetClanInfo(clanID)));
        server.Register(Life.Rich).Ask(Create("Red Spoons"));
    }

    [Fact]
    public void Donations_keep_every_limit_and_are_claimed_once()
    {
        var (donor, second) = (Join(), Join());
        var card = leader.Data.Cards.First(one => one.GetGameData(server.GameData)!.Rarity == Rarity.Common);
        var wanted = leader.Ask(new RequestCardDonation(clanID, card.GameDataID)).RequesterClanMemberData.DonationRequest;
        var (half, gold) = (wanted.GetMaximumAmountPerDonor(), donor.Data.User.SoftCurrency);
        SendCardDonation Give(int amount) => new(clanID, leader.ID, amount);
        void Stock(TestPlayer player, int copies) => player.Edit(account => account.Data.Cards.Find(card.GameDataID)!.Amount = copies);

        leader.Refused(Give(1));
        leader.Refused(new ClaimDonation(clanID));
        Stock(donor, 1);
        Assert.All([-1, 0, 2], amount => donor.Refused(Give(amount)));
        Stock(donor, 99);
        donor.Refused(Give(half + 1));
        var reply = donor.Ask(Give(half));
        Assert.Equal((gold + 10 * half, 99 - half, half),
            (reply.User!.SoftCurrency, reply.DonatedCard.Amount, reply.DonorClanMemberData.DonationSentPerWeek));

        Stock(second, 99);
        second.Edit(account => account.Donations.Count(999, TestServer.Start.Date, TestServer.Start.Date)).Refused(Give(1));
        server.Now += TimeSpan.FromHours(12);
        second.Ask(Give(wanted.CardRequestAmount - half));
        Assert.Equal(card.Amount + wanted.CardRequestAmount, leader.Ask(new ClaimDonation(clanID)).ClaimedCard.Amount);
        leader.Refused(new ClaimDonation(clanID));
        leader.Refused(new RequestCardDonation(clanID, card.GameDataID));

        // Who leaves a clan gets the cards donated so far, and has to wait for the next request in another clan too.
        donor.Ask(new RequestCardDonation(clanID, card.GameDataID));
        second.Ask(new SendCardDonation(clanID, donor.ID, 1));
        Assert.Equal(100 - half, donor.Ask(new LeaveClanRequest()).ClaimedCard!.Amount);
        server.Now += TimeSpan.FromHours(1);
        donor.Ask(new JoinClanRequest("C-03"));
        donor.Refused(new RequestCardDonation("C-03", card.GameDataID));
    }

    [Fact]
    public void The_chat_stamps_cuts_and_limits_messages_and_is_for_members_only()
    {
        var member = Join();
        var (hearing, speaking) = (new TestChat(server, leader), new TestChat(server, member));
        Assert.False(speaking.Send(new ChatJoinRoomRequest("C-01")));
        var forged = new SayEvent { UserMessage = new('a', 300), OwnerID = leader.ID, Role = Role.Leader, ChatBubbleID = "none",
            Line = new("key") };
        Assert.True(speaking.Send(new ChatSayRequest(clanID, forged)));
        var heard = Assert.Single(hearing.Take<SayEvent>());
        Assert.Equal((member.ID, Role.Member, 200, null), (heard.OwnerID, heard.Role, heard.UserMessage.Length, heard.Line));
        Assert.Equal(member.Data.GetActiveChatBubble()!.CosmeticID, heard.ChatBubbleID);

        Assert.Equal(5, Enumerable.Range(0, 8).Count(_ => speaking.Say("again")));
        server.Now += TimeSpan.FromSeconds(10);
        Assert.True(speaking.Say(ContentFiles.ReadLines("text/BadWords/Blacklist.txt").First()));
        Assert.Matches(@"^\*+$", hearing.Take<SayEvent>()[^1].UserMessage);
        Assert.Equal(7, leader.Ask(new GetPlayerClan()).Messages.Length);

        // An emoticon must be in a slot.
        server.Now += TimeSpan.FromSeconds(10);
        bool Show(PlayerEmoticon emoticon) =>
            speaking.Send(new ChatSayRequest(clanID, new() { UserMessage = "text", EmoticonID = emoticon.CosmeticID }));
        var placed = member.Data.Emoticons.First(emoticon => emoticon.IsActive);
        Assert.True(Show(placed));
        var shown = hearing.Take<SayEvent>()[^1];
        Assert.Equal((placed.CosmeticID, ""), (shown.EmoticonID, shown.UserMessage));
        Assert.False(Show(new() { CosmeticID = server.GameData.Emoticons[^1].ID }));

        member.Ask(new LeaveClanRequest());
        speaking.Take<SayEvent>();
        Assert.False(speaking.Say("still here?"));
        Assert.True(hearing.Say("secret"));
        Assert.Empty(speaking.Take<SayEvent>());
    }

    [Fact]
    public void The_first_to_accept_spars_and_the_result_is_told_once()
    {
        var (first, second) = (Join(), Join());
        var (chat, own) = (new TestChat(server, second), new TestChat(server, leader));
        bool Accept(TestPlayer player) => player.Ask(new AcceptFriendlySparringRequest(1)).Accepted;

        leader.Ask(new SendFriendlySparringRequest(1, "eu"));
        first.Refused(new SendFriendlySparringRequest(1, "eu"));
        server.Now += TimeSpan.FromSeconds(120);
        Assert.False(Accept(first));

        leader.Ask(new SendFriendlySparringRequest(1, "eu"));
        own.Drop();
        Assert.Single(chat.Take<CancelFriendlySparringEvent>());

        leader.Ask(new SendFriendlySparringRequest(1, "eu"));
        Assert.Equal((false, true, false), (Accept(leader), Accept(first), Accept(second)));
        Assert.Equal("Red Spoons",
            Assert.Single(first.TakePushed<MatchmakingData>(MatchmakingData.ActionName)).OpponentData.ClanInfo!.Name);
        server.Fight(first.Account.Match!.RoomID, first, leader);
        first.Ask(new EndFriendlyMatchRequest(leader.ID, (int)BattleWinState.Win));
        leader.Ask(new EndFriendlyMatchRequest(first.ID, (int)BattleWinState.Lose));
        Assert.Equal(first.ID, Assert.Single(chat.Take<FriendlySparringResultEvent>()).OwnerID);
    }

    public void Dispose() => server.Dispose();
}
