using System.Collections.Concurrent;

namespace Quenvar.Backend;

/// <summary>
/// The requests of one connection, in order. One is pending at a time, and each frame handles one message of the server, so that a burst
/// spreads over frames.
/// </summary>
sealed class TCPService(Connection settings, BackendService backend)
{
    const int DelayIntervalMS = 1000;

    readonly Queue<OutgoingRequest> requests = [];

    /// <summary>Changed by the main thread, read by the connection's.</summary>
    readonly ConcurrentDictionary<string, EventListeners> listeners = [];

    /// <summary>Events that nobody has been told yet.</summary>
    readonly Queue<ServerEvent> events = [];
    TCPConnection? connection;
    string? uuid;
    float nextDelayMS;

    public Connection Settings => settings;

    /// <summary>The server has accepted this client.</summary>
    public bool IsConnected { get; private set; }

    public bool HasRequests => connection != null && requests.Count > 0;

    /// <summary>A request waits for its reply, on a connection that may still bring one.</summary>
    public bool IsBusy => IsConnected && requests.Count > 0;

    public void Connect()
    {
        if (Check.That(connection == null, "Already connected, disconnect first!"))
            connection = new(settings, name => listeners.GetValueOrDefault(name));
    }

    /// <summary>
    /// Drops the pending request, as the server may have received it or not. Those behind it wait for the next connection.
    /// </summary>
    public void Disconnect()
    {
        connection?.Stop();
        connection = null;
        IsConnected = false;
        uuid = null;
        nextDelayMS = 0;
        events.Clear();
        if (requests.TryPeek(out var head) && head.Status == RequestStatus.Pending)
            requests.Dequeue();
    }

    /// <summary>Names the session in every keep-alive until the connection ends.</summary>
    public void SetUUID(string uuid)
    {
        if (!Check.That(this.uuid == null, "UUID is already set!"))
            return;
        this.uuid = uuid;
        connection?.UUID = uuid;
    }

    public void Enqueue(OutgoingRequest request)
    {
        requests.Enqueue(request);
        SendHead();
    }

    public EventListeners<T> ListenersOf<T>(string name) where T : class =>
        listeners.GetOrAdd(name, _ => new EventListeners<T>()) as EventListeners<T>
        ?? throw new InvalidOperationException($"{name} comes with another record than {typeof(T).Name}");

    public void Update()
    {
        if (connection == null)
            return;
        if (connection.TryReceive(out var response))
            Take(response);
        while (!backend.HoldsEvents && events.TryDequeue(out var told))
            Tell(told);
        SendHead();
        WatchDelay();
    }

    void Take(Response response)
    {
        switch (response)
        {
            case Welcome { IsSupported: false } refusal when settings.IsForceUpdateUnsupportedClient:
                backend.OnFatalError(this, new() { StatusCode = ErrorCode.ForceUpdate, Raw = refusal.StoreURL });
                break;
            case Welcome:
                IsConnected = true;
                break;
            case ServerEvent told:
                backend.OnMessageReceived(this, told);
                // The reply to a keep-alive only brings the time.
                if (told.ActionName != KeepAliveRequest.Action)
                    events.Enqueue(told);
                break;
            case { StatusCode: ErrorCode.MaintenanceMode or ErrorCode.ServerFull }:
            case { StatusCode: >= ErrorCode.TcpResponseException and <= ErrorCode.ClientDisconnected }:
                backend.OnFatalError(this, response);
                break;
            default:
                nextDelayMS = 0;
                backend.OnMessageReceived(this, response);
                requests.Dequeue().OnResponse(response);
                break;
        }
    }

    void Tell(ServerEvent told)
    {
        // Without a listener when it arrived, the event is read only now.
        if (Check.That(listeners.TryGetValue(told.ActionName, out var heard),
            $"Missing data type that match to this event: {told.ActionName}"))
            SafeInvoke.Invoke(() => heard!.Tell(told.Model ?? heard.ReadModel(System.Text.Encoding.UTF8.GetBytes(told.Raw))));
    }

    void SendHead()
    {
        if (!IsConnected || !requests.TryPeek(out var head) || head.Status != RequestStatus.Inactive)
            return;
        head.OnSent();
        connection!.Send(head);
    }

    void WatchDelay()
    {
        if (!requests.TryPeek(out var head) || head.Status != RequestStatus.Pending
            || head.ElapsedTimeMS <= Math.Max(settings.MaxTCPDelayMS, nextDelayMS))
            return;
        nextDelayMS = head.ElapsedTimeMS + DelayIntervalMS;
        backend.OnMessageDelayed(this, head.ElapsedTimeMS);
    }
}
