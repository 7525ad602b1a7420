using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;
using Quenvar.Social;

namespace Quenvar.Tests;

public sealed class WayInTests
{
    [Fact]
    public void A_new_player_agrees_once_and_comes_back_as_the_same()
    {
        using var game = new TestGame().Play();
        game.Press("agreeButton").Press("startGameButton").WaitFor("avatarTrigger");
        var player = CurrentPlayer.Profile.PlayerId;
        Assert.Equal("1", game.Read("currentLevel"));

        // As after a replay that was stopped when the server was lost.
        game.World.Clock.Scale = 0;
        GameRestart.RestartGame();
        game.Until(() => !CurrentPlayer.Exists);
        game.WaitFor("avatarTrigger");
        Assert.Equal(1, game.World.Clock.Scale);
        Assert.Equal(player, CurrentPlayer.Profile.PlayerId);
    }

    [Fact]
    public void A_link_that_is_followed_while_the_menu_loads_leads_on_from_there()
    {
        using var game = new TestGame();
        game.Server.AddPlayer(Life.PastTutorial).Write();
        game.Play().Until(() => GameSceneManager.Instance.IsLoading, 120);
        MainLoader.OpenLocation(GameLocation.Quest.Value);
        game.Until(() => !GameSceneManager.Instance.IsLoading);
        game.Opened<Lirra.Quests.QuestDialog>();
        game.GoHome();
    }

    [Fact]
    public void A_connection_lost_on_the_way_to_the_menu_leaves_the_title_behind_its_message()
    {
        using var game = new TestGame();
        game.Server.AddPlayer(Life.PastTutorial).Write();
        game.Play().Until(() => GameSceneManager.Instance.IsLoading, 120);
        ConnectionWatch.Instance.ShowErrorDialog("common/disconnect-title", "");
        game.WaitFor("YesButton");
        game.Until(() => !TransitionOverlay.Instance.IsVisible);
        Assert.True(DialogManager.Instance.GetDialogByType<TitleDialog>() is { IsVisible: true });
        game.Press("YesButton").WaitFor("avatarTrigger");
    }

    [Fact]
    public void Each_store_at_an_address_has_a_player_of_its_own()
    {
        Faults.Expect("File download failed");
        Faults.Expect("unknown to the server");
        using var game = new TestGame().Play();
        game.Press("agreeButton").Press("startGameButton").WaitFor("avatarTrigger");
        var player = CurrentPlayer.Profile.PlayerId;
        var port = game.Server.Port;
        game.Server.Dispose();
        using (Start("other"))
        {
            // The lost connection, then the unknown player.
            game.Press("YesButton").Press("YesButton").WaitFor("startGameButton");
            Assert.Equal(player, PlayerFile.Read()?.PlayerID);
            game.Press("startGameButton").WaitFor("avatarTrigger");
            Assert.NotEqual(player, CurrentPlayer.Profile.PlayerId);
        }
        using var first = Start("server");
        game.Press("YesButton").Until(() => CurrentPlayer.Exists && CurrentPlayer.Profile.PlayerId == player);

        LocalServer Start(string folder) =>
            LocalServer.Start(Sandbox.GetServerOptions(Path.Combine(game.Folder, folder)) with { Port = port });
    }

    /// <param name="former">Where the player was, seen from the joined servers; the host's own lies above them.</param>
    [Theory, InlineData("old-7520", true), InlineData("..", true), InlineData("old-7520", false)]
    public void A_server_at_another_address_finds_its_own_player_and_a_foreign_one_does_not_ask(string former, bool isSame)
    {
        var joined = Path.Combine(TestFolders.Create(), MovedServer.JoinedFolder);
        using var game = new TestGame(folder: Path.Combine(joined, "new-7520"));
        var player = game.Server.AddPlayer(Life.PastTutorial);
        string account;
        using (var session = new Session { DataFolder = Path.GetFullPath(former, joined) })
        using (session.Enter())
        {
            // A foreign server may know his id.
            (isSame ? player : player with { Secret = "of another server" }).Write();
            Preferences.SetInt("SocialnetLoggedIn", 1);
            account = PlatformManager.Instance.Default.Secret;
        }
        game.Play();
        if (!isSame)
        {
            game.WaitFor("agreeButton");
            return;
        }
        game.Press("YesButton").Until(() => CurrentPlayer.Exists && CurrentPlayer.Profile.PlayerId == player.PlayerID);
        Assert.Equal((true, account), (PlatformManager.Instance.Default.IsLoggedIn, PlatformManager.Instance.Default.Secret));
    }

    [Fact]
    public void Whoever_begins_on_his_own_server_is_told_where_he_has_a_fighter()
    {
        using var game = new TestGame();
        using (var session = new Session { DataFolder = Path.Combine(game.Folder, MovedServer.JoinedFolder, "friend-7520") })
        using (session.Enter())
            new PlayerFile("player", "secret").Write();
        game.Play(skipsCreation: false).Press("agreeButton").Press("startGameButton").WaitFor("YesButton");
        Assert.Equal("title/joined-server/message".Format("friend"), game.Read("messageText"));
        game.Press("YesButton").Opened<CharacterSelectionDialog>();
    }

    [Fact]
    public void Wherever_the_connection_breaks_one_message_leads_back_to_the_game()
    {
        Faults.Expect("Cannot get remote config");
        Faults.Expect("File download failed");
        using var game = new TestGame();
        var options = Sandbox.GetServerOptions(Path.Combine(game.Folder, "other")) with { Port = game.Server.Port };
        var server = game.Server;
        game.Play();
        BreakAt("agreeButton", "common/disconnect-title");
        game.Press("agreeButton");
        BreakAt("startGameButton", "common/disconnect-title");
        game.Press("startGameButton");
        server.Dispose();
        Recover("common/disconnect-title");
        // Whether the player was made before the break decides where the way goes on.
        game.Until(() => game.World.FindButton("startGameButton") != null || game.World.FindButton("avatarTrigger") != null, 120);
        game.World.FindButton("startGameButton")?.Click();
        BreakAt("avatarTrigger", "common/disconnect-title");
        game.WaitFor("avatarTrigger");
        server.Dispose();

        void BreakAt(string button, string title)
        {
            game.WaitFor(button);
            server.Dispose();
            Recover(title);
        }

        void Recover(string title)
        {
            game.WaitFor("YesButton");
            Assert.Equal(title.Get(), game.Read("titleText"));
            game.Press("YesButton");
            // There is still nobody; asking again helps once there is.
            game.Until(() => game.World.FindButton("YesButton") != null && game.Read("titleText") == "common/no-internet-title".Get());
            server = LocalServer.Start(options);
            game.Press("YesButton");
        }
    }
}
