using System.Diagnostics;
using System.Runtime.CompilerServices;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;
using Quenvar.Paint;

namespace Quenvar.Tests;

/// <summary>A game without a window on this thread, with the real server behind it.</summary>
sealed class TestGame : IDisposable
{
    /// <summary>Figures, places and sounds that any test has made before.</summary>
    static readonly string made = Path.Combine(AppContext.BaseDirectory, "made");

    readonly Session session;
    readonly Session.Scope scope;
    readonly bool ownsServer;

    /// <param name="folder">Where another game has left its files.</param>
    public TestGame(LocalServer? server = null, string? folder = null)
    {
        Folder = folder ?? Directory.CreateTempSubdirectory("lirra-").FullName;
        ownsServer = server == null;
        Server = server ?? LocalServer.Start(Sandbox.GetServerOptions(Path.Combine(Folder, "server")) with { Port = TestPorts.Next() });
        session = new() { DataFolder = Folder, CacheFolder = made, RemoteConfigURL = Server.RemoteConfigURL };
        scope = session.Enter();
        World = new(session);
        World.Screen.Painter = new Painter(ContentFiles.Folder);
        LocalizationManager.Instance.Init();
        LocalizationManager.Instance.ShowIn(World);
    }

    public string Folder { get; }
    public LocalServer Server { get; }
    public World World { get; }
    public RemoteConfig Config { get; private set; } = new();
    public BackendService Backend => BackendService.Instance;

    /// <summary>Reads the remote configuration and connects to the game server.</summary>
    public TestGame Connect()
    {
        RemoteConfig? config = null;
        BaseRemoteConfigService<RemoteConfig>.Instance.FetchRemoteConfig(session.RemoteConfigURL, (_, found, _) => config = found);
        Until(() => config != null);
        Assert.True(config!.IsValid());
        Config = config;
        Backend.AddConnection(config.GameServer!);
        Backend.AddConnection(config.ChatServer!);
        Backend.Connect(ConnectionType.GameServer);
        Until(() => Backend.IsConnected(ConnectionType.GameServer));
        return this;
    }

    /// <summary>Makes a player and signs in as him.</summary>
    public PlayerData Register()
    {
        var player = Ask(new RegisterUserRequest("DE", "tests")).ModelData;
        Backend.PlayerID = player.User.PlayerId;
        return player;
    }

    /// <summary>The answer to a request.</summary>
    public Response<T> Ask<T>(GameRequest<T> request) where T : class
    {
        Response<T>? answer = null;
        Backend.SendRequest(request, response => answer = response);
        Until(() => answer != null, what: $"the reply to {request.ActionName}");
        return answer!;
    }

    /// <summary>Runs frames until something holds; returns how many it took.</summary>
    public int Until(Func<bool> holds, float seconds = 120, [CallerArgumentExpression(nameof(holds))] string what = "") =>
        Run(holds, seconds, what, () =>
        {
            World.RunFrame(1 / 60f);
            Thread.Sleep(1000 / 60);
        });

    /// <summary>Repeats a step until something holds. A fault in the log ends the wait at once.</summary>
    public int Run(Func<bool> holds, float seconds, string what, Action step)
    {
        var watch = Stopwatch.StartNew();
        var steps = 0;
        for (; !holds(); steps++)
        {
            if (watch.Elapsed.TotalSeconds > seconds)
                Assert.Fail($"Waited {seconds} s for {what}. The game shows {Describe()}.");
            step();
            Faults.AssertNone();
        }
        return steps;
    }

    string Describe()
    {
        using var entered = World.Enter();
        var dialog = World.Find<DialogManager>()?.GetTopDialog()?.GetType().Name ?? "no dialog";
        if (World.FindAll<Label>().FirstOrDefault(label => label.Object.Name == "messageText") is { } message)
            dialog += $" ({message.Text})";
        return $"{dialog}{(World.Input.IsBlocked ? " under the loading overlay" : "")} in the scene {World.ActiveScene.Name}";
    }

    public void Dispose()
    {
        World.Dispose();
        session.Dispose();
        scope.Dispose();
        if (ownsServer)
            Server.Dispose();
        Directory.Delete(Folder, true);
    }
}
