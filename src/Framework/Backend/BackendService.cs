namespace Quenvar.Backend;

/// <summary>Whether a connection was lost after the game was in the background, and for how long.</summary>
[Flags]
public enum DisconnectionFlags { None = 0, SessionTimeout = 1, DisconnectInBackground = 2 }

/// <summary>
/// The game's connections to its servers. It never reconnects and never repeats a request by itself:
/// it raises one event, and the listeners decide.
/// </summary>
public sealed class BackendService : MonoSingleton<BackendService>
{
    readonly Dictionary<ConnectionType, TCPService> services = [];
    TimeManager? timeManager;
    RESTService? rest;

    /// <summary>The game was in the background, and no message has arrived since it came back.</summary>
    bool wasPaused;
    long pauseTimestamp;

    public event Action<ConnectionType>? ConnectionFailed;
    public event Action<ConnectionType>? ServerFull;
    public event Action<ConnectionType, DisconnectionFlags>? Disconnected;

    /// <summary>Raised with the seconds for which a request has been unanswered.</summary>
    public event Action<ConnectionType, float>? MessageDelayed;

    /// <summary>The server requires a newer game; the text is its address.</summary>
    public event Action<ConnectionType, string>? ForceUpdateOccurred;
    public event Action<ConnectionType, string>? MaintenanceOccurred;

    /// <summary>The signed-in player, named in every request.</summary>
    public string? PlayerID { get; set; }

    /// <summary>Pushed events wait. The server may send some to a player whose game is still loading, and has no listeners yet.</summary>
    public bool HoldsEvents { get; set; }

    public TimeManager TimeManager => timeManager ??= new(Clock);
    public long ServerTime => TimeManager.ServerTime;
    public DateTime ServerDateTime => TimeManager.ServerDateTime;
    public DateTime ServerDateTimeLocal => TimeManager.ServerDateTimeLocal;

    internal RESTService REST => rest ??= new();

    /// <summary>Must be called before any other use of the connection.</summary>
    public void AddConnection(Connection connection)
    {
        if (Check.That(!services.ContainsKey(connection.Type), "Connection already present!"))
            services[connection.Type] = new(connection, this);
    }

    public Connection GetConnection(ConnectionType type) => Service(type).Settings;
    public void Connect(ConnectionType type) => Service(type).Connect();
    public void Disconnect(ConnectionType type) => services.GetValueOrDefault(type)?.Disconnect();

    /// <summary>True once the server has accepted this client.</summary>
    public bool IsConnected(ConnectionType type) => services.GetValueOrDefault(type)?.IsConnected == true;

    /// <summary>A request to the game server is still unanswered.</summary>
    public bool IsAsking => services.GetValueOrDefault(ConnectionType.GameServer)?.HasRequests == true;

    /// <summary>Some request still waits for its reply.</summary>
    public bool IsBusy => services.Values.Any(service => service.IsBusy);

    public void SetConnectionUUID(ConnectionType type, string uuid) => Service(type).SetUUID(uuid);

    TCPService Service(ConnectionType type) =>
        services.GetValueOrDefault(type) ?? throw new InvalidOperationException($"Add the connection first: {type}");

    /// <summary>
    /// Sends a request when those before it are answered. The callback runs once, in a later frame, unless the connection ends, which only
    /// this service's events report.
    /// </summary>
    public void SendRequest<T>(GameRequest<T> request, Action<Response<T>>? callback = null) where T : class
    {
        request.PlayerID ??= PlayerID;
        Send(request, callback);
    }

    public void SendRequest(ChatRequest request, Action<Response<NoData>>? callback = null) => Send(request, callback);

    void Send<T>(Request request, Action<Response<T>>? callback) where T : class =>
        Service(request.ConnectionType).Enqueue(new OutgoingRequest<T>(request, callback));

    /// <summary>Sends a request to the game server over HTTP, which needs no open connection.</summary>
    public void SendOverHTTP<T>(GameRequest<T> request, Action<Response<T>> callback) where T : class
    {
        var connection = GetConnection(request.ConnectionType);
        var outgoing = new OutgoingRequest<T>(request, callback);
        var query = RequestLine.Sign(request, connection)
            .Select(parameter => $"{Uri.EscapeDataString(parameter.Key)}={Uri.EscapeDataString(parameter.Value)}");
        outgoing.OnSent();
        var url = $"{connection.HTTPPrefix}{connection.Host}{connection.HTTPPostfix}{request.ActionName}?{string.Join('&', query)}";
        REST.SendQueued(new(url),
            answer => outgoing.OnResponse(answer.StatusCode == (int)ErrorCode.RestResponseException
                ? new() { StatusCode = ErrorCode.RestResponseException, ExceptionMessage = answer.ExceptionMessage }
                : ResponseParser.Parse(answer.RawBytes, outgoing, _ => null)));
    }

    /// <summary>Calls back for every event of this name that the server pushes, until the result is disposed.</summary>
    public IDisposable Listen<T>(string eventName, Action<T> listener, ConnectionType type = ConnectionType.GameServer) where T : class
    {
        var listeners = Service(type).ListenersOf<T>(eventName);
        listeners.Add(listener);
        return new Subscription(() => listeners.Remove(listener));
    }

    protected override void OnFrame()
    {
        rest?.Update();
        foreach (var service in services.Values.ToArray())
            service.Update();
    }

    internal void OnMessageReceived(TCPService service, Response response)
    {
        wasPaused = false;
        if (service.Settings.Type == ConnectionType.GameServer && response.ServerTime != 0)
            TimeManager.UpdateServerTime(response.ServerTime);
    }

    internal void OnMessageDelayed(TCPService service, long elapsedMS) =>
        Raise(MessageDelayed, listener => listener(service.Settings.Type, elapsedMS / 1000f));

    /// <summary>Closes the connection and raises the event for the cause.</summary>
    internal void OnFatalError(TCPService service, Response response)
    {
        var type = service.Settings.Type;
        service.Disconnect();
        EngineLog.Warning($"[{type}] The connection ended: {response}");
        switch (response.StatusCode)
        {
            case ErrorCode.MaintenanceMode:
                Raise(MaintenanceOccurred, listener => listener(type, response.Raw));
                break;
            case ErrorCode.ServerFull when type == ConnectionType.GameServer:
                Raise(ServerFull, listener => listener(type));
                break;
            case ErrorCode.ConnectionTimeout or ErrorCode.ServerFull:
                Raise(ConnectionFailed, listener => listener(type));
                break;
            case ErrorCode.ForceUpdate:
                Check.That(response.Raw != "", "Missing store URL in force update response");
                Raise(ForceUpdateOccurred, listener => listener(type, response.Raw));
                break;
            default:
                var flags = GetFlags(service.Settings);
                Raise(Disconnected, listener => listener(type, flags));
                break;
        }
    }

    DisconnectionFlags GetFlags(Connection settings)
    {
        if (!wasPaused)
            return DisconnectionFlags.None;
        var isTimeout = ServerTime - pauseTimestamp > settings.SessionTimeoutS * 1000;
        return DisconnectionFlags.DisconnectInBackground | (isTimeout ? DisconnectionFlags.SessionTimeout : DisconnectionFlags.None);
    }

    /// <summary>An exception in a listener does not stop the others.</summary>
    static void Raise<T>(T? listeners, Action<T> call) where T : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            SafeInvoke.Invoke(() => call(listener));
    }

    protected override void OnAppPaused(bool isPaused)
    {
        if (isPaused)
            pauseTimestamp = ServerTime;
        else
            wasPaused = true;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        foreach (var service in services.Values)
            service.Disconnect();
    }
}
