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
}

/// <summary>
/// The whole other side of the game: configuration and pictures over HTTP, game and chat connections. Requests are
/// answered one after the other, each in a transaction of its own.
/// </summary>
public sealed class LocalServer : IDisposable
{
    public const int DefaultPort = 7520;

    readonly Lock gate = new();
    readonly CancellationTokenSource stop = new();
    readonly Dictionary<string, GameAction> actions;
    readonly Dictionary<string, Caller> online = [], chatting = [];

    /// <summary>What the running action wants done once its changes are stored.</summary>
    readonly List<Action> afterwards = [];
    readonly string password;
    readonly StoreOwner owner;
    readonly Dictionary<string, string> regions;
    readonly ConnectionListener game;
    readonly ConnectionListener chat;
    readonly ConnectionListener http;

    LocalServer(ServerOptions options)
    {
        password = new Secrets(Path.Combine(options.Folder, "secrets")).Get("game-password");
        owner = new(options.Folder);
        Documents = new(Path.Combine(options.Folder, "lirra.db"));
        var start = Run(documents => documents.Find<ServerStart>("") ?? documents.Add("", new ServerStart(Clock.Now.Date)));
        Content = new(options.ContentFolder, start.FirstDay, Clock, options.PrefersPeople);
        Languages = [.. JsonText.Read<LocalizationConfig>(File.ReadAllBytes(Path.Combine(options.ContentFolder, "text", "localization.json")))!
            .SupportedLanguages.Select(language => language.LanguageCode)];
        actions = GameAction.FindAll(this);
        game = new(options.IsOpen, 0, (socket, stop) => new GameConnection(this, socket).Run(stop), stop.Token);
        chat = new(options.IsOpen, 0, (socket, stop) => new ChatConnection(this, socket).Run(stop), stop.Token);
        var shared = new SharedFolder(Path.GetFullPath(Path.Combine(options.Folder, "shared")), password, Clock);
        var host = new HttpHost(this, options.ContentFolder, shared);
        http = new(options.IsOpen, options.Port, host.Serve, stop.Token);
        Relay = new(options.IsOpen, options.RelayPort);
        regions = options.Regions;
        MatchMaker = new(this);
        MatchQueue = new(this);
        LobbyRooms = new(this);
        owner.Tell(RemoteConfigURL);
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

    public ServerClock Clock { get; } = new();
    public int Port => http.Port;

    /// <summary>The address at which a game on this machine begins.</summary>
    public string RemoteConfigURL => ConfigURL("127.0.0.1", Port);

    /// <summary>The same for a game that joins the server of another machine.</summary>
    public static string ConfigURL(string host, int port = DefaultPort) => $"http://{host}:{port}/{HttpHost.ConfigPath}";

    internal Documents Documents { get; }
    internal GameContent Content { get; }
    internal RelayServer Relay { get; }
    internal MatchMaker MatchMaker { get; }
    internal MatchQueue MatchQueue { get; }
    internal LobbyRooms LobbyRooms { get; }
    internal IReadOnlyList<string> Languages { get; }
    internal byte[] Welcome { get; } = ReplyLine.Line(new { welcome = "Lirra", supported_clients = new[] { BuildInfo.GetBuildNumber() } });

    /// <summary>Where everything is, as seen by a client that reached this server under a host name.</summary>
    internal RemoteConfig GetConfig(string host)
    {
        return new()
        {
            Maintenance = new(),
            GameServer = At(ConnectionType.GameServer, game.Port),
            ChatServer = At(ConnectionType.ChatServer, chat.Port),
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

    /// <summary>Answers a request. What it changed is stored before this returns.</summary>
    internal byte[] Answer(RequestLine line, Caller caller)
    {
        if (!line.IsSignedWith(password))
            return Refuse(ErrorCode.BadRequest, "The signature is wrong");
        if (!actions.TryGetValue(line.Action, out var action))
            return Refuse(ErrorCode.NotFound, "There is no such action");
        try
        {
            var request = RequestForm.Of(action.RequestType).Read(line.Parameters);
            return Run(_ => ReplyLine.Success(line.Action, action.Run(request, caller), line.IsCompressed, Clock.Milliseconds));
        }
        catch (Refused refusal)
        {
            return Refuse(refusal.Code, refusal.Message);
        }
        catch (Exception failure) when (failure is JsonException or FormatException)
        {
            return Refuse(ErrorCode.BadRequest, "A parameter is not what it should be");
        }
        catch (Exception failure) when (failure is not OperationCanceledException && !stop.IsCancellationRequested)
        {
            EngineLog.Error($"{line.Action} failed: {failure}");
            return Refuse(ErrorCode.ClientInputError, "The server could not do this");
        }

        byte[] Refuse(ErrorCode code, string message) => ReplyLine.Error(line.Action, code, message, Clock.Milliseconds);
    }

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

    /// <summary>The same over the chat.</summary>
    internal void PushToChat(string playerID, string name, object payload)
    {
        if (chatting.GetValueOrDefault(playerID) is { } caller)
            afterwards.Add(() => caller.Send(ReplyLine.Event(name, payload)));
    }

    internal void JoinChat(string playerID, Caller caller)
    {
        caller.PlayerID = playerID;
        chatting[playerID] = caller;
    }

    /// <summary>The connection on which a player is signed in.</summary>
    internal Caller? FindCaller(string playerID) => online.GetValueOrDefault(playerID);

    internal void SignIn(string playerID, Caller caller) => afterwards.Add(() =>
    {
        if (caller.PlayerID != null)
            online.Remove(caller.PlayerID);
        caller.PlayerID = playerID;
        online[playerID] = caller;
    });

    internal void SignOut(string playerID)
    {
        LobbyRooms.Leave(playerID);
        FindCaller(playerID)?.Left?.Invoke();
        afterwards.Add(() =>
        {
            if (online.Remove(playerID, out var caller))
                (caller.PlayerID, caller.Left) = (null, null);
            if (chatting.Remove(playerID, out var speaker))
                speaker.PlayerID = null;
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
            if (chatting.GetValueOrDefault(playerID) == caller)
                chatting.Remove(playerID);
            Run(_ =>
            {
                if (isGone)
                    LobbyRooms.Leave(playerID);
                caller.Left?.Invoke();
                return true;
            });
        }
    }

    /// <summary>Stops after the answer that is being stored.</summary>
    public void Dispose()
    {
        stop.Cancel();
        http.Dispose();
        game.Dispose();
        chat.Dispose();
        Relay.Dispose();
        lock (gate)
            Documents.Dispose();
        owner.Dispose();
    }

    /// <summary>When this server began; its events count from there.</summary>
    sealed record ServerStart(DateTime FirstDay);
}
