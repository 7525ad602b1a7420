using Quenvar.DeepLink;
using Quenvar.Lirra.DailyLogin;
using Quenvar.Lirra.LootBoxes;
using Quenvar.Lirra.LuckyHours;
using Quenvar.Lirra.Quests;
using Quenvar.Lirra.SeasonPass;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Shop;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

/// <summary>Reward display, boxes, calendars, lucky hours and links, played against the real server.</summary>
public sealed class RewardScreenTests
{
    [Fact]
    public void A_grant_is_merged_converted_and_explained_before_it_can_be_left()
    {
        using var game = new TestGame().Play(Life.Rich);
        var (data, playerID) = (GameData.Current, CurrentPlayer.Profile.PlayerId);
        var (cap, reply) = (data.GameConfigLive.GetCardCollectingLimit(Rarity.Common), new RewardResponseData());
        RewardData box = new(RewardType.LootBox, "LB-free"), piece = new(RewardType.Equipment, "EQ-ferry-ls");
        RewardData card = new(RewardType.Card, "LS-AT-005", cap);
        RewardData owned = new(RewardType.BackgroundImage, CurrentPlayer.Data.Backgrounds[0].CosmeticID);
        var surplus = cap + CurrentPlayer.Data.Cards.Find(card.ID)!.Amount;
        game.Server.Change(playerID, account =>
            game.Server.Features.Get<Grants>().Give(account, [box, card, piece, card, piece, box, owned], reply));
        reply.Apply(CurrentPlayer.Data, data);
        var converted = reply.ConvertedRewards.Single(entry => entry.RewardGameDataID == owned.ID);
        var paid = RewardData.Of(CurrencyID.SoftCurrency, converted.CurrencyAmount);

        var dialog = RewardDialog.Show(reply);
        Assert.Equal([card with { Amount = surplus }, piece, piece, box with { Amount = 2 }, owned, paid],
            dialog.RewardPanel.AllRewardItems.Select(cell => cell.Reward));
        game.Press("skipButton").Opened<CommonModalDialog>();
        dialog.OnBackButton();
        Assert.Equal(("lootbox/max-card-duplicate-dialog/title".Get(), false), (game.Read("titleText"), dialog.IsClosing));

        game.Press("YesButton").Press("closeButton").Opened<CommonModalDialog>();
        Assert.Equal("reward/popup/duplicate-cosmetic-title".Get(), game.Read("titleText"));
        game.Press("YesButton").Opened<MainMenuDialog>();
    }

    [Fact]
    public void A_reveal_that_another_screen_has_hidden_can_still_be_left()
    {
        using var game = new TestGame().Play(Life.Rich);
        OpenedLootBox opened = new(LootBoxManager.PlayerLootBoxes[0], Index: 0, new() { SoftCurrencyAdded = 5 });
        void Cover<T>(Action<T> prepare) where T : BaseDialog
        {
            var reveal = DialogManager.Show(prepare);
            game.Until(() => reveal.IsOpened);
            var cover = DialogManager.Show<QuestDialog>();
            game.Until(() => !reveal.IsActive);
            cover.Close();
        }
        Cover<QuestClaimXPRewardDialog>(dialog => dialog.Init(5));
        game.Opened<MainMenuDialog>();
        Cover<RewardDialog>(dialog => dialog.Init(opened.Contents));
        game.Press("closeButton").Opened<MainMenuDialog>();
        Cover<LootBoxOpeningDialog>(dialog => dialog.Init(opened, redirect: null));
        game.Opened<LootBoxRewardDialog>();
    }

    [Fact]
    public void Next_opens_the_box_that_followed_and_a_redirect_leads_nowhere_else()
    {
        using var game = new TestGame().Play(Life.Rich);
        var boxes = LootBoxManager.PlayerLootBoxes;
        PlayerLootBox[] before = [.. boxes];
        game.Press("LootBoxButton").Press("nextButton").Press("nextButton").Press("OpenNowButton");
        game.Press("skipButton").Press("nextButton").Opened<LootBoxOpeningDialog>();
        game.Press("skipButton").Press("DoneButton").Opened<LootBoxDialog>();
        Assert.Equal([.. before[..2], .. before[4..]], boxes);
        Assert.Equal($"3/{boxes.Count}", game.Read("currentSelectIndex"));

        var redirects = 0;
        LootBoxManager.DisplayReceivedLootBox(boxes[0], () => redirects++);
        game.Opened<ReceivedLootBoxDialog>();
        game.Press("OpenNowButton").Press("skipButton").WaitFor("DoneButton");
        Assert.Null(game.World.FindButton("nextButton") ?? game.World.FindButton("buyMoreButton"));
        game.Press("DoneButton").Opened<LootBoxDialog>();
        Assert.Equal(1, redirects);
    }

    [Fact]
    public void The_empty_row_leads_to_quests_and_shop_where_an_event_box_is_bought_at_its_first_time_price()
    {
        using var game = new TestGame().Play(Life.Rich, player => player.Data.LootBoxes.Clear());
        var gems = CurrentPlayer.Profile.HardCurrency;
        game.GoHome().Press("LootBoxButton").Press("questButton").Opened<QuestDialog>();
        game.GoHome().Press("bannerTrigger").Press("buy EL-embers-1").Press("YesButton").Opened<ReceivedLootBoxDialog>();
        Assert.Equal(gems - 45, CurrentPlayer.Profile.HardCurrency);

        game.Press("OpenNowButton").Press("skipButton").Press("buyMoreButton").Opened<ShopDialog>();
        Assert.Null(DialogManager.Instance.GetDialogByType<LootBoxRewardDialog>());
    }

    [Fact]
    public void The_menu_tells_of_rewards_granted_at_the_turn_of_the_season()
    {
        using var game = new TestGame().Play(Life.Rich, player => player.Data.SeasonPassProgression.SeasonID = "an earlier one");
        game.Opened<CommonModalDialog>();
        Assert.Equal(("season-pass/auto-claim-dialog/title".Get(), 1), (game.Read("titleText"), SeasonPassManager.Progression.Level));
    }

    [Fact]
    public void The_restart_for_a_new_season_leaves_the_calendars_to_be_opened()
    {
        using var game = new TestGame().Play(Life.Rich);
        game.Press("QuestButton").Opened<QuestDialog>();
        game.Server.Clock.Now = GameData.Current.GetRunningSeason(game.Server.Clock.Now)!.EndDate.AddHours(1);
        game.Ask(new GetCouponDeeplinkRequest());
        DialogManager.Instance.GetTopDialog()!.Close();
        game.Press("YesButton").Until(() => GameRestart.IsRestarting);
        game.Until(() => !GameRestart.IsRestarting);
        // The news of the last season's rewards covers the menu.
        game.Opened<CommonModalDialog>();
        Assert.True(DailyLoginRewardManager.Instance.IsAutoOpenDialog());
    }

    [Fact]
    public void The_monthly_calendar_sells_a_missed_day_and_moves_on_at_midnight()
    {
        using var game = new TestGame();
        var today = game.Server.Clock.Now.Date;
        game.Server.Clock.Now = today.AddDays(1 - today.Day).AddMonths(1).AddDays(3.5);
        // The first day was over before the player came.
        game.Play(Life.Rich, player => player.Data.User.CreatedDate = game.Server.Clock.Now.AddDays(-2)).GoHome();
        var before = CurrentPlayer.Profile.HardCurrency;
        game.Press("MonthlyRewardButton").Press("reclaimButton").Press("YesButton").Press("skipButton").Press("closeButton");
        game.Opened<DailyLoginRewardDialog>();
        Assert.Equal((before - 10, 3), (CurrentPlayer.Profile.HardCurrency, Monthly().ReclaimDay!.Day));

        game.Server.Clock.Shift += TimeSpan.FromHours(12);
        game.Ask(new GetCouponDeeplinkRequest());
        game.WaitFor("claimButton");
        // The game's clock stands still while the machine sleeps.
        game.Server.Clock.Shift += TimeSpan.FromDays(1);
        game.Press("claimButton").Press("YesButton").Press("claimButton").Opened<RewardDialog>();
        Assert.Equal([2, 4, 6], Monthly().Record.ClaimedDate.Order());

        static LoginCalendar Monthly() => DailyLoginRewardManager.Instance.GetCalendars(DailyLoginRewardType.Monthly).Single();
    }

    [Fact]
    public void A_refused_free_box_leaves_its_button_alive()
    {
        using var game = new TestGame().Play(Life.Rich);
        var claim = new PlayerDailyReward { RewardID = DailyRewardType.LootBox.Value, ClaimedTimestamp = game.Server.Clock.Now };
        game.Server.Change(CurrentPlayer.Profile.PlayerId, account => account.Data.DailyRewards.Put(claim));
        game.Press("DailyRewardsButton").Press("YesButton");

        game.Server.Change(CurrentPlayer.Profile.PlayerId, account => account.Data.DailyRewards.Clear());
        game.Press("DailyRewardsButton").Press("CloseButton").Opened<MainMenuDialog>();
        Assert.Null(game.World.FindButton("DailyRewardsButton"));
    }

    [Fact]
    public void A_calendar_holds_the_player_until_he_claims_or_is_refused()
    {
        using var game = new TestGame().Play(Life.Rich);
        var record = CurrentPlayer.Data.DailyLoginRewards.Find("DL-new")!;
        record.ClaimedDate = [];
        // The server knows that today is claimed.
        game.Press("BeginnerRewardButton").Opened<DailyLoginEventDialog>();
        game.World.Input.Tap(Key.Escape);
        game.Press("claimButton").Press("YesButton").Opened<DailyLoginEventDialog>();
        game.World.Input.Tap(Key.Escape);
        game.Opened<MainMenuDialog>();
        Assert.False(DailyLoginRewardManager.Instance.IsAutoOpenDialog());
    }

    [Fact]
    public void A_lucky_hour_shows_at_once_ends_when_it_is_replaced_and_hides_at_its_end()
    {
        using var game = new TestGame().Play(Life.Rich);
        var (manager, ended) = (LuckyHourManager.Instance, new List<string>());
        var gold = LuckyHourGallery.Running(LuckyHourType.BattleSoftCurrency, 3);
        GameData.Current.UpdateLuckyHours([.. GameData.Current.LuckyHourDataArray.Select(hour => hour with { IsShown = false }), gold]);
        game.Until(() => manager.Running.Contains(gold));
        manager.LuckyHourEnd.Listen(hour => ended.Add(hour.EventID));
        var icon = game.World.FindAll<LuckyHourIcon>().Single();

        var end = game.Backend.ServerDateTime.AddSeconds(2);
        var next = gold with { EventID = "next", LuckyHourType = LuckyHourType.QuestXP, EndDate = end };
        GameData.Current.UpdateLuckyHours([gold with { IsActive = false }, next]);
        game.Until(() => !icon.Visible);
        Assert.Equal([gold.EventID, "next"], ended);
    }

    [Fact]
    public void A_link_from_before_sign_in_is_claimed_once()
    {
        using var game = new TestGame();
        DeepLinkManager.Instance.SetDeepLink("lirra://reward?key=ten-towns");
        game.Play(Life.PastTutorial).Until(() => CurrentPlayer.Profile.ClaimedDeepLinks is ["ten-towns"]);
        DeepLinkManager.Instance.SetDeepLink("lirra://reward?key=ten-towns");
        game.Until(() => !game.Backend.IsBusy);

        Assert.Single(CurrentPlayer.Data.Inbox, message => message.Message == "reward/link/mail");
        Assert.False(Preferences.HasKey("deep_link_pending_link"));
    }
}
