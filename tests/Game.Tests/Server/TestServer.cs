using System.Text.Json;
using Quenvar.Json;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;
using Quenvar.Relay;

namespace Quenvar.Tests;

/// <summary>The real server without sockets or threads: its clock stands still until the test moves it, and its draws repeat.</summary>
sealed class TestServer : IDisposable
{
    /// <summary>Noon of a Monday, which is the server's first day.</summary>
    public static readonly DateTime Start = new(2027, 3, 1, 12, 0, 0, DateTimeKind.Utc);

    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("lirra-server-");

    /// <summary>The connections to the relay, by player.</summary>
    readonly Dictionary<string, RelayClient> lines = [];

    public TestServer(int seed = 1)
    {
        Server = LocalServer.Start(new ServerOptions { Folder = folder.FullName, StoppedAt = Start, Seed = seed });
        Server.StartFeatures();
    }

    public LocalServer Server { get; private set; }
    public string Folder => folder.FullName;
    public GameData GameData => Server.Content.Data;

    /// <summary>Setting it, forward or back, runs one tick.</summary>
    public DateTime Now
    {
        get => Server.Clock.Now;
        set
        {
            Server.Clock.Now = value;
            Server.Tick();
        }
    }

    /// <summary>A made-up player, signed in.</summary>
    public TestPlayer Register(Life life = Life.Fresh) => new(Server, life);

    /// <summary>Starts the server again, on a machine with another time, and signs a player in.</summary>
    public TestPlayer Restart(DateTime machineTime, TestPlayer player)
    {
        Server.Dispose();
        Server = LocalServer.Start(new ServerOptions { Folder = Folder, StoppedAt = machineTime, Seed = 1 });
        Server.StartFeatures();
        return new(Server, new PlayerFile(player.ID, player.Secret));
    }

    /// <summary>Lets two players get ready in the relay room of their match, and fight for a minute. Both stay there.</summary>
    public void Fight(string roomID, params TestPlayer[] fighters)
    {
        foreach (var fighter in fighters)
        {
            Cut(fighter);
            var client = lines[fighter.ID] = new();
            client.Connect("127.0.0.1", Server.Relay.Port);
            Until(() => client.Connected);
            client.Join(roomID, Server.Relay.Invite(roomID, playerID: fighter.ID), rules: 1);
            Until(() => client.InRoom);
            client.Raise(EventCodes.Acknowledgement, null, reliable: true, null, cache: false);
        }
        Until(() => Server.Relay.HasFightBegun(roomID));
        foreach (var fighter in fighters)
            fighter.Ask(new StartRoundRequest(roomID));
        Now += TimeSpan.FromMinutes(1);

        void Until(Func<bool> holds) => Assert.True(SpinWait.SpinUntil(() =>
        {
            foreach (var client in lines.Values)
                client.Service();
            Thread.Sleep(1);
            return holds();
        }, TimeSpan.FromSeconds(30)), "This took too long");
    }

    /// <summary>Ends a player's connection to the relay.</summary>
    public void Cut(TestPlayer fighter)
    {
        if (!lines.Remove(fighter.ID, out var line))
            return;
        line.Dispose();
        // The relay answers in turn, so it has read the farewell by then.
        Ping.RunPing("127.0.0.1", Server.Relay.Port);
    }

    public void Dispose()
    {
        foreach (var line in lines.Values)
            line.Dispose();
        Server.Dispose();
        folder.Delete(recursive: true);
    }
}

/// <summary>One connection to a <see cref="TestServer"/>. Requests, replies and events pass through their JSON forms.</summary>
sealed class TestPlayer
{
    readonly LocalServer server;
    readonly Caller caller;
    readonly List<JsonElement> pushed = [];

    public TestPlayer(LocalServer server, Life life) : this(server, server.AddPlayer(life)) { }

    public TestPlayer(LocalServer server, PlayerFile file)
    {
        this.server = server;
        caller = new(line => pushed.Add(JsonElement.Parse(line)));
        (ID, Secret) = (file.PlayerID, file.Secret);
        SignIn();
    }

    public string ID { get; }
    public string Secret { get; }

    /// <summary>A copy of what is stored now.</summary>
    public Account Account => server.Run(documents => documents.Find<Account>(ID)!);
    public PlayerData Data => Account.Data;

    /// <summary>Changes the stored account, to set a scene.</summary>
    public TestPlayer Edit(Action<Account> change)
    {
        server.Change(ID, change);
        return this;
    }

    /// <summary>Reports a deed as an action would.</summary>
    public void Report<TDeed>(TDeed deed) where TDeed : Deed =>
        Edit(player => server.Features.Report(server.Features.CatchUp(player), deed));

    public PlayerData SignIn() => Ask(new GetUserRequest(Secret) { PlayerID = ID });
    public void SignOut() => server.SignOut(caller);

    /// <summary>The reply to a request that must succeed.</summary>
    public T Ask<T>(GameRequest<T> request) where T : class
    {
        var line = Send(request);
        Assert.True(line.TryGetProperty("result", out var result), $"Refused: {line}");
        return result.Deserialize<T>(JsonText.Options)!;
    }

    /// <summary>The code of a request that must be refused, with a text that exists.</summary>
    public ErrorCode Refused(GameRequest request)
    {
        Assert.True(Send(request).TryGetProperty("error", out var error), $"{request.ActionName} was not refused");
        var (code, key) = ((ErrorCode)error.GetProperty("error_code").GetInt32(), error.GetProperty("message").GetString()!);
        Assert.True(code != ErrorCode.ClientInputError, $"{request.ActionName} threw; see the log");
        Assert.True(server.Content.GetTexts(GameData.DefaultLanguageCode).Table.ContainsKey(key), $"No text has the key \"{key}\"");
        return code;
    }

    /// <summary>The payloads of the events of one name since the last call.</summary>
    public T[] TakePushed<T>(string name)
    {
        T[] payloads = [.. pushed.Where(IsWanted).Select(line => line.GetProperty("payload").Deserialize<T>(JsonText.Options)!)];
        pushed.RemoveAll(IsWanted);
        return payloads;

        bool IsWanted(JsonElement line) => line.GetProperty("event").ValueEquals(name);
    }

    JsonElement Send(GameRequest request) =>
        JsonElement.Parse(server.Requests.AnswerTrusted(new(request.ActionName, RequestForm.Of(request.GetType()).Write(request)), caller));
}
