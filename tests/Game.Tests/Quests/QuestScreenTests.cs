using Quenvar.Lirra.Clans;
using Quenvar.Lirra.LootBoxes;
using Quenvar.Lirra.Quests;
using Quenvar.Lirra.Ranks;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Shop;
using Quenvar.Lirra.Showcase;
using Quenvar.Notifications;

namespace Quenvar.Tests;

public sealed class QuestScreenTests
{
    static BaseDialog? Top => DialogManager.Instance.GetTopDialog();

    [Fact]
    public void Descriptions_are_filled_from_the_quest()
    {
        using var game = new TestGame().Play(Life.PastTutorial);
        (string Text, string Value, string Expected)[] cases =
        [
            ("{value1} and {value1}, {value2,other}", "", "1,500 and 1,500, 45"),
            ("{value3,weaponType}", "weapon_great", "great weapon"),
            ("{value3,cardType}", "card_type_Support", "support"),
            ("{value3,cardName}", "LS-AT-005", "Anvil Cut"),
            ("{ value1 } {value12}", "", "{ value1 } {value12}"),
        ];
        foreach (var (text, value, expected) in cases)
        {
            LocalizationManager.Instance.SetLocalizationValue("test", text);
            var quest = new GameDataQuest { LocalizationDesc = "test", QuestTypeAmount = 1500, QuestObjectiveAmount = "45" };
            Assert.Equal(expected, QuestDescriptionGenerator.GetDescriptionByGameData(quest with { QuestObjectiveValue = value }));
        }
    }

    [Fact]
    public void A_lucky_claim_in_the_menu_counts_in_two_steps_and_one_at_the_limit_goes_straight_to_the_box()
    {
        using var game = new TestGame();
        game.Server.Clock.Now = game.Server.Clock.Now.Date.AddHours(18.5);
        game.Play(Life.Rich, player => player.Data.Quests[2].UnlockedTime = game.Server.Clock.Now);
        game.GoHome().Press("questInfoTrigger").Hasten(() => Top is QuestClaimXPRewardDialog { IsOpened: true });
        var profile = CurrentPlayer.Profile;
        var reached = $"{(profile.XP - GameData.Current.GetMinimumXPRequireToLevelUp(profile.Level)).ToText()} /";
        game.Hasten(() => game.Read("xpAmount").StartsWith(reached, StringComparison.Ordinal));
        Assert.Contains("320 XP", game.Read("xpGain"));
        game.Hasten(() => Top is ReceivedLootBoxDialog { AcceptsClicks: true });

        game.Server.Change(CurrentPlayer.Profile.PlayerId, player => player.Data.User.DailyXPGain = 4000);
        game.GoHome().Press("questInfoTrigger").Until(() => Top is not MainMenuDialog);
        Assert.IsType<ReceivedLootBoxDialog>(Top);
    }

    [Fact]
    public void Timers_run_out_in_the_open_tab_and_a_second_box_without_gems_leads_to_the_bank()
    {
        using var game = new TestGame().Play(Life.Rich, player =>
        {
            (player.Data.Quests[1].QuestTypeProgress, player.Data.Quests[3].UnlockedTime) = (25, null);
            (player.Data.User.HardCurrency, player.Data.User.QuestRerollTimeStamp) = (0, player.Data.Quests[0].CreateAt);
        });
        game.GoHome().Press("questInfoTrigger").Press("unlockButton").Press("ActionButton").Press("YesButton").Opened<ShopDialog>();
        game.Press("BackButton").Opened<QuestDialog>();

        PassHours(3);
        game.WaitFor("claimButton").Press("unlockButton").Opened<QuestConfirmationDialog>();
        Assert.Matches(@">\d\d:\d\d:\d\d<", game.Read("messageText"));
        game.Press("ActionButton").WaitFor("fastForwardButton");
        Assert.Null(game.World.FindButton("rerollButton"));
        Assert.All(LocalNotificationService.Instance.AskSources(), reminder => Assert.Equal(DateTimeKind.Utc, reminder.DateTime.Kind));
        PassHours(1);
        game.WaitFor("rerollButton");

        void PassHours(int hours)
        {
            game.Server.Clock.Shift += TimeSpan.FromHours(hours);
            game.Ask(new GetCouponDeeplinkRequest());
        }
    }

    [Theory]
    [InlineData(3, typeof(RankProgressDialog), "nextButton")]
    [InlineData(50, typeof(CommonModalDialog), "YesButton")]
    public void A_new_rank_or_the_level_cap_is_shown_between_the_experience_and_the_box(int newLevel, Type between, string button)
    {
        using var game = new TestGame();
        var xp = game.Server.Content.Data.GetMinimumXPRequireToLevelUp(newLevel) - 1;
        game.Play(Life.Rich, player =>
            (player.Data.User.Level, player.Data.User.XP, player.Data.User.PVPRating) = (newLevel - 1, xp, 300));
        game.GoHome().Press("questInfoTrigger").Hasten(() => between.IsInstanceOfType(Top));
        game.Hasten(game.Clicks(button));
        game.Opened<ReceivedLootBoxDialog>();
        game.Press("CloseButton").Opened<QuestDialog>();
    }

    [Fact]
    public void A_fight_that_begins_during_a_claim_closes_its_screens_and_no_box_follows()
    {
        using var game = new TestGame();
        game.Play(Life.Rich, player => player.Data.Quests[2].UnlockedTime = game.Server.Clock.Now);
        game.GoHome().Press("questInfoTrigger").Hasten(() => Top is QuestClaimXPRewardDialog { IsOpened: true });
        DialogManager.Instance.CloseAll();
        game.Until(() => DialogManager.Instance.IsSettled);
        Assert.Null(Top);
    }

    [Fact]
    public void A_match_that_completes_a_daily_quest_leads_home_to_its_reward()
    {
        using var game = new TestGame().Play(Life.Rich, player =>
            player.Data.DailyQuests.Replace([new() { GameDataID = "D-001", QuestTypeProgress = 2 }]));
        game.GoHome().Press("BattleButton").Hurry(() => game.World.FindButton("resultNextButton") != null, isWinning: true)
            .Press("resultNextButton").Hasten(() => Top is QuestDialog { AcceptsClicks: true });
        game.Press("claimButton").Opened<RewardDialog>();
    }

    [Fact]
    public void The_chat_strip_follows_the_player_out_of_one_clan_and_into_another()
    {
        using var game = new TestGame().Play(Life.InClan).GoHome();
        var strip = game.World.Find<ChatController>()!.Object;
        var (hint, rows) = (strip.Find("warningMsg")!, strip.GetInChildren<ChatMessagesContainer>()!);
        game.Until(() => rows.List.Items.Count > 0 && !hint.ActiveSelf);

        game.Press("chatTrigger").Opened<ClanDialog>();
        ClanSystem.Instance.LeaveClan();
        game.Until(() => CurrentPlayer.Profile.ClanID == "");
        game.GoHome().Until(() => rows.List.Items.Count == 0 && hint.ActiveSelf);

        game.Server.Clock.Shift += TimeSpan.FromDays(1);
        ClanSystem.Instance.RequestToJoin("C-11", "");
        game.Until(() => rows.Clan?.Data.ID == "C-11" && rows.List.Items.Count > 0 && !hint.ActiveSelf);
    }

    [Fact]
    public void The_open_daily_tab_gets_new_quests_at_midnight_and_an_unknown_id_loses_no_other_progress()
    {
        using var game = new TestGame().Play(Life.Rich);
        game.Press("QuestButton").WaitFor("claimButton");
        game.Server.Clock.Now = game.Server.Clock.Now.Date.AddDays(1).AddSeconds(-.5);
        // Any reply tells the game the server's new time.
        game.Ask(new MarkAllQuestAsSeen([]));
        game.Until(() => DailyQuestManager.DailyQuests.All(quest => quest is { QuestTypeProgress: 0, Claimed: false, IsNew: false }));

        Faults.Expect("Cannot find quest");
        var known = QuestManager.Quests[0];
        var news = new QuestProgressionResponse { QuestsInProgress = { ["unknown"] = 1, [known.QuestDbID] = 2 } };
        game.Server.Run(() => game.Server.Push(known.PlayerID, QuestProgressionResponse.ActionName, news));
        game.Until(() => known.QuestTypeProgress == 2);
    }

    [Fact]
    public void The_carousel_follows_swipes_and_the_wheel_and_stops_at_its_ends()
    {
        using var game = new TestGame().Play(Life.Rich);
        SpecialBanners.Instance.Add(() => [new(SpecialBannerType.Skin, "One", "", null), new(SpecialBannerType.Skin, "Two", "", null)]);
        SpecialBanners.Instance.Changed.Raise();
        var (panel, input) = (game.World.FindAll<SpecialBannerPanel>().Single(), game.World.Input);
        var middle = game.World.FindAll<Button>().Single(button => button.Name == "bannerTrigger");
        game.Until(() => input.FindReachable().Any(reach => reach.Target == middle), seconds: 10);
        var pixel = input.FindReachable().First(reach => reach.Target == middle).Pixel;

        Assert.Equal([0, 0, 1, 0], (int[])[Swipe(150), Swipe(-25), Swipe(-150), Swipe(150)]);
        input.Scroll(new(0, -1));
        game.Until(() => panel.CurrentIndex == 1, seconds: 2);
        Assert.IsType<MainMenuDialog>(Top);

        int Swipe(float way)
        {
            input.Press(pixel);
            input.Move(pixel + new Vector2(way, 0));
            input.Release(pixel + new Vector2(way, 0));
            input.Move(pixel);
            game.World.RunFrame(1 / 60f);
            return panel.CurrentIndex;
        }
    }

    [Fact]
    public async Task The_voucher_page_is_served_only_at_its_own_address()
    {
        using var game = new TestGame().SignIn(Life.PastTutorial);
        var link = ServerAddress.Resolve(game.Ask(new GetCouponDeeplinkRequest()).ModelData.DeeplinkURL);
        game.Server.Change(CurrentPlayer.Profile.PlayerId,
            player => VoucherBook.Of(player, game.Server.Documents).Vouchers.Add(new("baker-cake", game.Server.Clock.Now)));
        using var http = new HttpClient();
        var (page, other) = (http.GetStringAsync($"{link}?language=de", TestContext.Current.CancellationToken),
            http.GetAsync(link[..^1], TestContext.Current.CancellationToken));
        game.Until(() => page.IsCompleted && other.IsCompleted);
        Assert.Contains("Ein Kuchen vom", await page);
        Assert.False((await other).IsSuccessStatusCode);
    }
}
