using Quenvar.Lirra.Clans;
using Quenvar.Lirra.Inbox;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;
using Quenvar.Notifications;
using Script = System.Collections.Generic.IEnumerable<System.Func<bool>>;

namespace Quenvar.Tests;

/// <summary>Two people in one clan, each pressing the buttons of a game of their own.</summary>
public sealed class ClanTogetherTests : IDisposable
{
    readonly LocalServer server = Sandbox.StartServer(TestFolders.Create());
    readonly Company company;
    string guestID = "";

    public ClanTogetherTests()
    {
        // Nobody who is online can be kicked during a boss fight.
        while (server.Run(_ => new ClanData().IsInEvent(server.Content.Data, server.Clock.Now)))
            server.Clock.Shift += TimeSpan.FromHours(6);
        company = new(server);
    }

    static PlayerClan? Clan => ClanSystem.Instance.PlayerClan;
    static ClanDialog Dialog => DialogManager.Instance.GetDialogByType<ClanDialog>()!;
    static ClanMemberData Own => Clan!.GetCurrentPlayerClanMember()!;
    static ClanMemberData Other => Clan!.Members.Single(member => member != Own);

    static Func<bool> Hears(string text) => () => Clan!.Chat.Messages.OfType<SayEvent>().Any(say => say.UserMessage == text);

    void Play(Func<TestGame, Script> leader, Func<TestGame, Script> guest)
    {
        company.Join("leader", game => Found(game).Concat(leader(game)), Life.Rich);
        company.Join("guest", game => FollowInvitation(game).Concat(guest(game)), Life.Rich);
        company.Run(seconds: 240);
    }

    Script Found(TestGame game)
    {
        var badge = ClanBadgeData.GetDefaultBadgeData(GameData.Current);
        ClanSystem.Instance.CreateClan(new("Spoons") { Description = "Soup.", Badge = badge, Country = "ELL01", Type = ClanType.Request });
        yield return () => Clan != null && guestID != "";
        // No resident comes uninvited a second time.
        server.Run(() => server.Features.Get<ClanRegistry>().Get(Clan!.Data.ID).Residents.Visitors
            .UnionWith(server.Features.Get<Residents>().All.Select(resident => resident.ID)));
        yield return game.Clicks("InviteButton");
        yield return () => game.World.FindAll<ClanSearchInviteItem>()
            .Any(row => row.Item.PlayerId == guestID && row.Object.GetAllInChildren<Button>().Any(button => button.Click()));
        yield return game.Clicks("closeButton");
        yield return () => Clan!.GetOnlinePlayersCount() == 2;
        yield return PlayerActions.IsOpened<ClanDialog>;
    }

    Script FollowInvitation(TestGame game)
    {
        guestID = CurrentPlayer.Profile.PlayerId;
        yield return () => CurrentPlayer.Data.Inbox.Any(message => message.Tag == InboxTag.Clan);
        yield return game.Clicks("InboxButton");
        yield return PlayerActions.IsOpened<InboxDialog>;
        yield return () => game.World.FindAll<InboxElement>()
            .Any(row => row.Item.Tag == InboxTag.Clan && row.Object.GetAllInChildren<Button>().Last().Click());
        yield return game.Clicks("JoinClanRequestButton");
        yield return game.Clicks("YesButton");
        yield return () => Clan?.Chat.IsConnected == true && Clan.GetOnlinePlayersCount() == 2;
        yield return PlayerActions.IsOpened<ClanDialog>;
    }

    static Script Say(TestGame game, string text)
    {
        Dialog.ChatPanel.ChatInputField.Text = text;
        yield return game.Clicks("ChatInputButton");
        yield return () => !Clan!.Chat.IsPosting;
    }

    static Script Manage(TestGame game, string button)
    {
        yield return game.Clicks("EditButton");
        yield return game.Clicks(button);
        yield return game.Clicks("YesButton");
    }

    [Fact]
    public void They_chat_trade_pass_the_lead_and_one_is_kicked()
    {
        Play(Leader, Guest);

        static Script Leader(TestGame game)
        {
            foreach (var wait in Enumerable.Range(1, 7).SelectMany(number => Say(game, $"Soup {number}")))
                yield return wait;
            Assert.Equal("Soup 7", Dialog.ChatPanel.ChatInputField.Text);
            yield return game.Clicks("YesButton");

            yield return game.Clicks("DonationToggle");
            yield return game.Clicks("DonateButton");
            yield return () => Own.DonationSentPerWeek == 1;

            yield return game.Clicks("MemberToggle");
            foreach (var role in new[] { Role.Elder, Role.CoLeader, Role.Leader })
            {
                foreach (var wait in Manage(game, "clans/edit-member-popup/promote-button".Format(role.GetName())))
                    yield return wait;
                yield return () => Clan == null || Other.Role == role;
            }
            yield return () => Clan == null;
            yield return PlayerActions.IsOpened<MainMenuDialog>;
            Assert.False(ClanSystem.CheckCreateAndJoinClanCommonConditions());
        }

        static Script Guest(TestGame game)
        {
            yield return Hears("Soup 6");
            var card = CurrentPlayer.Data.Cards.First(one => one.Amount > 0 && one.GetGameData().Rarity == Rarity.Common);
            Clan!.DonationManager.Request(card.GameDataID, () => { });
            yield return () => Own.DonationRequest.GetTotalCardReceivedAmount() == 1;
            Assert.Contains(LocalNotificationService.Instance.AskSources(), reminder => reminder.Data == GameLocation.CardDonation.Value);

            yield return () => (Own.Role, Other.Role) == (Role.Leader, Role.CoLeader);
            Assert.True(Dialog.InfoPanel.EditClanButton.Visible);
            yield return game.Clicks("MemberToggle");
            foreach (var wait in Manage(game, "clans/edit-member-popup/kick-button".Get()))
                yield return wait;
            yield return () => Clan!.Members.Count == 1;
            Assert.False(Hears("Soup 7")());
        }
    }

    [Fact]
    public void A_challenge_lapses_and_the_next_is_fought_with_the_weapon_that_was_just_chosen()
    {
        var (isSeen, isLate, hasLapsed) = (false, false, false);
        WeaponType? chosen = null;
        Play(Leader, Guest);

        Script Leader(TestGame game)
        {
            yield return game.Clicks("RequestButton");
            yield return () => isSeen && Clan!.FriendlyMatch.HasOwnPendingRequest;
            server.Clock.Shift += TimeSpan.FromSeconds(GameData.Current.GameConfigLive.FriendlyMatchExpiration);
            isLate = true;
            // Any reply sets a game's clock.
            InboxManager.FetchMessages();
            yield return () => Clan!.FriendlyMatch.PendingRequest == null && hasLapsed;
            var presets = CurrentPlayer.PresetManager;
            chosen = presets.ActivePreset.WeaponType == WeaponType.GreatWeapon ? WeaponType.LongSword : WeaponType.GreatWeapon;
            presets.ChangePresetByWeaponType(chosen);
            yield return game.Clicks("RequestButton");
            foreach (var wait in Fight(game))
                yield return wait;

            yield return game.Clicks("LeaveClanButton");
            // The first question is about the cup, which runs or still pays its rewards.
            yield return game.Clicks("YesButton");
            yield return game.Clicks("YesButton");
            yield return () => Clan == null;
            Assert.Equal(Role.Leader, Assert.Single(Dialog.Clan.Members).Role);
        }

        Script Guest(TestGame game)
        {
            yield return () => isSeen = game.World.FindButton("AcceptChallengeButton") != null;
            yield return () => isLate;
            InboxManager.FetchMessages();
            yield return () => hasLapsed = game.World.FindButton("RequestButton") != null;
            MatchmakingData? match = null;
            using var listening = BackendService.Instance.Listen<MatchmakingData>(MatchmakingData.ActionName, pushed => match = pushed);
            yield return game.Clicks("AcceptChallengeButton");
            foreach (var wait in Fight(game))
                yield return wait;
            var weapon = match!.OpponentData.Equipments.Select(piece => piece.GetGameData()).OfType<GameDataEquipmentWeapon>().Single();
            Assert.Equal(chosen, weapon.WeaponType);
            yield return () => Clan!.PlayerRole == Role.Leader && Clan.Members.Count == 1;
        }

        static Script Fight(TestGame game)
        {
            yield return () => Clan!.FriendlyMatch.PlayedFriendlyMatch;
            Company.EndRoundsEarly(step: 50);
            yield return game.Clicks("resultNextButton");
            yield return PlayerActions.IsOpened<ClanDialog>;
            yield return () => Clan!.Chat.Messages.OfType<FriendlySparringResultEvent>().Count() == 1;
        }
    }

    public void Dispose()
    {
        company.Dispose();
        server.Dispose();
    }
}
