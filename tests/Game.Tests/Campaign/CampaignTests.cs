using Quenvar.Lirra.Campaign;
using Quenvar.Lirra.Cinematics;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Shop;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

public sealed class CampaignTests
{
    static CampaignManager Campaign => CurrentPlayer.CampaignManager;

    [Theory]
    [InlineData(4, "1-04", "1-05")]
    [InlineData(4, "1-B1", "1-B2")]
    [InlineData(4, "1-B2", null)]
    [InlineData(8, "1-B2", "2-01")]
    [InlineData(8, "1-08", "2-01")]
    [InlineData(16, "2-08", null)]
    public void Next_stays_on_its_road_and_enters_an_episode_only_after_a_cleared_one(int completed, string chapter, string? next)
    {
        using var server = new TestServer();
        var player = server.Register().Edit(account => account.CompleteChapters(completed)).Data;
        var node = EpisodeNodeData.CreateAll(server.GameData).SelectMany(episode => episode.AllChapters)
            .Single(one => one.ChapterID == chapter);
        Assert.Equal(next, node.GetFollowing(player)?.ChapterID);
    }

    [Fact]
    public void A_chapter_with_a_skin_set_dresses_the_player_in_it()
    {
        using var game = new TestGame().Play(Life.Rich);
        Assert.Equal(MatchFighters.PlayerLook.Weapon, new CampaignBattle("1-01").PlayerLook.Weapon);
        Assert.StartsWith("SK-frost", new CampaignBattle("2-01").PlayerLook.Weapon!.Model);
    }

    [Fact]
    public void A_refill_adds_a_whole_bar_for_its_price_or_changes_nothing()
    {
        using var server = new TestServer();
        var player = server.Register().Edit(account => account.Data.User.HardCurrency = 79);
        var user = player.Ask(new PurchaseEnergyRequest()).User!;
        Assert.Equal((39, 40), (user.HardCurrency, user.GetTotalEnergy(server.GameData, server.Now)));
        player.Refused(new PurchaseEnergyRequest());
        Assert.Equal((39, 20), (player.Data.User.HardCurrency, player.Data.User.ExtraEnergy));
    }

    [Fact]
    public void The_first_chapter_is_told_fought_and_followed_by_the_second()
    {
        using var game = Play(completed: 0);
        var map = OpenMap(game);
        var energy = CurrentPlayer.Profile.GetTotalEnergy();
        game.Press("chapter 1-02");
        Assert.Same(map, DialogManager.Instance.GetTopDialog());
        game.Press("chapter 1-01").Press("PlayButton").Opened<CinematicDialog>().OnBackButton();
        game.Opened<StorytellingDialog>();
        Assert.True(MainBGMPlayer.IsPlaying() && !CinematicManager.Instance.IsPlaying);
        Assert.Null(DialogManager.Instance.GetDialogByType<MainMenuDialog>());
        Assert.Equal(energy - 3, CurrentPlayer.Profile.GetTotalEnergy());

        Fight(game, isWinning: true).Press("NextChapterButton");
        Assert.Equal(("1-02", "1-02"), (game.Opened<ChapterDetailDialog>().Chapter.ChapterID, Campaign.GetAvatarIconPositionID()));
        game.World.Input.Tap(Key.Escape);
        game.Opened<ChapterSelectDialog>();
    }

    [Fact]
    public void A_loss_leads_to_the_map_with_the_mark_where_the_player_fought()
    {
        using var game = Play(completed: 7);
        CampaignManager.SetAvatarIconPositionByChapterID("1-02");
        OpenMap(game);
        Fight(game.Press("chapter 1-08").Press("PlayButton"), isWinning: false).Opened<ChapterSelectDialog>();
        Assert.Equal("1-08", Campaign.GetAvatarIconPositionID());
    }

    [Fact]
    public void Next_on_a_branch_moves_the_mark_along_it_and_leaves_the_arrow()
    {
        using var game = Play(completed: 4);
        OpenMap(game);
        Fight(game.Press("chapter 1-B1").Press("PlayButton"), isWinning: true).Press("NextChapterButton");
        Assert.Equal("1-B2", game.Opened<ChapterDetailDialog>().Chapter.ChapterID);
        Assert.Equal(("1-B2", "1-05"), (Campaign.GetAvatarIconPositionID(), Campaign.GetCurrentChapterNode()!.ChapterID));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Playing_again_without_energy_or_gems_leads_to_the_bank_and_the_player_still_gets_home(bool leavesShopByHome)
    {
        using var game = Play(completed: 1, account =>
        {
            var user = account.Data.User;
            (user.EnergyStartTime, user.ExtraEnergy, user.HardCurrency) = (DateTime.UtcNow.AddYears(5), 3, 0);
        });
        OpenMap(game);
        Fight(game.Press("chapter 1-01").Press("PlayButton"), isWinning: true).Press("playAgainButton").Opened<PurchaseEnergyDialog>();
        game.Press("YesButton").Until(() => DialogManager.Instance.GetDialogByType<PurchaseEnergyDialog>() == null);
        Assert.Equal(ShopPanelType.Bank, game.Press("YesButton").Opened<ShopDialog>().CurrentPanelType);
        if (!leavesShopByHome)
        {
            game.World.Input.Tap(Key.Escape);
            game.Opened<RewardDialog>();
        }
        game.Press(leavesShopByHome ? "HomeButton" : "homeButton").Until(() => game.World.ActiveScene.Name == GameScenes.MainMenu);
        game.Opened<MainMenuDialog>();
        Assert.Single(game.World.FindAll<MainMenuDialog>());
    }

    [Fact]
    public void The_last_win_is_followed_by_the_ending()
    {
        using var game = Play(completed: 15);
        var map = OpenMap(game);
        map.Setup(Campaign.EpisodeNodes[0]);
        Assert.Equal("1-08", map.GetFocusChapterID());
        game.Press("repositionButton").Until(() => map.FinishRefresh);
        Fight(game.Press("chapter 2-08").Press("PlayButton"), isWinning: true).Press("NextChapterButton").Opened<CinematicDialog>();
        game.Hasten(() => !CinematicManager.Instance.IsPlaying);
        game.Opened<StorytellingDialog>();
        game.Press("skipButton").Opened<CutscenesPlayerDialog>().OnBackButton();
        game.Opened<ChapterSelectDialog>();
        Assert.Equal("You have walked the whole road.", game.Read("messageBoxText"));
    }

    [Fact]
    public void A_mastered_chapter_completes_itself_after_a_refill()
    {
        using var game = Play(completed: 2, account => account.Data.User.EnergyStartTime = DateTime.UtcNow.AddYears(5));
        var map = OpenMap(game);
        Assert.False(map.ShowDetail(Campaign.GetChapterNodeByID("1-02")!).Object.Find("autoCompletedToggle")!.Get<Toggle>()!.Interactable);
        game.Opened<ChapterDetailDialog>().Close();
        game.Until(() => map.FinishRefresh);
        game.Press("chapter 1-01").Press("autoCompletedToggle").Press("PlayButton").Opened<PurchaseEnergyDialog>();
        game.Press("YesButton").Until(() => CurrentPlayer.Profile.ExtraEnergy > 0);
        var (xp, energy) = (CurrentPlayer.Profile.XP, CurrentPlayer.Profile.GetTotalEnergy());
        game.Press("PlayButton").Opened<RewardDialog>();
        var chapter = Campaign.GetChapterNodeByID("1-01")!.Data;
        Assert.Equal(xp + chapter.XpReward, CurrentPlayer.Profile.XP);
        Assert.Equal(energy - chapter.EnergyRequired, CurrentPlayer.Profile.GetTotalEnergy());
    }

    [Fact]
    public void A_drag_pans_without_opening_and_the_wheel_zooms_towards_the_pointer()
    {
        using var game = Play(completed: 4);
        var dialog = OpenMap(game);
        var (map, input) = (dialog.MapRenderer, game.World.Input);
        var node = map.GetChapterNode(5);
        var (pixel, before) = (input.FindReachable().Find(reach => reach.Target == node).Pixel, node.Rect.Center);
        input.Press(pixel);
        input.Release(pixel + new Vector2(120, 0));
        game.Until(() => node.Rect.Center.X > before.X + 100);
        Assert.Same(dialog, DialogManager.Instance.GetTopDialog());

        before = node.Rect.Center;
        input.Scroll(new(0, 30));
        game.Until(() => map.Camera.Z == ChapterMapRenderer.MaxZoom);
        Assert.True(Vector2.Distance(before, node.Rect.Center) < 2);
    }

    static TestGame Play(int completed, Action<Account>? change = null) => new TestGame().Play(Life.Rich, account =>
    {
        account.CompleteChapters(completed);
        change?.Invoke(account);
    });

    static ChapterSelectDialog OpenMap(TestGame game)
    {
        game.Press("StoryModeButton").Opened<CutscenesPlayerDialog>().OnBackButton();
        var map = game.Opened<ChapterSelectDialog>();
        game.Until(() => map.FinishRefresh);
        return map;
    }

    /// <summary>Skips the chapter's story, fights, and leaves the result.</summary>
    static TestGame Fight(TestGame game, bool isWinning)
    {
        game.Opened<StorytellingDialog>();
        return game.Press("skipButton").Hurry(() => BattleController.Instance.CurrentStateType == StateType.BattleResult, isWinning)
            .Press("resultNextButton");
    }
}
