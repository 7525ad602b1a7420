using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

/// <summary>One person alone among the residents.</summary>
public sealed class ClanResidentTests : IDisposable
{
    const string OpenClan = "C-11", PickyClan = "C-09";

    readonly TestServer server = new();
    readonly TestPlayer player;

    public ClanResidentTests() => player = server.Register(Life.Rich);

    ClanData Clan => player.Ask(new GetPlayerClan()).Clan;
    ClanMemberData Own => Clan.MembersData.Single(member => member.PlayerID == player.ID);

    void Pass(int seconds, int step = 2)
    {
        for (var passed = 0; passed < seconds; passed += step)
            server.Now += TimeSpan.FromSeconds(step);
    }

    string AskForCard()
    {
        var cardID = player.Data.Cards.First(card => card.GetGameData(server.GameData)!.Rarity == Rarity.Common).GameDataID;
        player.Ask(new RequestCardDonation(OpenClan, cardID));
        return cardID;
    }

    [Theory]
    [InlineData(9, "")]
    [InlineData(10, PickyClan)]
    public void Officers_answer_an_application_within_a_minute(int level, string clanID)
    {
        player.Edit(account => account.Data.User.Level = level).Ask(new JoinClanRequest(PickyClan));
        Pass(60);
        Assert.Equal(clanID, player.Data.User.ClanID);
        Assert.Equal(clanID == "" ? 1 : 0, player.TakePushed<DeclinedClanEvent>(DeclinedClanEvent.ActionName).Length);
    }

    [Fact]
    public void At_night_two_are_up_to_welcome_trade_and_spar()
    {
        server.Now = TestServer.Start.Date.AddHours(27);
        player.Ask(new JoinClanRequest(OpenClan));
        var chat = new TestChat(server, player);
        Assert.Equal(3, Clan.MembersData.Count(member => member.Online));
        Assert.InRange(Clan.MembersData.Count(member => member.HasCardRequest()), 2, 3);
        AskForCard();
        player.Ask(new SendFriendlySparringRequest(1, ""));
        Pass(10);
        Assert.Contains(chat.Take<SayEvent>(), say => say.Line!.Key.Contains("welcome") && say.ChatBubbleID != null);
        Assert.Empty(player.TakePushed<MatchmakingData>(MatchmakingData.ActionName));
        Pass(12);
        Assert.True(Assert.Single(player.TakePushed<MatchmakingData>(MatchmakingData.ActionName)) is { IsResident: true,
            IsFriendly: true });
        Pass(38);
        Assert.NotEmpty(Own.DonationRequest.ReceivedCards);
        Pass(540, step: 10);
        Assert.True(Own.DonationRequest.IsCardRequestComplete());
    }

    [Fact]
    public void After_a_week_away_the_request_is_full_and_the_person_an_elder()
    {
        player.Ask(new JoinClanRequest(OpenClan));
        AskForCard();
        player.SignOut();
        server.Now += TimeSpan.FromDays(7);
        player.SignIn();
        Assert.True(Own.DonationRequest.IsCardRequestComplete());
        var chat = new TestChat(server, player);
        Pass(2);
        Assert.Equal(Role.Elder, Assert.Single(chat.Take<ChangedMemberRoleEvent>()).Role);
    }

    [Fact]
    public void Up_to_eight_find_a_new_clan_and_more_follow_invitations()
    {
        var badge = ClanBadgeData.GetDefaultBadgeData(server.GameData);
        var clanID = player.Ask(new ClanCreate("Spoons") { Description = "Soup.", Badge = badge, Country = "ELL01" }).Clan.ID;
        _ = new TestChat(server, player);
        Pass(60);
        Assert.Equal(2, Clan.MembersData.Count);
        Pass(3600, step: 40);
        Assert.Equal(9, Clan.MembersData.Count);
        player.Ask(new ClanInviteRequest(player.Ask(new ClanRecommendedInviteRequest(clanID)).ClanSearchInviteItems[0].PlayerId, clanID));
        Pass(30);
        Assert.Equal(10, Clan.MembersData.Count);
    }

    public void Dispose() => server.Dispose();
}
