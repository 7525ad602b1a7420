using Quenvar.Engine;
using Quenvar.Relay;

namespace Quenvar.Framework;

/// <summary>Keeps the relay connection of a game: connects, tries again after each failure, and hands out what arrives.</summary>
public sealed class RelayPeer : Component
{
    const float AutoconnectDelay = 1;

    readonly RelayClient client = new();
    RelaySettings settings = new();
    float retryTimer;
    bool autoconnect;

    /// <summary>This client left its room or lost the relay.</summary>
    public event Action? PlayerDisconnected;

    /// <summary>Another participant has left: whether it was a spectator, and its number.</summary>
    public event Action<bool, int>? OpponentDisconnected;

    public IRelayClient Client => client;
    public bool IsConnected => client.Connected;

    /// <summary>Why the last attempt to enter a room failed; null if it did not.</summary>
    public string? JoinError { get; private set; }

    protected override void OnWake()
    {
        client.ConnectionFailed += TryAgain;
        client.ConnectionLost += cause =>
        {
            TryAgain(cause);
            PlayerDisconnected?.Invoke();
        };
        client.RoomRefused += reason => JoinError = reason;
        client.RoomLeft += () => PlayerDisconnected?.Invoke();
        client.ActorLeft += actor => OpponentDisconnected?.Invoke(actor.IsObserver, actor.Number);
    }

    /// <summary>The region through whose address the relay is reached.</summary>
    public string Region { get; private set; } = RelaySettings.NoRegion;

    /// <summary>Connects as soon as possible, and again whenever the connection breaks.</summary>
    public void AutoConnect(RelaySettings relay, string region = RelaySettings.NoRegion)
    {
        if (Region != region)
            client.Disconnect();
        settings = relay;
        Region = region;
        retryTimer = 0;
        autoconnect = true;
    }

    public void Disconnect()
    {
        autoconnect = false;
        client.Disconnect();
    }

    /// <param name="ticket">Came with the match; it decides whether the client only watches.</param>
    /// <param name="rules">A hash of the rules by which this game plays.</param>
    public void JoinRoom(string roomID, string ticket, int rules)
    {
        JoinError = null;
        client.Join(roomID, ticket, rules);
    }

    protected override void OnFrame()
    {
        retryTimer -= Clock.UnscaledDelta;
        if (autoconnect && !IsConnected && retryTimer < 0)
        {
            retryTimer = float.MaxValue;
            var (host, port) = settings.GetAddress(Region);
            client.Connect(host, port);
        }
        client.Service();
    }

    void TryAgain(string cause)
    {
        retryTimer = AutoconnectDelay;
        EngineLog.Warning($"No connection to the relay: {cause}");
    }

    protected override void OnDestroy() => client.Dispose();
}
