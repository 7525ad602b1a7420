/*
 * Tries the developer tools inside a running TestGame: the log console with its saving and
 * mailing, the server overrides, the test notification and the dragged log button. DeveloperTools
 * takes a folder and has to be opened before its buttons or overrides are used. Files are checked
 * on disk, the rest through the dialogs and singletons.
 */
using Quenvar.Email;
using Quenvar.Lirra.DebugUI;
using Quenvar.Lirra.Showcase;
using Quenvar.Relay;

namespace Quenvar.Tests;

/// <summary>Alone, because the log console switches on the log of the whole process.</summary>
[CollectionDefinition(DisableParallelization = true)]
[Collection<ToolsTests>]
public sealed class ToolsTests
{
    [Fact]
    public void The_console_hears_other_threads_and_saves_and_mails_its_lines()
    {
        using var game = new TestGame();
        new DeveloperTools(game.Folder).Open();
        game.Press("logButton").Press("clearLogButton");
        // The line is logged off the game's thread, so its row turns up later and has to be waited
        // for. The tags must stay plain text in it.
        new Thread(() => EngineLog.Info("<b>marked</b> secret=sesame")).Start();
        game.Until(() => game.World.FindAll<QVLoggerUIItem>()
            .Exists(row => row.Item.Message.StartsWith("<b>marked", StringComparison.Ordinal)));
        game.Press("saveLogButton");
        // The value after "secret=" is masked in the saved file. Error.txt is written too, but
        // stays empty because only an Info line came after the clearing.
        Assert.Contains("<b>marked</b> secret=***\n", File.ReadAllText(Path.Combine(game.Folder, "logs", "Info.txt")));
        Assert.Empty(File.ReadAllText(Path.Combine(game.Folder, "logs", "Error.txt")));

        var outbox = Path.Combine(game.Folder, "outbox");
        // A log line that names the outbox tells that the mail has been written; reading the
        // folder sooner could find nothing.
        game.Press("mailLogButton").Until(() => QVLogger.GetAllLogs().Any(log => log.Message.Contains(outbox)));
        Assert.Contains("To: engineering@lirra.example", File.ReadAllText(Assert.Single(Directory.GetFiles(outbox, "*.eml"))));
        Assert.Equal("<html><body>&lt;b&gt;<br />2</body></html>", EmailManager.ToHtml("<b>\n2"));
        Assert.False(QVLoggerUISettingsModel.IsAddress($"ab@{new string('a', 200)}!"));
    }

    [Fact]
    public void Overrides_stay_at_home_and_need_host_and_port()
    {
        using var game = new TestGame();
        var home = Path.Combine(game.Folder, "home");
        var tools = new DeveloperTools(home);
        tools.Open();
        var overrides = OverrideServerSettings.Instance;
        // A host with a path in it is not accepted, so GameServer stays null. The relay override
        // that follows does not count as a change of the game server either.
        overrides.SetGameServerAddress("../elsewhere", 7520);
        overrides.SetRelayServerAddress("relay.test", 9, tcp: true);
        Assert.Equal((null, false), (tools.GameServer, tools.TakeServerChange()));
        Assert.Equal("relay.test", OverrideServerSettings.Apply(new RelaySettings { Address = "other" }).Address);

        overrides.SetGameServerAddress("friend.test", 7520);
        Assert.Equal(("friend.test:7520", true), (tools.GameServer, tools.TakeServerChange()));
        Assert.False(Preferences.HasKey("overrideServerSettigns"));
        overrides.Reset();
        Assert.Equal((null, true), (tools.GameServer, tools.TakeServerChange()));
    }

    [Fact]
    public void A_test_notification_leads_to_its_place()
    {
        using var game = new TestGame();
        game.World.Platform = new EagerReader();
        game.Play(Life.PastTutorial).GoHome();
        var dialog = DialogManager.Show<SendNotificationDebugDialog>();
        // Text that is no number must not keep the notification from being sent.
        dialog.Object.GetInChildren<TextField>(includeInactive: true)!.Text = "no number";
        game.Until(() => dialog.IsOpened);
        game.World.SetFocus(false);
        game.Press("claimQuestButton").Until(() => DialogManager.Instance.GetTopDialog() is Lirra.Quests.QuestDialog);
    }

    /// <summary>
    /// Follows a notification the moment it is shown, so the test need not tap it.
    /// </summary>
    sealed class EagerReader : Platform
    {
        public override void Notify(string title, string message, Action followed) => followed();
    }

    /// <summary>
    /// The limits are 930 sideways and 510 up and down. From (-800, 200) the left edge is 130 away
    /// and the top 310, so x moves and y stays. From (-300, 400) the top is nearer, 110 against
    /// 630. A point beyond both limits ends in the corner.
    /// </summary>
    [Theory]
    [InlineData(-800, 200, -930, 200)]
    [InlineData(-300, 400, -300, 510)]
    [InlineData(2000, -900, 930, -510)]
    public void A_dropped_button_sticks_to_the_nearer_edge(float x, float y, float edgeX, float edgeY) =>
        Assert.Equal(new(edgeX, edgeY), QVLoggerUIDragLimit.GetEdgePosition(new(x, y), Screen.Reference, new(60)));
}
