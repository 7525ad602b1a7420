using System.Diagnostics;
using System.Globalization;
using System.Net;
using Quenvar.Build;
using Quenvar.Localization;
using Quenvar.QVConfig;

namespace Quenvar.Lirra.Server;

/// <summary>
/// The game's server: configuration and pictures over HTTP, game and chat connections, and the relay. Requests are answered one after the
/// other, each in a transaction of its own.
/// </summary>
public sealed class LocalServer : IDisposable
{
    public const int DefaultPort = 7520;

    static readonly TimeSpan tickInterval = TimeSpan.FromSeconds(1);

    /// <summary>The time limit for ticks in one turn, so that no request waits for the ticks of all features.</summary>
    static readonly TimeSpan tickTurn = TimeSpan.FromMilliseconds(2);

    readonly Lock gate = new();
    readonly CancellationTokenSource stop = new();
    readonly Dictionary<string, Caller> online = [];

    /// <summary>Called once the running transaction is stored.</summary>
    readonly List<Action> afterwards = [];
    readonly string password;
    readonly StoreOwner owner;
    readonly ServerOptions options;
    readonly ConnectionListener? game, chat, http;
    readonly Lazy<RelayServer> relay;
    bool isStarted;

    LocalServer(ServerOptions given)
    {
        options = given.Shift == TimeSpan.Zero ? given : given with { Folder = StoreOwner.CopyStore(given.Folder) };
        WorksOnCopy = options != given;
        Clock = new(options.StoppedAt, options.StartsAt) { Shift = options.Shift };
        Chance = options.Seed is { } seed ? new(seed) : new();
        Secrets = new(Path.Combine(options.Folder, "secrets"));
        password = Secrets.Get("game-password");
        owner = new(options.Folder);
        Documents = owner.OpenDocuments(Clock);
        var start = Run(documents =>
        {
            var known = documents.Find<ServerStart>("") ?? new(Clock.Now.Date);
            return documents.Add("", known with { Recovery = documents.Recovery ?? known.Recovery });
        });
        Recovery = start.Recovery;
        Content = new(options.ContentFolder, start.FirstDay, Clock, options.PrefersPeople);
        var languageFile = Path.Combine(options.ContentFolder, "text", "localization.json");
        Languages = [.. JsonText.Read<LocalizationConfig>(File.ReadAllBytes(languageFile))!
            .SupportedLanguages.Select(language => language.LanguageCode)];
        Requests = new(this, password, options.ForcesUpdate);
        Features = new(this);
        relay = new(() => new(options.Address, options.RelayPort, Clock));
        if (Clock.IsStopped)
            return;

        _ = Relay;
        Turns.Start();
        game = new(options, options.GamePort, new(ServeGame, ClientConnection.Full, options.MaxGames), stop.Token);
        chat = new(options, options.ChatPort, new(ServeChat, ClientConnection.Full, options.MaxGames), stop.Token);
        var shared = new SharedFolder(Path.GetFullPath(Path.Combine(options.Folder, "shared")), this);
        var host = new HttpHost(this, options.ContentFolder, shared, options.MakePicture);
        http = new(options, options.Port, new(host.Serve, HttpHost.Full, HttpHost.Places), stop.Token);
        owner.PublishAddress(RemoteConfigURL);
        _ = Task.Run(KeepTicking);

        Task ServeGame(Stream stream, IPAddress from, CancellationToken stop) => new GameConnection(this, stream, from).Run(stop);
        Task ServeChat(Stream stream, IPAddress from, CancellationToken stop) => new ChatConnection(this, stream, from).Run(stop);
    }

    public static LocalServer Start(string folder) => Start(new ServerOptions { Folder = folder });
    public static LocalServer Start(ServerOptions options) => new(options);

    /// <summary>Null when another server uses the folder already, perhaps one that started at the same moment.</summary>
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

    /// <summary>The configuration address of the server that uses a folder, also in another process; null when there is none.</summary>
    public static string? FindRunning(string folder) => StoreOwner.FindAddress(folder);

    public ServerClock Clock { get; }

    /// <summary>A single player's server, which he stops by closing the game.</summary>
    internal bool IsOwn => !options.PrefersPeople;

    /// <summary>Nothing that happens on this server is kept.</summary>
    public bool WorksOnCopy { get; }
    public int Port => http!.Port;

    /// <summary>The address of the remote configuration for a game on this machine.</summary>
    public string RemoteConfigURL =>
        ConfigURL(GetHost(options.Address, all: $"{IPAddress.Loopback}"), Port, IsEncrypted);

    /// <summary>The host in the URLs of a server that listens on this address; <paramref name="all"/> if it listens on all.</summary>
    public static string GetHost(IPAddress address, string all) =>
        address.Equals(IPAddress.Any) || address.Equals(IPAddress.IPv6Any) ? all : new UriBuilder("http", $"{address}").Host;

    /// <summary>The same for a game that joins the server of another machine.</summary>
    public static string ConfigURL(string host, int port = DefaultPort, bool isEncrypted = false) =>
        $"{GetScheme(isEncrypted)}{host}:{port}/{HttpHost.ConfigPath}";

    static string GetScheme(bool isEncrypted) => isEncrypted ? "https://" : "http://";

    bool IsEncrypted => options.Certificate != null;

    /// <summary>The last recovery of the store that has taken something away; null if there was none.</summary>
    internal StoreRecovery? Recovery { get; }

    /// <inheritdoc cref="ServerOptions.ShortestRound"/>
    internal TimeSpan ShortestRound => options.ShortestRound;

    /// <summary>Bans a player or lets him play again; false when there is no such player.</summary>
    public bool SetBan(string playerID, bool isBan) =>
        Run(documents => (documents.Find<Account>(playerID)?.Data.User.IsBan = isBan) != null);

    /// <summary>The people with a name, which is compared in any case and need not be unique.</summary>
    public IEnumerable<LeaderboardPlayerItemData> FindPeople(string name) => Run(_ => Features.Get<PlayerBoards>().GetRows()
        .Top(int.MaxValue, row => row.PlayerName.Equals(name, StringComparison.OrdinalIgnoreCase)
            && Features.Get<Residents>().Find(row.PlayerId) == null)
        .Select(found => found.Row));

    internal bool IsStopping => stop.IsCancellationRequested;
    internal Documents Documents { get; }
    internal GameContent Content { get; }
    internal Secrets Secrets { get; }
    internal ServerFeatures Features { get; }
    internal RequestDispatcher Requests { get; }

    /// <summary>One thread runs all requests and ticks, because switching threads would take longer.</summary>
    internal Turns Turns { get; } = new();
    internal Random Chance { get; }
    internal RelayServer Relay => relay.Value;
    internal IReadOnlyList<string> Languages { get; }
    internal byte[] Welcome => field ??= ReplyLine.Line(new
    {
        welcome = "Lirra", supported_clients = options.ForcesUpdate ? [] : new[] { BuildInfo.GetBuildNumber() },
        update = new { store_android = options.UpdateURL },
    });

    /// <summary>The remote configuration for a client that reached this server under a host name.</summary>
    internal RemoteConfig GetConfig(string host)
    {
        return new()
        {
            Maintenance = options.Maintenance, StoreRecovery = Recovery,
            LinkKey = options.Maintenance.IsMaintenance ? new LinkSigner(options.Folder).PublicKey : "",
            RazEzeInfo = new() { SponsorQuestCountries = "all", SponsorQuestAndroid = true },
            GameServer = At(ConnectionType.GameServer, game!.Port),
            ChatServer = At(ConnectionType.ChatServer, chat!.Port),
            RelayServer = new()
            {
                Address = host, Port = Relay.Port.ToString(CultureInfo.InvariantCulture),
                Regions = options.Regions, UseBestRegion = options.Regions.Count > 0, SaveBestRegion = true,
                SyncWindowDropDelay = RelayServer.SyncWindowDropDelay,
            },
            DefaultLanguageCode = GameData.DefaultLanguageCode, IsLiveAnalytics = true,
            SupportedLanguages = [.. Languages],
        };

        Connection At(ConnectionType type, int port) => new()
        {
            Type = type, Host = host, Port = port, APIVersion = "1", Password = password, SSL = IsEncrypted,
            HTTPPrefix = GetScheme(IsEncrypted), HTTPPostfix = $":{Port}/{HttpHost.ActionPath}",
            BaseFileStorageURL = $"{GetScheme(IsEncrypted)}{host}:{Port}/{HttpHost.StoragePath}",
        };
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
        // At once, so that the first player to sign in does not wait for it.
        StartFeatures();
        using var timer = new PeriodicTimer(tickInterval);
        while (await timer.WaitForNextTickAsync() && !IsStopping)
            try
            {
                for (var due = new Queue<ServerFeature>(Features); due.Count > 0;)
                    await Turns.Run(this, () => TickSome(due));
            }
            catch (Exception failure)
            {
                if (!IsStopping)
                    EngineLog.Error($"A tick failed: {failure}");
            }
    }

    /// <summary>Most features have nothing to do, so one turn takes many of them. One that has more to do stays in the queue.</summary>
    bool TickSome(Queue<ServerFeature> due)
    {
        for (var start = Stopwatch.GetTimestamp(); due.Count > 0 && Stopwatch.GetElapsedTime(start) < tickTurn;)
            if (!Tick(due.Peek()))
                due.Dequeue();
        return due.Count > 0;
    }

    /// <summary>Lets every feature do what is due.</summary>
    internal void Tick()
    {
        StartFeatures();
        foreach (var feature in Features)
            while (Tick(feature)) { }
    }

    /// <summary>True when the feature has more to do.</summary>
    bool Tick(ServerFeature feature) => TryRun(feature, feature.Tick) && feature.IsBehind;

    /// <summary>Starts the features once. The constructor cannot do it, because the game data is still being built then.</summary>
    internal void StartFeatures()
    {
        lock (gate)
        {
            if (isStarted)
                return;
            isStarted = true;
            foreach (var feature in Features)
                TryRun(feature, feature.Start);
        }
    }

    /// <summary>One transaction for each feature, so that one that fails does not stop the others.</summary>
    bool TryRun(ServerFeature feature, Action step)
    {
        try
        {
            Run(step);
            return true;
        }
        catch (Exception failure)
        {
            if (!IsStopping)
                EngineLog.Error($"{feature.GetType().Name} failed: {failure}");
            return false;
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

    /// <summary>Sends an event to a signed-in player once the running transaction is stored.</summary>
    internal void Push(string playerID, string name, object payload)
    {
        if (FindCaller(playerID) is { } caller)
            afterwards.Add(() => caller.Send(ReplyLine.Event(name, payload)));
    }

    /// <summary>Runs an action once the running transaction is stored, and not at all if it fails.</summary>
    internal void AfterStoring(Action action) => afterwards.Add(action);

    /// <summary>The connection on which a player is signed in.</summary>
    internal Caller? FindCaller(string playerID) => online.GetValueOrDefault(playerID);

    /// <summary>The ids of the players who are signed in.</summary>
    internal IReadOnlyCollection<string> OnlinePlayers => online.Keys;

    internal void SignIn(Account player, Caller caller)
    {
        // The player who was signed in on this connection before leaves his rooms and queues.
        if (caller.PlayerID is { } former && former != player.ID)
            SignOut(former);
        Features.Report(Features.CatchUp(player), new PlayerSignedIn());
        afterwards.Add(() =>
        {
            caller.PlayerID = player.ID;
            online[player.ID] = caller;
        });
    }

    void ReportSignOut(string playerID)
    {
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
            {
                caller.PlayerID = null;
                caller.Left = null;
            }
        });
    }

    /// <summary>The connection has ended.</summary>
    internal void SignOut(Caller caller)
    {
        lock (gate)
        {
            if (caller.PlayerID is not { } playerID || IsStopping)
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

    /// <summary>Stops once the running transaction has ended.</summary>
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
        // Work that is still queued fails, because the server has stopped.
        Turns.Close();
        owner.Dispose();
    }

    /// <summary>The server's first day, from which events are counted, and the last recovery of its store.</summary>
    [Stored("server_start")]
    sealed record ServerStart([property: JsonPropertyName("first_day")] DateTime FirstDay)
    {
        [JsonPropertyName("recovery")] public StoreRecovery? Recovery { get; init; }
    }
}
