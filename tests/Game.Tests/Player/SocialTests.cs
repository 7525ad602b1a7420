using Quenvar.Lirra.Inbox;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.News;
using Quenvar.Lirra.Ranks;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Sharing;
using Quenvar.Lirra.Showcase;
using Quenvar.Lirra.SocialManagement;
using Quenvar.Notifications;
using Quenvar.Social;

namespace Quenvar.Tests;

/// <summary>Accounts, notices, news and the ladder, played without a window.</summary>
public sealed class SocialTests
{
    sealed class Desktop : Platform
    {
        public List<(string Title, Action Follow)> Notices { get; } = [];
        public Uri? Page { get; private set; }

        public override void Open(Uri address) => Page = address;
        public override void Notify(string title, string message, Action followed) => Notices.Add((title, followed));
    }

    static void Drag<TTarget>(TestGame game, Vector2 from, Vector2 way)
    {
        game.Until(() => game.World.Input.FindReachable().Exists(reach => reach.Target is TTarget), 10);
        game.World.Input.Press(from);
        for (var step = 1; step <= 60; step++)
        {
            game.World.Input.Move(from + way * Math.Min(1, step / 10f));
            game.World.RunFrame(1 / 60f);
        }
        game.World.Input.Release(from + way);
    }

    [Fact]
    public void A_guest_who_signs_in_with_a_used_account_chooses_between_the_two_fighters()
    {
        using var game = new TestGame().Play(Life.PastTutorial);
        var first = CurrentPlayer.Profile.PlayerId;
        game.Press("SocialButton").Press("connectToSocialnetButton").Opened<SocialFriendsListDialog>();

        SocialConnectButton.RemoveLocalPlayer();
        GameRestart.RestartGame();
        game.Press("agreeButton").Press("startGameButton").WaitFor("SocialButton");
        var guest = CurrentPlayer.Profile.PlayerId;
        Assert.NotEqual(first, guest);

        game.Press("SocialButton").Press("connectToSocialnetButton").Press("NoButton").Opened<SocialNotConnectedDialog>();
        Assert.Equal((guest, false), (PlayerFile.Read()!.PlayerID, PlatformManager.Instance.Default.IsLoggedIn));

        game.Press("connectToSocialnetButton").Press("YesButton")
            .Until(() => CurrentPlayer.Exists && CurrentPlayer.Profile.PlayerId == first);
        Assert.StartsWith(guest, FileWrapper.LoadAsString("LocalGameData/PlayerData.old"));
    }

    [Fact]
    public void A_linked_player_leaves_the_network_and_enters_it_again_without_a_new_link()
    {
        using var game = new TestGame().Play(Life.PastTutorial);
        game.Press("SettingsButton").Press("socialnetButton").Press("connectToSocialnetButton").Opened<SocialFriendsListDialog>();
        game.Press("BackButton");
        foreach (var isLoggedIn in new[] { false, true })
            game.Press("socialnetButton").Until(() => PlatformManager.Instance.IsLoggedIn(PlatformType.Socialnet) == isLoggedIn);
        Assert.True(CurrentPlayer.IsSocialLoggedIn);
    }

    [Fact]
    public void Without_the_focus_mail_and_due_reminders_are_noticed_and_lead_into_the_game()
    {
        using var game = new TestGame().Play(Life.PastTutorial);
        var (desktop, reminders, playerID) = (new Desktop(), LocalNotificationService.Instance, CurrentPlayer.Profile.PlayerId);
        game.World.Platform = desktop;
        reminders.ScheduleWithDelay(TimeSpan.Zero, "with focus", "");
        game.Until(() => reminders.LocalNotificationDataList.Count == 0);
        // Midnight has passed today.
        var tomorrow = DateTime.Today.AddDays(1);
        reminders.SchedulePeriodically(2, TimeSpan.Zero, "daily", "");
        Assert.Equal([tomorrow, tomorrow.AddDays(1)], reminders.LocalNotificationDataList.Select(daily => daily.DateTime.ToLocalTime()));

        game.World.SetFocus(false);
        reminders.ScheduleWithDelay(TimeSpan.Zero, "cancelled", "");
        reminders.CancelLocalNotification(reminders.LocalNotificationDataList[^1]);
        reminders.ScheduleWithDelay(TimeSpan.Zero, "due", "");
        game.Until(() => desktop.Notices.Count == 1);
        game.Server.Change(playerID, player => game.Server.Features.Get<Mail>().Send(player, [new() { Message = "inbox/welcome/text" }]));
        game.Until(() => desktop.Notices.Count == 2);
        Assert.Equal(["due", "push/mail/title".Get()], desktop.Notices.Select(notice => notice.Title));

        // Followed during the search for an opponent, it waits for the menu.
        var battles = BattleController.Instance;
        game.Press("BattleButton").Until(() => battles.CanAbort);
        desktop.Notices[1].Follow();
        game.Until(() => GameLocations.Instance.NotificationTargetLocation != "");
        battles.CancelMatchMaking();
        game.Opened<InboxDialog>();
        var list = game.World.FindAll<VirtualList<PlayerInboxItem>>().Single();
        Assert.Equal(5, list.Items.Count);
        game.Server.Change(playerID, player => game.Server.Features.Get<Mail>()
            .Send(player, [new() { Message = "inbox/welcome/text", EndDate = game.Server.Clock.Now.AddSeconds(3) }]));
        game.Until(() => list.Items.Count == 6);
        game.Until(() => list.Items.Count == 5);
    }

    [Fact]
    public void The_welcome_mail_leads_to_a_page_of_the_server_and_to_the_news()
    {
        var desktop = new Desktop();
        using var game = new TestGame().Play(Life.PastTutorial).GoHome();
        game.World.Platform = desktop;
        game.Press("InboxButton").Opened<InboxDialog>();
        foreach (var type in new[] { InboxItemType.Website, InboxItemType.Link })
            game.Until(() => game.World.FindAll<InboxElement>()
                .Any(row => row.Item.Type == type && row.Object.GetAllInChildren<Button>().Last().Click()));
        game.Opened<NewsDialog>();
        using var browser = new HttpClient();
        Assert.True(browser.Send(new(HttpMethod.Get, desktop.Page), TestContext.Current.CancellationToken).IsSuccessStatusCode);
    }

    [Fact]
    public void The_news_popup_comes_once_a_day_and_pages_by_arrows_and_swipes()
    {
        using var game = new TestGame().Play(Life.Rich);
        Assert.False(NewsPopup.ShouldDisplay());
        Preferences.SetString("news_popup_open_date", "2020-01-01");
        Assert.True(new NewsAutoOpen().TryOpen());
        game.Opened<NewsPopup>();
        game.Press("leftButton");
        var popup = DialogManager.Instance.GetDialogByType<NewsPopup>()!;
        Assert.Equal(NewsManager.Instance.GetPopupNews().Count - 1, popup.CurrentNewsIndex);
        Drag<TouchController>(game, new(1100, 400), new(-300, 0));
        game.Until(() => popup.CurrentNewsIndex == 0, 5);
        Assert.False(NewsPopup.ShouldDisplay());
    }

    [Fact]
    public void News_of_an_offer_open_that_product()
    {
        using var game = new TestGame().Play(Life.Rich).GoHome();
        NewsManager.PerformNewsAction(NewsManager.Instance.GetAllNews().First(news => news.Location == GameLocation.Offer));
        game.Opened<Lirra.Shop.SpecialPromotionPopup>();
    }

    [Fact]
    public void A_dragged_ladder_snaps_to_the_nearest_rank()
    {
        using var game = new TestGame().Play(Life.Rich);
        game.Press("RankInfoButton").Opened<PVPRankInfoDialog>();
        var ladder = game.World.FindAll<PVPRankIconPanel>().Single();
        var held = ladder.SelectedRank!.Rank;
        Drag<PVPRankIconPanel>(game, new(600, 300), new(900, 0));
        game.Until(() => ladder.SelectedRank.Rank != held, 10);
        Assert.Equal(held - 2, ladder.SelectedRank.Rank);
    }

    [Fact]
    public void The_menu_names_the_rating_that_the_next_rank_lacks_and_then_the_level()
    {
        using var game = new TestGame().Play(Life.Rich);
        var (user, next) = (CurrentPlayer.Profile, GameData.Current.GetPVPRankByValue(5)!);
        foreach (var (missing, text) in new[] { (1, next.PVPRatingRequire.ToText()), (0, $"Level {next.PlayerLevelRequire}") })
        {
            (user.PVPRating, user.Level) = (next.PVPRatingRequire - missing, next.PlayerLevelRequire - 1);
            CurrentPlayer.Data.RaiseUserDataChanged();
            Assert.EndsWith($"/ {text}</color>", game.Read("rating"));
        }
    }

    [Fact]
    public void The_page_of_a_shared_picture_encodes_what_is_put_into_it()
    {
        using var game = new TestGame().SignIn(Life.Fresh);
        GameData.Current.UpdateGameConfigLive(GameData.Current.GameConfigLive with { SocialShareTitle = "\"><script>" });
        var page = System.Text.Encoding.UTF8.GetString(CameraToScreenshotDialog.GetModifiedHtml(new("http://host/picture.jpg")));
        Assert.Contains("<img src=\"http://host/picture.jpg\"", page);
        Assert.DoesNotContain("<script>", page);
    }
}
