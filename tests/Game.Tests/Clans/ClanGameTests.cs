/*
 * Drives the clan screens of a running game while the server changes things behind the player's
 * back: dropped chats, kicks, declined requests, expired donations and midnight. OpenClan brings
 * the player to the clan screen with a connected chat, and AsLeader then acts on the server as the
 * leader of the same clan. Changes reach the screen over several frames, so tests wait with Until
 * before they check. The game is created with each test instance and closed by Dispose.
 */
using Quenvar.Lirra.Clans;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

/// <summary>The clan screens against the real server, when things go wrong.</summary>
public sealed class ClanGameTests : IDisposable
{
    readonly TestGame game = new();

    /// <summary>
    /// Read anew at every access, because a kick or a new sign-in replaces it; null while the
    /// player has no clan. The dialog below is likewise null when it is not open.
    /// </summary>
    static PlayerClan? Clan => ClanSystem.Instance.PlayerClan;
    static ClanDialog? Dialog => DialogManager.Instance.GetDialogByType<ClanDialog>();

    void OpenClan()
    {
        game.Play(Life.InClan).GoHome().Press("ClanButton").WaitFor("RequestButton");
        // Tests that follow with a change on the server need the connection, since the chat brings
        // the news.
        game.Until(() => Clan!.Chat.IsConnected);
    }

    /// <summary>Lets the clan's leader do something to the player.</summary>
    void AsLeader(Action<Memberships, Membership, string> act)
    {
        // The player's ID comes from the running game, whereas the leader is looked up within the
        // server's own run, so the membership is up to date when the action uses it.
        var (features, playerID) = (game.Server.Features, CurrentPlayer.Profile.PlayerId);
        game.Server.Run(() =>
        {
            var clan = features.Get<ClanRegistry>().Get(ClanBelongings.ClanID);
            act(features.Get<Memberships>(), features.Get<ClanRegistry>().GetMembership(clan, clan.Leader.PlayerID), playerID);
        });
    }

    [Fact]
    public void After_a_drop_the_text_is_kept_and_the_chat_comes_back_with_what_it_missed()
    {
        OpenClan();
        var field = Dialog!.ChatPanel.ChatInputField;
        // A record that nobody can read ends the connection.
        game.Server.Run(() =>
            game.Server.Features.Get<ChatRooms>().Send(ClanBelongings.ClanID, new JoinedEvent { ClanMemberData = null! }));
        // The role changes after the connection is gone, so the game can learn of it only when it
        // comes back.
        game.Until(() => !Clan!.Chat.IsConnected);
        AsLeader((rules, leader, playerID) => rules.ChangeRole(leader, playerID, Role.Elder));
        field.Text = "Anybody there?";
        // Sending without a connection asks the player first, and the text must survive in the
        // field.
        game.Press("ChatInputButton").Press("YesButton");
        Assert.Equal("Anybody there?", field.Text);

        game.Until(() => Clan!.Chat.IsConnected && Clan.PlayerRole == Role.Elder);
        Assert.False(Dialog.InfoPanel.EditClanButton.Visible);
        // After the reconnection Enter sends the kept text, and new text is typed at once. When
        // the sent message arrives, it must not wipe what has been typed since.
        field.Focus();
        game.World.Input.Tap(Key.Enter);
        game.World.Input.Type("Hello?");
        game.Until(() => Clan!.Chat.Messages.OfType<SayEvent>().Any(say => say.UserMessage == "Anybody there?"));
        Assert.Equal("Hello?", field.Text);
    }

    [Fact]
    public void An_unreadable_history_entry_is_skipped()
    {
        // The broken entries are reported as faults, which the test announces beforehand.
        Faults.Expect("Invalid chat event");
        game.SignIn(Life.Rich);
        // One entry has an action but no content, one is cut off after its first brace, and the
        // last is sound. Just the last may come out, so a bad entry does not spoil those after it.
        var reply = new GetPlayerClanResponse
        {
            Messages = [new("1", """{"action":"JOIN_REQUEST"}"""), new("2", "{"), ClanMessage.Of(new LeftEvent { OwnerID = "gone" })],
        };
        Assert.IsType<LeftEvent>(Assert.Single(ChatHistory.Read(reply)));
    }

    [Fact]
    public void Enter_in_a_field_founds_no_clan()
    {
        game.Play(Life.Rich).GoHome().Press("ClanButton").Press("ButtonCreate").WaitFor("MainButton");
        var form = DialogManager.Instance.GetDialogByType<ClanCreationDialog>()!.Form;
        (form.ClanName.Text, form.ClanDescription.Text) = ("The Red Spoons", "Late fights, early soup.");
        // Both fields are filled in, so an empty form cannot be what prevents the founding.
        form.ClanDescription.Focus();
        // Twenty taps over twenty frames of 0.05 seconds give a wrongly sent request a second to
        // show itself, as the loading overlay or as a clan.
        for (var i = 0; i < 20; i++)
        {
            game.World.Input.Tap(Key.Enter);
            game.World.RunFrame(0.05f);
        }
        Assert.False(LoadingOverlay.IsShowing || Clan != null);
    }

    [Fact]
    public void Leaving_the_screen_with_a_challenge_asks_and_takes_it_back()
    {
        var mate = new TestPlayer(game.Server, Life.InClan);
        OpenClan();
        // With a second person in the room no resident takes the challenge.
        _ = new TestChat(game.Server, mate);
        // No keeps both the screen and the challenge; the second attempt, through the home button,
        // answers Yes.
        game.Press("RequestButton").WaitFor("CancelChallengeButton").Press("BackButton").Press("NoButton");
        Assert.True(Clan!.FriendlyMatch.HasOwnPendingRequest);
        game.Press("HomeButton").Press("YesButton").Until(() => Dialog == null);
        // The dialog closes before the server need have handled the withdrawal, so the stored
        // challenge is polled.
        game.Until(() => game.Server.Run(documents => documents.Find<StoredClan>(ClanBelongings.ClanID)!.Challenge) == null);
    }

    [Fact]
    public void Enter_leads_to_the_chat_and_not_into_the_fight_that_a_member_offers()
    {
        OpenClan();
        AsLeader((_, leader, _) => game.Server.Features.Get<Challenges>().Post(leader, ""));
        // Enter is tapped again and again while the offer is on screen, until the focus lands in
        // the chat field. An accept button that took Enter would start the fight.
        game.WaitFor("AcceptChallengeButton").Until(() =>
        {
            game.World.Input.Tap(Key.Enter);
            return game.World.Input.Focused == Dialog!.ChatPanel.ChatInputField;
        });
        // Escape gives up the focus but must not close the screen as well.
        game.World.Input.Tap(Key.Escape);
        game.Until(() => game.World.Input.Focused == null);
        Assert.True(Clan!.FriendlyMatch.PendingRequest != null && !Dialog!.IsClosing);
    }

    [Fact]
    public void An_applicant_who_gives_up_during_a_battle_is_not_announced_after_it()
    {
        OpenClan();
        var banners = InGameNotificationManager.Instance;
        // Earlier banners have to be gone first, otherwise the final check could find one that has
        // nothing to do with the applicant.
        game.Until(() => banners.CurrentDisplayingItem == null);
        // Hidden banners stand for the battle: the application waits in the queue until they are
        // shown again.
        banners.HideAllNotifications(true);
        var applicant = new TestPlayer(game.Server, Life.Rich);
        AsApplicant((rules, account, clan) => rules.JoinOrApply(account, clan));
        game.Until(() => banners.HasNotificationInQueue);
        AsApplicant((rules, account, clan) => rules.Withdraw(account, clan.ID));
        // The game must know of the withdrawal before the banners return, or the announcement
        // would still be rightful.
        game.Until(() => Clan!.GetAnswerableJoinRequests().Count == 0);
        banners.HideAllNotifications(false);
        game.Until(() => !banners.HasNotificationInQueue);
        Assert.Null(banners.CurrentDisplayingItem);

        // Runs through AsLeader to get the clan, and finds the applicant's account inside the same
        // run.
        void AsApplicant(Action<Memberships, Account, StoredClan> act) =>
            AsLeader((rules, leader, _) => act(rules, game.Server.Documents.Find<Account>(applicant.ID)!, leader.Clan));
    }

    [Fact]
    public void A_kick_closes_the_clan_screens_with_whatever_lies_above_them()
    {
        OpenClan();
        // Leaves an open question above the clan screen, which the kick has to close too.
        game.Press("LeaveClanButton").WaitFor("YesButton");
        AsLeader((rules, leader, playerID) =>
        {
            // The player is signed out of the chat before the kick, so the game has to notice it
            // without the chat room.
            game.Server.Features.Get<ChatRooms>().On(game.Server.Documents.Find<Account>(playerID)!, new PlayerSignedOut());
            rules.Kick(leader, playerID);
        });
        game.Until(() => Dialog == null && game.World.FindButton("YesButton") == null);
        Assert.Equal((null, null, ""), (Clan, Dialog, CurrentPlayer.Profile.ClanID));
        // After a kick the player may not found or join another clan right away.
        Assert.False(ClanSystem.CheckCreateAndJoinClanCommonConditions());
    }

    [Fact]
    public void A_decline_during_absence_is_told_at_home_and_a_low_level_is_told_when_clans_open()
    {
        // The declined request lies in the account before the game starts. Telling it at home must
        // also remove it, so that it is not told again.
        game.Play(Life.PastTutorial, player => player.Data.ClanJoinRequests.Put(
            new PlayerClanJoinRequest { ClanID = "C-09", ClanName = "Picky", RequestStatus = JoinRequestStatus.Declined }));
        game.Until(() => game.World.FindAll<Label>().Any(label => label.Text == "Picky") && CurrentPlayer.Data.ClanJoinRequests.Count == 0);
        game.GoHome().Press("ClanButton").WaitFor("YesButton");
        Assert.Contains("4", game.Read("messageText"));
    }

    [Fact]
    public void A_request_that_ran_out_empty_is_told_and_cleared()
    {
        game.Play(Life.InClan, player =>
        {
            var member = game.Server.Features.Get<ClanRegistry>().FindMembership(player)!;
            game.Server.Features.Get<Donations>().Request(member, player.Data.Cards.First().GameDataID);
            // Ageing the request by 25 hours makes it run out. With the residents removed, nobody
            // can have given a card, so it ends empty.
            player.Donations.RequestTime -= TimeSpan.FromHours(25);
            member.Clan.Members.RemoveAll(other => other.IsResident);
        });
        // Confirming the message must clear the old request, since the button for a new one
        // appears.
        game.GoHome().Press("ClanButton").Press("DonationToggle").Press("YesButton").WaitFor("RequestCardButton");
    }

    [Fact]
    public void A_request_that_takes_another_s_place_gets_no_quick_clicks()
    {
        OpenClan();
        game.Press("DonationToggle").WaitFor("DonateButton");
        // Remembers the button on screen and whose request is on top, to notice when another
        // request takes that place.
        var (button, newest) = (game.World.FindButton("DonateButton")!, Clan!.DonationManager.GetOpenRequests().First().PlayerID);
        AsLeader((_, leader, _) =>
        {
            // Picks a resident who is not on top already. Clearing the old request and its time
            // lets this resident ask again at once.
            var other = leader.Clan.Members.First(member => member.IsResident && member.PlayerID != newest);
            var requester = game.Server.Features.Get<ClanRegistry>().GetMembership(leader.Clan, other.PlayerID);
            (requester.Member.DonationRequest, requester.Account.Donations.RequestTime) = (new(), default);
            game.Server.Features.Get<Donations>().Request(requester, requester.Account.Data.Cards.First().GameDataID);
        });
        game.Until(() => Clan.DonationManager.GetOpenRequests().First().PlayerID != newest);
        // The button now belongs to someone else's request, so for a moment it takes no clicks; a
        // quick second click would otherwise give to the wrong person.
        Assert.False(button.IsReachable);
        game.Until(() => button.IsReachable);
    }

    [Fact]
    public void At_midnight_the_open_screen_lets_the_player_give_cards_again()
    {
        var clock = game.Server.Clock;
        // Counts 1000 cards as given today, which uses up the day's allowance.
        game.Play(Life.InClan, player => player.Donations.Count(1000, clock.Now.Date, clock.Now.Date));
        game.GoHome().Press("ClanButton").Press("DonationToggle").Until(() => GetRemaining() == 0);
        clock.Now = clock.Now.Date.AddDays(1);
        // Moving the server's clock tells the game nothing by itself, so a request that has
        // nothing to do with donations brings the two into contact.
        game.Ask(new GetCouponDeeplinkRequest());
        game.Until(() => GetRemaining() > 0);

        // Null while the clan is not loaded. Comparing null with == 0 or > 0 gives false, so the
        // waits simply go on.
        static long? GetRemaining() => Clan?.GetCurrentPlayerClanMember()?.RemainingDailyDonation;
    }

    public void Dispose() => game.Dispose();
}
