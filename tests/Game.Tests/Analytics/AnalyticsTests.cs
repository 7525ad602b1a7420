using System.Text.Json.Nodes;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Campaign;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

static class LoggedEvents
{
    /// <summary>The lines of the engagement file so far.</summary>
    public static (string Name, JsonObject? Data)[] ReadEvents(this TestGame game) =>
    [
        .. File.ReadLines(Path.Combine(game.Folder, "analytics.jsonl")).Select(line => JsonNode.Parse(line)!)
            .Select(line => ((string)line["name"]!, line["data"]?.AsObject())),
    ];

    public static JsonObject[] ReadEvents(this TestGame game, string name) =>
        [.. game.ReadEvents().Where(line => line.Name == name).Select(line => line.Data!)];
}

public sealed class AnalyticsTests
{
    [Fact]
    public void A_battle_logs_each_card_once_and_its_end_sums_the_rounds()
    {
        using var game = new TestGame().Play(Life.PastTutorial);
        game.Press("BattleButton");
        game.Hasten(() => BattleLoop.Instance is { IsPlaying: true, Gameplay.IsRoundActive: true });
        var fight = BattleLoop.Instance.Gameplay;
        var key = game.World.Find<MovementPanel>()!.BackwardButton.Key;
        game.World.Input.KeyDown(key);
        game.Hasten(() => fight.CurrentNetworkFrame > 40);
        game.World.Input.KeyUp(key);
        fight.MyController.EnableAI(true);
        Company.EndRoundsEarly(step: 700);
        game.Hasten(() => BattleController.Instance.CurrentStateType == StateType.BattleResult);
        game.Press("resultNextButton");

        var (rounds, cards, end) = (game.ReadEvents("roundEnd"), game.ReadEvents("cardUse"), Assert.Single(game.ReadEvents("battleLog")));
        Assert.Equal([1, 2], rounds.Take(2).Select(round => (int)round["roundNumber"]!));
        Assert.Equal([1, 0], rounds.Take(2).Select(round => (int)round["playerTapBack"]!));
        Assert.True((float)rounds[0]["playerMoveDistanceBack"]! > 0);
        foreach (var sum in new[] { "playerTapBack", "playerMoveDistanceFront", "playerMoveDistanceBack" })
            Assert.Equal(rounds.Sum(round => (float)round[sum]!), (float)end[sum]!, .001f);
        Assert.NotEmpty(cards);
        Assert.Equal(cards.Length, (int)end["playerCardsUsedCount"]!);
        Assert.Equal((string)cards[^Math.Min(cards.Length, 20)]["cardID"]!, (string)end["cardID1"]!);
        Assert.All(cards, card => Assert.NotEqual((float)card["playerPosition"]!, (float)card["enemyPosition"]!));
    }

    [Theory, InlineData(true, "VOID"), InlineData(false, "TIMEOUT")]
    public void A_boss_battle_that_came_too_late_or_ran_out_of_time_says_so(bool isTooLate, string result)
    {
        using var game = new TestGame().Play(Life.InClan);
        LirraDialogHelper.ShowBossFightDialog();
        game.Press("battleButton");
        game.Hasten(() => BattleLoop.Instance is { IsPlaying: true, Gameplay.IsRoundActive: true });
        BattleLoop.Instance.Gameplay.EnemyController.EnableAI(false);
        if (isTooLate)
        {
            game.Server.Change(CurrentPlayer.Profile.PlayerId, account => new ClanEventScenes(game.Server, account).ClearSets(1));
            Company.EndRoundsEarly(step: 100);
        }
        game.Hasten(() => BattleController.Instance.CurrentStateType == StateType.BattleResult);
        game.Press("resultNextButton");
        Assert.Equal(result, (string)Assert.Single(game.ReadEvents("bossBattleLog"))["battleResult"]!);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Closing_the_game_gives_up_a_chapter_unless_its_battle_had_failed(bool hasFailed)
    {
        using var game = new TestGame().Play(Life.PastTutorial);
        CampaignManager.StartCampaignMatchBattleRequest("1-01", _ => BattleController.Instance.StartCampaignBattleFlow("1-01"));
        game.Hasten(() => BattleLoop.Instance is { IsPlaying: true, Gameplay.IsRoundActive: true });
        if (hasFailed)
            BattleController.Instance.Abort("battle/connection/disconnect/description");
        game.World.Dispose();
        Assert.Equal(hasFailed ? [] : ["GAVEUP"], game.ReadEvents("chapterBattleEnd").Select(end => (string)end["campaignBattleResult"]!));
    }

    [Fact]
    public void A_dialog_session_ends_once_with_the_way_out_and_minimising_is_reported()
    {
        using var game = new TestGame().Play(Life.Rich);
        foreach (var way in new[] { "BackButton", "HomeButton" })
            game.Press("ShopButton").Press(way).WaitFor("BattleButton");
        game.Until(() => game.ReadEvents("exitDialogSession").Length == 2);
        game.World.SetPaused(true);

        // Before the events of the features, which begin with the messages in the inbox.
        Assert.Equal(["logIn", "getMessage"], game.ReadEvents().Take(2).Select(line => line.Name));
        Assert.Contains(game.ReadEvents("getMessage"), parcel =>
            ((string?)parcel["rewardIDSlot1"], (string?)parcel["rewardIDSlot2"]) == ("sc-01", "hc-01"));
        var (enters, exits) = (game.ReadEvents("enterDialogSession"), game.ReadEvents("exitDialogSession"));
        Assert.Equal(enters.Select(one => (string)one["dialogSessionID"]!), exits.Select(one => (string)one["dialogSessionID"]!));
        Assert.Equal(["BACKBUTTON", "HOMEBUTTON"], exits.Select(one => (string)one["dialogExitStatus"]!));
        Assert.Equal("playerCloseGame", game.ReadEvents()[^1].Name);
    }

    [Fact]
    public void A_download_reports_each_threshold_once()
    {
        using var game = new TestGame().SignIn();
        LirraAnalytics.Instance.Initialize();
        foreach (var bytes in new[] { 3, 50, 51, 75, 99 })
            LirraAnalyticsGeneral.Instance.OnBundlesTotalProgressChanged(bytes, 100);
        LirraAnalyticsGeneral.Instance.OnAllBundlesFinished();
        Assert.Equal([null, 50, 75, 100, null], game.ReadEvents().Select(line => (float?)line.Data?["progress"]));
    }
}
