using System.Text.Json.Nodes;
using Quenvar.Analytics;

namespace Quenvar.Tests;

public sealed class HomeTests
{
    [Fact]
    public void Banners_come_by_urgency_and_wait_for_the_end_of_a_fight()
    {
        using var game = new TestGame().Play();
        game.Press("agreeButton").Press("startGameButton").WaitFor("avatarTrigger");
        var banners = InGameNotificationManager.Instance;
        banners.HideAllNotifications(true);
        banners.EnqueueNotification(InGameNotification.Clan("clan", "", isGood: true));
        var now = game.Server.Clock.Now;
        banners.ScheduleNotification(InGameNotification.Tournament("tomorrow", "", now.AddDays(1)),
            InGameNotification.Tournament("due", "", now.AddDays(-1)));
        banners.EnqueueNotification(new(InGameNotificationType.Quest, "quest", ""));
        game.World.RunFrame(.1f);
        Assert.Null(banners.CurrentDisplayingItem);

        banners.HideAllNotifications(false);
        using (LoadingOverlay.Show(banners))
            game.World.RunFrame(.1f);
        Assert.Null(banners.CurrentDisplayingItem);
        foreach (var title in new[] { "quest", "due", "clan" })
        {
            game.Hasten(() => banners.CurrentDisplayingItem is { IsAlive: true } shown
                && shown.Object.GetAllInChildren<Label>().First(label => label.Name == "titleText").Text == title);
            // Too late for those that have begun.
            banners.HideAllNotifications(true);
        }
        Assert.False(banners.HasNotificationInQueue);

        var cover = LirraDialogHelper.ShowMessage("cover", "");
        cover.HoldsNotifications = true;
        for (var i = 0; i < 100; i++)
            game.World.RunFrame(.1f);
        Assert.True(banners.CurrentDisplayingItem is { IsAlive: true });
        cover.Close();
        game.Hasten(() => banners.CurrentDisplayingItem == null);
    }

    [Fact]
    public void Every_location_is_opened_by_a_feature()
    {
        using var game = new TestGame().SignIn();
        Assert.Equal([GameLocation.None], GameLocation.Members!.Where(location => !GameLocations.Instance.Has(location)));
    }

    [Fact]
    public void Events_reach_those_they_are_meant_for()
    {
        using var game = new TestGame().SignIn();
        File.WriteAllText(Path.Combine(game.Folder, "analytic_cache"), "{ damaged");
        var (analytics, user) = (LirraAnalytics.Instance, CurrentPlayer.Profile);
        analytics.Initialize();
        analytics.LoggedIn(user.PlayerId, isNewPlayer: true);
        user.Level = 6;
        analytics.LoggedIn(user.PlayerId, isNewPlayer: false);
        user.Level = 10;
        Assert.Equal([true, false], new[] { analytics.LogLevelUp("QuestClaimXP"), analytics.LogLevelUp("QuestClaimXP") });
        foreach (var isLive in new[] { false, true })
        {
            analytics.IsLiveAnalytics = isLive;
            AnalyticsManager.Instance.LogEvent("transaction",
                new Dictionary<string, object> { ["realCurrencyCost"] = 4.99m, ["realCurrencyType"] = "EUR" });
        }

        var (engagement, attribution) = (Read("analytics.jsonl"), Read("attribution.jsonl"));
        Assert.Equal(["newPlayer", "logIn", "levelUp", "logIn", "levelUp", "transaction"],
            engagement.Select(line => (string)line["name"]!));
        Assert.Equal(["logIn", "logIn", "levelUp10", "transaction"], attribution.Select(line => (string)line["name"]!));
        Assert.NotNull(engagement[0]["data"]!["userCountry"]);
        Assert.Equal(499, (int)engagement[^1]["data"]!["productsSpent"]!["realCurrency"]!["realCurrencyAmount"]!);
        Assert.Equal("EUR", (string)attribution[^1]["currency"]!);

        JsonNode[] Read(string file) => [.. File.ReadLines(Path.Combine(game.Folder, file)).Select(line => JsonNode.Parse(line)!)];
    }

    [Fact]
    public void Rewards_are_reported_converted_first_then_summed_then_as_currencies()
    {
        using var game = new TestGame().SignIn();
        var (kept, converted) = (GameData.Current.EquipmentWeapons[0].ID, GameData.Current.EquipmentWeapons[1].ID);
        var grant = new RewardResponseData
        {
            RewardObjects = [.. new[] { kept, converted, kept }.Select(id => new PlayerEquipment { GameDataID = id })],
            ConvertedRewards = [new() { RewardGameDataID = converted, CurrencyAmount = 40, CurrencyID = CurrencyID.SoftCurrency }],
            HardCurrencyAdded = 5, SoftCurrencyAdded = 40,
        };
        Assert.Equal([(converted, 1, 40), (kept, 2, 0), ("sc-01", 40, 0), ("hc-01", 5, 0)],
            RewardSlotData.GetRewardSlotDataList(grant).Select(slot => (slot.RewardID, slot.Amount, slot.CurrencyConversionAmount)));
    }
}
