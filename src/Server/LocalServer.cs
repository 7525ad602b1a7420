using System.Globalization;
using System.Text.Json;
using Quenvar.Build;
using Quenvar.Json;
using Quenvar.Localization;

namespace Quenvar.Lirra.Server;

/// <summary>What a server needs to know to start.</summary>
public sealed record ServerOptions
{
    /// <summary>Holds the store and the server's secrets.</summary>
    public required string Folder { get; init; }
    public string ContentFolder { get; init; } = ContentFiles.Folder;

    /// <summary>Makes the PNG of a picture that the content has no file for; returns null for an unknown name.</summary>
    public Func<string, byte[]?>? MakePicture { get; init; }

    /// <summary>Where it hands out its configuration; 0 takes any free port, as the others always do.</summary>
    public int Port { get; init; }

    /// <summary>Whether other machines may join.</summary>
    public bool IsOpen { get; init; }

    /// <summary>Whether the battle button always looks for a person first. Who plays alone would only wait for nobody.</summary>
    public bool PrefersPeople { get; init; }

    /// <summary>0 takes any free port. Whoever leads players of other regions here needs to know it.</summary>
    public int RelayPort { get; init; }

    /// <summary>Addresses that lead to this relay, by their regions. Each player takes the closest.</summary>
    public Dictionary<string, string> Regions { get; init; } = [];

    /// <summary>Makes all draws repeat from run to run.</summary>
    public int? Seed { get; init; }

    /// <summary>For tests and checks: the clock stands at this time, no port is opened, and only the owner calls Answer and Tick.</summary>
    internal DateTime? StoppedAt { get; init; }
}

/// <summary>
/// The whole other side of the game: configuration and pictures over HTTP, game and chat connections. Requests are
/// answered one after the other, each in a transaction of its own.
/// </summary>
public sealed class LocalServer : IDisposable
{
    public const int DefaultPort = 7520;

    static readonly TimeSpan tickInterval = TimeSpan.FromSeconds(1);

    readonly Lock gate = new();
    readonly CancellationTokenSource stop = new();
    readonly Dictionary<string, GameAction> actions;
    readonly Dictionary<string, Caller> online = [];

    /// <summary>What the running action wants done once its changes are stored.</summary>
    readonly List<Action> afterwards = [];
    readonly string password;
    readonly StoreOwner owner;
    readonly Dictionary<string, string> regions;
    readonly ConnectionListener? game, chat, http;
    readonly Lazy<RelayServer> relay;
    bool isStarted;

    LocalServer(ServerOptions options)
    {
        Clock = new(options.StoppedAt);
        Chance = options.Seed is { } seed ? new(seed) : new();
        Secrets = new(Path.Combine(options.Folder, "secrets"));
        password = Secrets.Get("game-password");
        owner = new(options.Folder);
        Documents = owner.OpenDocuments();
        var start = Run(documents => documents.Find<ServerStart>("") ?? documents.Add("", new ServerStart(Clock.Now.Date)));
        Content = new(options.ContentFolder, start.FirstDay, Clock, options.PrefersPeople);
        Languages = [.. JsonText.Read<LocalizationConfig>(File.ReadAllBytes(Path.Combine(options.ContentFolder, "text", "localization.json")))!
            .SupportedLanguages.Select(language => language.LanguageCode)];
        actions = GameAction.FindAll(this);
        Features = new(this);
        MatchMaker = new(this);
        LobbyRooms = new(this);
        regions = options.Regions;
        relay = new(() => new(options.IsOpen, options.RelayPort));
        if (Clock.IsStopped)
            return;

        _ = Relay;
        game = new(options.IsOpen, 0, (socket, stop) => new GameConnection(this, socket).Run(stop), stop.Token);
        chat = new(options.IsOpen, 0, (socket, stop) => new ChatConnection(this, socket).Run(stop), stop.Token);
        var shared = new SharedFolder(Path.GetFullPath(Path.Combine(options.Folder, "shared")), password, Clock);
        var host = new HttpHost(this, options.ContentFolder, shared, options.MakePicture);
        http = new(options.IsOpen, options.Port, host.Serve, stop.Token);
        owner.Tell(RemoteConfigURL);
        _ = KeepTicking();
    }

    public static LocalServer Start(string folder) => Start(new ServerOptions { Folder = folder });
    public static LocalServer Start(ServerOptions options) => new(options);

    /// <summary>Null when the folder has a server already, perhaps of a program that was opened at the same moment.</summary>
    public static LocalServer? TryStart(ServerOptions options)
    {
        try
        {
            return Start(options);
        }
        catch (IOException) when (FindRunning(options.Folder) != null)
        {
            return null;
        }
    }

    /// <summary>Where a game begins whose server has a folder already, also one of another program; null when none has it.</summary>
    public static string? FindRunning(string folder) => StoreOwner.FindAddress(folder);

    public ServerClock Clock { get; }
    public int Port => http!.Port;

    /// <summary>The address at which a game on this machine begins.</summary>
    public string RemoteConfigURL => ConfigURL("127.0.0.1", Port);

    /// <summary>The same for a game that joins the server of another machine.</summary>
    public static string ConfigURL(string host, int port = DefaultPort) => $"http://{host}:{port}/{HttpHost.ConfigPath}";

    internal Documents Documents { get; }
    internal GameContent Content { get; }
    internal Secrets Secrets { get; }
    internal ServerFeatures Features { get; }
    internal Random Chance { get; }
    internal RelayServer Relay => relay.Value;
    internal MatchMaker MatchMaker { get; }
    internal MatchQueue MatchQueue => Features.Get<MatchQueue>();
    internal LobbyRooms LobbyRooms { get; }
    internal IReadOnlyList<string> Languages { get; }
    internal byte[] Welcome { get; } = ReplyLine.Line(new
    {
        welcome = "Lirra", supported_clients = new[] { BuildInfo.GetBuildNumber() }, update = new { store_android = "pages/about" },
    });

    /// <summary>Where everything is, as seen by a client that reached this server under a host name.</summary>
    internal RemoteConfig GetConfig(string host)
    {
        return new()
        {
            Maintenance = new(),
            RazEzeInfo = new() { SponsorQuestCountries = "all", SponsorQuestAndroid = true },
            GameServer = At(ConnectionType.GameServer, game!.Port),
            ChatServer = At(ConnectionType.ChatServer, chat!.Port),
            RelayServer = new()
            {
                Address = host, Port = Relay.Port.ToString(CultureInfo.InvariantCulture),
                Regions = regions, UseBestRegion = regions.Count > 0, SaveBestRegion = true,
            },
            DefaultLanguageCode = GameData.DefaultLanguageCode,
            SupportedLanguages = [.. Languages],
        };

        Connection At(ConnectionType type, int port) => new()
        {
            Type = type, Host = host, Port = port, APIVersion = "1", Password = password,
            HTTPPrefix = "http://", HTTPPostfix = $":{Port}/{HttpHost.ActionPath}", BaseFileStorageURL = $"http://{host}:{Port}/{HttpHost.StoragePath}",
        };
    }

    /// <summary>Answers a request from the network.</summary>
    internal byte[] Answer(RequestLine line, Caller caller) =>
        !line.IsSignedWith(password) ? ReplyLine.Error(line.Action, ErrorCode.BadRequest, Refused.General, Clock.Milliseconds)
        : !line.IsOfThisBuild ? ReplyLine.Error(line.Action, ErrorCode.ForceUpdate, "common/force-update-title", Clock.Milliseconds)
        : AnswerTrusted(line, caller);

    /// <summary>Answers a request without checking its signature. What it changed is stored before this returns.</summary>
    internal byte[] AnswerTrusted(RequestLine line, Caller caller)
    {
        if (!actions.TryGetValue(line.Action, out var action))
            return Refuse(ErrorCode.NotFound);
        StartFeatures();
        try
        {
            var request = RequestForm.Of(action.RequestType).Read(line.Parameters);
            return Run(_ => ReplyLine.Success(line.Action, action.Run(request, caller), line.IsCompressed, Clock.Milliseconds));
        }
        catch (Refused refusal)
        {
            return Refuse(refusal.Code, refusal.TextKey);
        }
        catch (Exception failure) when (failure is JsonException or FormatException)
        {
            return Refuse(ErrorCode.BadRequest);
        }
        catch (Exception failure) when (failure is not OperationCanceledException && !stop.IsCancellationRequested)
        {
            EngineLog.Error($"{line.Action} failed: {failure}");
            return Refuse(ErrorCode.ClientInputError, "refused/server-fault");
        }

        byte[] Refuse(ErrorCode code, string textKey = Refused.General) => ReplyLine.Error(line.Action, code, textKey, Clock.Milliseconds);
    }

    /// <summary>One object of every class that derives from <typeparamref name="T"/>, in the order of their names.</summary>
    internal IEnumerable<T> CreateAll<T>() where T : ServerRules
    {
        var types = typeof(T).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(T)) && !type.IsAbstract);
        foreach (var type in types.OrderBy(type => type.Name, StringComparer.Ordinal))
        {
            var rules = (T)Activator.CreateInstance(type)!;
            rules.Server = this;
            yield return rules;
        }
    }

    async Task KeepTicking()
    {
        using var timer = new PeriodicTimer(tickInterval);
        while (await timer.WaitForNextTickAsync() && !stop.IsCancellationRequested)
            Tick();
    }

    /// <summary>Lets every feature do what is due.</summary>
    internal void Tick()
    {
        StartFeatures();
        RunEach(feature => feature.Tick());
    }

    /// <summary>Not in the constructor: features need the game data, which is still being built then.</summary>
    internal void StartFeatures()
    {
        lock (gate)
        {
            if (isStarted)
                return;
            isStarted = true;
            RunEach(feature => feature.Start());
        }
    }

    /// <summary>One transaction for each feature, so that one that fails does not stop the others.</summary>
    void RunEach(Action<ServerFeature> step)
    {
        foreach (var feature in Features)
            try
            {
                Run(() => step(feature));
            }
            catch (Exception failure)
            {
                if (!stop.IsCancellationRequested)
                    EngineLog.Error($"{feature.GetType().Name} failed: {failure}");
            }
    }

    internal void Run(Action change) => Run(_ =>
    {
        change();
        return true;
    });

    /// <summary>Runs one change of the documents, alone.</summary>
    internal T Run<T>(Func<Documents, T> change)
    {
        lock (gate)
        {
            stop.Token.ThrowIfCancellationRequested();
            afterwards.Clear();
            var result = Documents.Run(() => change(Documents));
            foreach (var action in afterwards)
                action();
            return result;
        }
    }

    /// <summary>Tells a player something that he did not ask for, if he is there.</summary>
    internal void Push(string playerID, string name, object payload)
    {
        if (FindCaller(playerID) is { } caller)
            afterwards.Add(() => caller.Send(ReplyLine.Event(name, payload)));
    }

    /// <summary>Runs something once the changes of the running transaction are stored, and not at all if it fails.</summary>
    internal void AfterStoring(Action action) => afterwards.Add(action);

    /// <summary>The connection on which a player is signed in.</summary>
    internal Caller? FindCaller(string playerID) => online.GetValueOrDefault(playerID);

    /// <summary>The ids of the players who are signed in.</summary>
    internal IReadOnlyCollection<string> OnlinePlayers => online.Keys;

    internal void SignIn(Account player, Caller caller)
    {
        Features.Report(Features.CatchUp(player), new PlayerSignedIn());
        afterwards.Add(() =>
        {
            if (caller.PlayerID != null)
                online.Remove(caller.PlayerID);
            caller.PlayerID = player.ID;
            online[player.ID] = caller;
        });
    }

    void ReportSignOut(string playerID)
    {
        LobbyRooms.Leave(playerID);
        if (Documents.Find<Account>(playerID) is { } player)
            Features.Report(player, new PlayerSignedOut());
    }

    internal void SignOut(string playerID)
    {
        ReportSignOut(playerID);
        FindCaller(playerID)?.Left?.Invoke();
        afterwards.Add(() =>
        {
            if (online.Remove(playerID, out var caller))
                (caller.PlayerID, caller.Left) = (null, null);
        });
    }

    /// <summary>The connection has ended.</summary>
    internal void SignOut(Caller caller)
    {
        lock (gate)
        {
            if (caller.PlayerID is not { } playerID || stop.IsCancellationRequested)
                return;
            var isGone = FindCaller(playerID) == caller && online.Remove(playerID);
            Run(() =>
            {
                if (isGone)
                    ReportSignOut(playerID);
                caller.Left?.Invoke();
            });
        }
    }

    /// <summary>Stops after the answer that is being stored.</summary>
    public void Dispose()
    {
        stop.Cancel();
        http?.Dispose();
        game?.Dispose();
        chat?.Dispose();
        if (relay.IsValueCreated)
            Relay.Dispose();
        lock (gate)
            Documents.Dispose();
        owner.Dispose();
    }

    /// <summary>When this server began; its events count from there.</summary>
    [Stored("server_start")]
    sealed record ServerStart([property: JsonPropertyName("first_day")] DateTime FirstDay);
}
