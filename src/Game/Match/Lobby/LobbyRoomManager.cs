namespace Quenvar.Lirra.Match;

/// <summary>The lobby room in which the player is: enters and leaves it, one request at a time, and follows what happens there.</summary>
public sealed class LobbyRoomManager : MonoSingleton<LobbyRoomManager>
{
    readonly List<IDisposable> listening = [];
    bool isBusy;

    public Signal RoomEntered { get; } = new();

    /// <summary>Without a reply when the relay cannot be reached.</summary>
    public Signal<Response?> CreateFailed { get; } = new();
    public Signal<Response> JoinFailed { get; } = new();
    public Signal<Response> ReadyFailed { get; } = new();
    public Signal PlayersUpdated { get; } = new();
    public Signal ReadyStatesUpdated { get; } = new();
    public Signal ObserverAmountUpdated { get; } = new();
    public Signal RoomStateChanged { get; } = new();

    /// <summary>A fighter left, and another one is still there.</summary>
    public Signal PlayerLeft { get; } = new();

    /// <summary>The last fighter left, and with him the room.</summary>
    public Signal RoomClosed { get; } = new();
    public Signal MatchReady { get; } = new();

    /// <summary>Null while the player is in no room.</summary>
    public LobbyRoom? Room { get; private set; }

    /// <summary>The match that was last begun in the room.</summary>
    public MatchmakingData? MatchData { get; private set; }

    /// <summary>No room could be made, since the relay cannot be reached.</summary>
    public bool IsDisconnected { get; private set; }

    /// <summary>Whether the room's dialog opens again after a match.</summary>
    public bool AutoOpenLobbyRoomDialog { get; set; }

    /// <summary>Returns false if the request was not sent. So do the other requests.</summary>
    /// <param name="observerDelay">In seconds.</param>
    public bool CreateRoom(bool isAllowObservation, int observerDelay)
    {
        if (!TryBeginEntering("create"))
            return false;
        StartRoutine(Create(isAllowObservation, observerDelay));
        return true;
    }

    public bool JoinRoom(string roomID, bool observer)
    {
        if (roomID.Length == 0 || !TryBeginEntering("join"))
            return false;
        CurrentPlayer.Send(new JoinLobbyRoom(roomID) { Observer = observer ? 1 : 0 }, response => OnEntered(response, refusal =>
        {
            LirraAnalyticsCustomMatch.Instance.LogJoinRoomEvent(null, roomID, status: false, isGuest: !observer);
            JoinFailed.Raise(refusal);
        }));
        return true;
    }

    bool TryBeginEntering(string action)
    {
        if (!Check.That(Room == null, $"LobbyRoomManager, {action} room while already in a room is not allowed")
            || !Check.That(!isBusy, $"LobbyRoomManager, {action} room while other request is in progress not allowed"))
            return false;
        isBusy = true;
        IsDisconnected = false;
        // The first event may follow the reply at once.
        Listen<LobbyRoomJoinEvent>(LobbyEvent.Join, OnPlayerJoined);
        Listen<LobbyRoomLeftEvent>(LobbyEvent.Left, OnPlayerLeft);
        Listen<LobbyRoomReadyEvent>(LobbyEvent.Ready,
            change => Apply(room => room.ReadyPlayers = change.ReadyPlayers, ReadyStatesUpdated));
        Listen<LobbyRoomObserverUpdateEvent>(LobbyEvent.ObserverChanged,
            change => Apply(room => room.ObserverAmount = change.ObserverAmount, ObserverAmountUpdated));
        Listen<LobbyRoomStateChangeEvent>(LobbyEvent.StateChanged,
            change => Apply(room => room.IsRoundStarted = change.IsRoundStarted, RoomStateChanged));
        Listen<MatchmakingData>(MatchmakingData.ActionName, match => Apply(room =>
        {
            MatchData = match;
            match.Region = room.Region;
            room.ReadyPlayers = [];
        }, MatchReady));
        return true;
    }

    void Listen<T>(string name, Action<T> listener) where T : class => listening.Add(BackendService.Instance.Listen(name, listener));

    void StopListening()
    {
        foreach (var subscription in listening)
            subscription.Dispose();
        listening.Clear();
    }

    IEnumerator Create(bool isAllowObservation, int observerDelay)
    {
        var relay = BattleController.Instance.Relay;
        yield return relay.Connect();
        if (relay.IsConnected)
        {
            var request = new CreateLobbyRoom(relay.Region)
            {
                AllowObservation = isAllowObservation ? 1 : 0, ObserverDelay = observerDelay,
            };
            CurrentPlayer.Send(request, response => OnEntered(response, refusal => CreateFailed.Raise(refusal)));
            yield break;
        }
        IsDisconnected = true;
        isBusy = false;
        StopListening();
        CreateFailed.Raise(null);
    }

    void OnEntered(Response<EnterLobbyRoomResponse> response, Action<Response> failed)
    {
        isBusy = false;
        if (response.IsSuccess && response.ModelData.Room is { } room)
        {
            Enter(room);
            return;
        }
        StopListening();
        failed(response);
    }

    internal void Enter(LobbyRoom room)
    {
        Room = room;
        RoomEntered.Raise();
    }

    /// <summary>Tells the server that the player is ready. The host's call starts the match.</summary>
    public bool SetReady()
    {
        if (!Check.That(Room != null, "LobbyRoomManager, set ready state while not in a room is not allowed")
            || !Check.That(!isBusy, "LobbyRoomManager, set ready state while other request is in progress not allowed"))
            return false;
        isBusy = true;
        CurrentPlayer.Send(new SetLobbyRoomReady(Room!.RoomID), response =>
        {
            isBusy = false;
            if (!response.IsSuccess)
                ReadyFailed.Raise(response);
        });
        return true;
    }

    public void Leave()
    {
        if (!Check.That(Room != null, "LobbyRoomManager, leaving while not in a room is not allowed"))
            return;
        StopListening();
        Room = null;
        IsDisconnected = false;
        BattleController.Instance.DisconnectRelay();
        CurrentPlayer.Send(new LeaveLobbyRoom());
    }

    void Apply(Action<LobbyRoom> change, Signal? changed)
    {
        if (!Check.That(Room != null, "Room should not be null"))
            return;
        change(Room!);
        changed?.Raise();
    }

    void OnPlayerJoined(LobbyRoomJoinEvent joined) => Apply(room =>
    {
        var id = joined.Player.User.PlayerId;
        Check.That(!room.Players.ContainsKey(id), $"Player already is in the room: {id}");
        room.Add(joined.Player);
    }, PlayersUpdated);

    void OnPlayerLeft(LobbyRoomLeftEvent left)
    {
        Apply(room =>
        {
            Check.That(room.Players.Remove(left.PlayerID), $"Player is not in the room: {left.PlayerID}");
            room.ReadyPlayers = left.ReadyPlayers;
        }, null);
        if (Room == null)
            return;
        if (Room.Players.Count == 0)
        {
            Leave();
            RoomClosed.Raise();
            return;
        }
        PlayerLeft.Raise();
        PlayersUpdated.Raise();
        ReadyStatesUpdated.Raise();
    }
}
