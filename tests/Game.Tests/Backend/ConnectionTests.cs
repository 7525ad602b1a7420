using System.Net;
using System.Net.Sockets;
using System.Text;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Texts;

namespace Quenvar.Tests;

public sealed class ConnectionTests
{
    [Fact]
    public void A_player_comes_back_with_his_secret_and_nobody_else_does()
    {
        using var game = new TestGame().Connect();
        var player = game.Register();
        var secret = player.Utils.Secret!;
        Assert.True(game.Ask(new ChangeUserLanguageRequest("de")).IsSuccess);

        // Another machine needs the player's secret, and has to log out the first one, whose game listens to no event here.
        Faults.Expect("FORCE_LOGOUT");
        using (var guest = new TestGame(game.Server).Connect())
        {
            Assert.Equal(ErrorCode.BadRequest, guest.Ask(new GetUserRequest("guess") { PlayerID = player.User.PlayerId }).StatusCode);
            Assert.Equal(ErrorCode.BadRequest, guest.Ask(new ForceLogoutRequest("guess") { PlayerID = player.User.PlayerId }).StatusCode);
            Assert.Equal(ErrorCode.BadRequest,
                guest.Ask(new ChangeUserLanguageRequest("en") { PlayerID = player.User.PlayerId }).StatusCode);
            Assert.Equal(ErrorCode.DoubleLogin, guest.Ask(new GetUserRequest(secret) { PlayerID = player.User.PlayerId }).StatusCode);
            Assert.True(guest.Ask(new ForceLogoutRequest(secret) { PlayerID = player.User.PlayerId }).IsSuccess);
            var again = guest.Ask(new GetUserRequest(secret) { PlayerID = player.User.PlayerId }).ModelData;
            Assert.Equal(("de", player.Utils.Crypt.Key, null), (again.User.LanguageCode, again.Utils.Crypt.Key, again.Utils.Secret));
        }
        Assert.Equal(ErrorCode.UnknownPlayer, game.Ask(new GetUserRequest(secret) { PlayerID = "nobody" }).StatusCode);
    }

    [Fact]
    public void Whoever_is_signed_out_from_elsewhere_is_told()
    {
        using var game = new TestGame().Connect();
        var player = game.Register();
        var told = 0;
        using var listening = game.Backend.Listen<NoData>(ForceLogoutRequest.Event, _ => told++);
        Assert.True(game.Ask(new ForceLogoutRequest(player.Utils.Secret!) { PlayerID = player.User.PlayerId }).IsSuccess);
        game.Until(() => told == 1);
        Assert.Equal(ErrorCode.BadRequest, game.Ask(new ChangeUserLanguageRequest("de")).StatusCode);
    }

    [Fact]
    public void The_chat_knows_who_speaks_by_his_secret()
    {
        using var game = new TestGame().Connect();
        var player = game.Register();
        game.Backend.GetConnection(ConnectionType.ChatServer).KeepAliveIntervalS = 0.1f;
        game.Backend.Connect(ConnectionType.ChatServer);
        List<ErrorCode> answers = [];
        game.Backend.SendRequest(new ChatBindRequest(player.User.PlayerId, "guess"), response => answers.Add(response.StatusCode));
        game.Backend.SendRequest(new ChatBindRequest(player.User.PlayerId, player.Utils.Secret!),
            response => answers.Add(response.StatusCode));
        game.Until(() => answers.Count == 2);
        Assert.Equal([ErrorCode.BadRequest, ErrorCode.OK], answers);

        // Keep-alives pass between the commands and concern nobody.
        Thread.Sleep(300);
        game.Backend.SendRequest(new ChatBindRequest(player.User.PlayerId, player.Utils.Secret!),
            response => answers.Add(response.StatusCode));
        game.Until(() => answers.Count == 3);
        Assert.True(game.Backend.IsConnected(ConnectionType.ChatServer));

        // The chat connection answers no requests of the game connection.
        var action = new ChangeUserLanguageRequest("de");
        var chat = game.Backend.GetConnection(ConnectionType.ChatServer);
        using var client = new TcpClient(chat.Host, chat.Port);
        var stream = client.GetStream();
        var bind = new ChatBindRequest(player.User.PlayerId, player.Utils.Secret!);
        stream.Write(Encoding.UTF8.GetBytes($"{bind.Serialize(chat)}\r\n{action.Serialize(chat)}\r\n"));
        client.Client.Shutdown(SocketShutdown.Send);
        Assert.Contains("\"error_code\":404", new StreamReader(stream).ReadToEnd());
    }

    [Fact]
    public void An_event_right_behind_a_reply_reaches_whoever_listens_from_that_reply_on()
    {
        using var game = new TestGame();
        using var listener = new TcpListener(System.Net.IPAddress.Loopback, 0);
        using var socket = Accept(game, listener);
        var versions = new List<string?>();
        game.Backend.SendRequest(new GetDataVersionRequest(),
            _ => game.Backend.Listen<DataVersionModel>("NEWS", told => versions.Add(told?.Version)));
        game.Until(() => socket.Available > 0);
        var reply = "{\"action\":\"get_data_version\",\"result\":{},\"server_time\":1}\r\n"u8;
        socket.Send([.. reply, .. "{\"event\":\"NEWS\",\"payload\":{\"version\":\"7\"}}\r\n"u8]);
        Thread.Sleep(200);
        game.Until(() => versions.Count > 0);
        Assert.Equal(["7"], versions);
    }

    [Fact]
    public void An_event_that_comes_while_the_game_still_loads_is_told_once_it_has_listeners()
    {
        using var game = new TestGame();
        using var listener = new TcpListener(System.Net.IPAddress.Loopback, 0);
        using var socket = Accept(game, listener);
        game.Backend.HoldsEvents = true;
        var isAnswered = false;
        game.Backend.SendRequest(new GetDataVersionRequest(), _ => isAnswered = true);
        game.Until(() => socket.Available > 0);
        var told = "{\"event\":\"NEWS\",\"payload\":{\"version\":\"7\"}}\r\n"u8;
        socket.Send([.. told, .. "{\"action\":\"get_data_version\",\"result\":{},\"server_time\":1}\r\n"u8]);
        game.Until(() => isAnswered);

        var versions = new List<string?>();
        game.Backend.Listen<DataVersionModel>("NEWS", news => versions.Add(news.Version));
        game.Backend.HoldsEvents = false;
        game.Until(() => versions.Count > 0);
        Assert.Equal(["7"], versions);
    }

    [Fact]
    public void A_server_that_accepts_a_connection_and_stays_silent_has_failed()
    {
        using var game = new TestGame();
        using var listener = new TcpListener(System.Net.IPAddress.Loopback, 0);
        listener.Start();
        game.Backend.AddConnection(new() { Host = "localhost", Port = ((System.Net.IPEndPoint)listener.LocalEndpoint).Port });
        var isFailed = false;
        game.Backend.ConnectionFailed += _ => isFailed = true;
        game.Backend.Connect(ConnectionType.GameServer);
        game.Until(() => isFailed);
    }

    /// <summary>Connects the game to a server that the test speaks for, and welcomes it.</summary>
    static Socket Accept(TestGame game, TcpListener listener)
    {
        listener.Start();
        game.Backend.AddConnection(
            new() { Host = "localhost", Port = ((System.Net.IPEndPoint)listener.LocalEndpoint).Port, Password = "p" });
        game.Backend.Connect(ConnectionType.GameServer);
        var socket = listener.AcceptSocket();
        socket.Send("{\"welcome\":1}\r\n"u8);
        return socket;
    }

    [Fact]
    public void A_social_account_leads_back_to_its_player()
    {
        using var game = new TestGame().Connect();
        Assert.Equal(ErrorCode.SocialUserNotFound, game.Ask(new GetUserRequest("mine", "social")).StatusCode);
        var player = game.Ask(new RegisterUserRequest("DE", "tests", "social", "mine")).ModelData;
        Assert.Equal(ErrorCode.BadRequest, game.Ask(new GetUserRequest("other", "social")).StatusCode);
        Assert.Equal(player.User.PlayerId, game.Ask(new GetUserRequest("mine", "social")).ModelData.User.PlayerId);

        // A player who has come without one can get one later, if it is nobody else's. Others are not told which one somebody has.
        using var guest = new TestGame(game.Server).Connect();
        guest.Register();
        Assert.Equal("", guest.Ask(new GetProfileStatsRequest { PlayerID = player.User.PlayerId }).ModelData.User.PublisherID);
        player = guest.Register();
        Assert.Equal("", guest.Ask(new CheckSocialAccountRequest("late", "hers")).ModelData.PlayerID);
        Assert.False(guest.Ask(new LinkAccountRequest("social", "hers")).IsSuccess);
        Assert.Equal("late", guest.Ask(new LinkAccountRequest("late", "hers")).ModelData.User!.PublisherID);
        Assert.Equal(player.User.PlayerId, guest.Ask(new CheckSocialAccountRequest("late", "hers")).ModelData.PlayerID);
        Assert.False(guest.Ask(new CheckSocialAccountRequest("late", "guess")).IsSuccess);
        Assert.True(guest.Ask(new UnlinkAccountRequest("late")).IsSuccess);
        Assert.Equal(ErrorCode.SocialUserNotFound, guest.Ask(new GetUserRequest("hers", "late") { PlayerID = "" }).StatusCode);
    }

    [Fact]
    public void The_server_brings_game_data_and_texts_and_the_machine_tells_the_place()
    {
        using var game = new TestGame().Connect();
        var data = game.Ask(new GetGameDataRequest());
        Assert.NotEmpty(data.ModelData.Cards);
        Assert.Equal(data.ModelData.Version, game.Ask(new GetDataVersionRequest()).ModelData.Version);

        var texts = LocalizationManager.Instance;
        texts.Init("en");
        ServerTexts.Use();
        texts.ChangeLanguage("de");
        game.Until(() => texts.CacheVersion > 0);
        Assert.Equal("Abbrechen", texts.GetLocalizedString("common/buttons/cancel"));
        Assert.False(game.Ask(new GetLocalizationRequest("de", texts.CacheVersion)).ModelData.HasUpdate);

        QVLocationService.Instance.GetLocation();
        game.Until(() => QVLocationService.Instance.IsGeoDataAvailable);
        Assert.Equal(2, QVLocationService.Instance.GeoData!.CountryCode.Length);
        Assert.Equal(TimeZoneInfo.Local.GetUtcOffset(DateTime.UtcNow), QVLocationService.Instance.LocationTimeZoneOffset);
    }

    [Fact]
    public void A_lost_connection_is_told_once_and_keeps_what_was_not_sent()
    {
        Faults.Expect("A listener that fails");
        using var game = new TestGame();
        var server = LocalServer.Start(Path.Combine(game.Folder, "second"));
        using (var guest = new TestGame(server).Connect())
        {
            var events = new List<string>();
            guest.Backend.Disconnected += (type, flags) => events.Add($"{type} {flags}");
            guest.Backend.Disconnected += (_, _) => throw new InvalidOperationException("A listener that fails");
            guest.Backend.ConnectionFailed += type => events.Add($"{type} failed");
            server.Dispose();
            guest.Until(() => events.Count > 0);
            Assert.Equal(["GameServer None"], events);

            var answers = 0;
            guest.Backend.SendRequest(new GetDataVersionRequest(), _ => answers++);
            guest.Backend.Connect(ConnectionType.GameServer);
            guest.Until(() => events.Count > 1);
            Assert.Equal(("GameServer failed", 0), (events[1], answers));
        }
    }

    [Fact]
    public void A_store_has_one_server_and_others_find_it()
    {
        var folder = TestFolders.Create();
        // Also when several are started at the same moment.
        var servers = new LocalServer?[4];
        Parallel.For(0, servers.Length, i => servers[i] = LocalServer.TryStart(new() { Folder = folder }));
        using (var server = Assert.Single(servers.OfType<LocalServer>()))
            Assert.Equal(server.RemoteConfigURL, LocalServer.FindRunning(folder));
        Assert.Null(LocalServer.FindRunning(folder));
    }

    [Theory]
    [InlineData("::1")]
    [InlineData("::")]
    public void A_server_with_an_address_of_IPv6_is_reached_on_all_ports(string address)
    {
        var own = System.Net.NetworkInformation.IPGlobalProperties.GetIPGlobalProperties().GetUnicastAddresses();
        Assert.SkipUnless(own.Any(one => one.Address.Equals(IPAddress.IPv6Loopback)), "This machine has no IPv6");
        using var server = LocalServer.Start(new ServerOptions { Folder = TestFolders.Create(), Address = IPAddress.Parse(address) });
        using var game = new TestGame(server).Connect();
        game.Backend.Connect(ConnectionType.ChatServer);
        game.Until(() => game.Backend.IsConnected(ConnectionType.ChatServer));
        var relay = game.Config.RelayServer!;
        Assert.NotEqual(long.MaxValue, Ping.RunPing(relay.Address, relay.GetPort()));
    }

    /// <summary>What a broken or hostile client sends, and how the server's last line to it begins.</summary>
    [Theory]
    [InlineData("{\r\n", "{\"status\"")]
    [InlineData("[]\r\n", "{\"status\"")]
    [InlineData("{\"action\":\"half a letter \\ud800\",\"params\":{}}\r\n", "{\"status\"")]
    [InlineData("{\"action\":\"get_data_version\",\"params\":{\"passwd\":null}}\r\n", "{\"status\"")]
    [InlineData("{\"action\":\"get_data_version\",\"params\":{\"a\":1}}\r\n", "{\"status\"")]
    [InlineData("{\"action\":\"get_data_version\",\"params\":{\"passwd\":\"x\"}}\r\n",
        "{\"action\":\"get_data_version\",\"error\":{\"error_code\":400")]
    [InlineData("half a line", "{\"welcome\"")]
    [InlineData("50 MB", "{\"status\"")]
    public void Bad_input_costs_only_its_own_connection(string input, string lastLine)
    {
        using var game = new TestGame().Connect();
        using (var client = new TcpClient("127.0.0.1", game.Backend.GetConnection(ConnectionType.GameServer).Port))
        {
            var stream = client.GetStream();
            try
            {
                var part = input == "50 MB" ? new byte[1 << 20] : Encoding.UTF8.GetBytes(input);
                for (var i = 0; i < (input == "50 MB" ? 50 : 1); i++)
                    stream.Write(part);
                client.Client.Shutdown(SocketShutdown.Send);
                Assert.StartsWith(lastLine, new StreamReader(stream).ReadToEnd().Split("\r\n")[^2]);
            }
            catch (IOException) when (input == "50 MB")
            {
                // The server closed the connection before everything was written.
            }
        }
        Assert.True(game.Ask(new GetDataVersionRequest()).IsSuccess);
    }

    /// <summary>What a broken or hostile server says after a request.</summary>
    [Theory]
    [InlineData("{\r\n")]
    [InlineData("{\"action\":\"get_user\",\"result\":{},\"server_time\":1}\r\n")]
    [InlineData("{\"action\":\"get_data_version\",\"result\":{}}\r\n")]
    [InlineData("{\"action\":\"get_data_version\",\"result\":\"no base64\",\"server_time\":1}\r\n")]
    [InlineData("{\"event\":\"NEWS\",\"payload\":null}\r\n")]
    [InlineData("{\"status\":{\"action\":\"disconnect\"}}\r\n")]
    [InlineData("50 MB")]
    public void A_wrong_answer_ends_the_connection_and_calls_nobody(string line)
    {
        using var game = new TestGame();
        using var listener = new TcpListener(System.Net.IPAddress.Loopback, 0);
        using var socket = Accept(game, listener);
        var (isLost, answers) = (false, 0);
        game.Backend.Disconnected += (_, _) => isLost = true;
        using var news = game.Backend.Listen<DataVersionModel>("NEWS", _ => answers++);
        game.Backend.SendRequest(new GetDataVersionRequest(), _ => answers++);
        game.Until(() => socket.Available > 0);
        try
        {
            socket.Send(line == "50 MB" ? new byte[50 << 20] : Encoding.UTF8.GetBytes(line));
        }
        catch (SocketException) when (line == "50 MB")
        {
            // The game closed the connection before everything was written.
        }
        game.Until(() => isLost);
        Assert.Equal(0, answers);
    }

    [Fact]
    public void A_server_may_speak_in_frames()
    {
        using var game = new TestGame();
        using var listener = new TcpListener(System.Net.IPAddress.Loopback, 0);
        listener.Start();
        game.Backend.AddConnection(new()
        {
            Host = "localhost", Port = ((System.Net.IPEndPoint)listener.LocalEndpoint).Port, IsBackendCoreMethod = true,
            KeepAliveIntervalS = .1f,
        });
        game.Backend.Connect(ConnectionType.GameServer);
        using var socket = listener.AcceptSocket();
        var (versions, isLost) = (new List<string>(), false);
        using var news = game.Backend.Listen<DataVersionModel>("NEWS", told => versions.Add(told.Version));
        game.Backend.Disconnected += (_, _) => isLost = true;

        byte[] said =
        [
            .. TCPMessage.Write(BackendCoreMessageType.Welcome, "{\"welcome\":1}"u8.ToArray()),
            .. TCPMessage.Write(BackendCoreMessageType.KeepAlive, []),
            .. TCPMessage.Write(BackendCoreMessageType.PushMessage, "{\"event\":\"NEWS\",\"payload\":{\"version\":\"7\"}}"u8.ToArray(),
                isCompressed: true),
        ];
        socket.Send(said[..20]);
        Thread.Sleep(50);
        socket.Send(said[20..]);
        game.Until(() => versions.Count == 1 && socket.Available > 0);
        var heard = new byte[12];
        socket.Receive(heard);
        Assert.Equal(("7", "4D4553470100030000000000"), (versions[0], Convert.ToHexString(heard)));

        socket.Send("MESSAGE WITHOUT FRAME"u8);
        game.Until(() => isLost);
    }
}
