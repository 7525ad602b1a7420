namespace Quenvar.Lirra.Data;

/// <summary>Why a player cannot enter a lobby room, or its fight cannot begin.</summary>
public static class LobbyError
{
    public const ErrorCode ObserversFull = (ErrorCode)5054, NotAllowObservation = (ErrorCode)5055, NotEnoughPlayers = (ErrorCode)5311,
        InvalidRoomID = (ErrorCode)40777, RoomIsFull = (ErrorCode)40778;
}

/// <param name="region">Of the relay, in lower case.</param>
public sealed class CreateLobbyRoom(string region) : GameRequest<EnterLobbyRoomResponse>("create_lobby_room")
{
    [Parameter("region")] public string Region => region;

    // Flags are sent as 1 and 0.
    [Parameter("allow_observation")] public int AllowObservation { get; init; }

    /// <summary>In seconds.</summary>
    [Parameter("observer_delay")] public int ObserverDelay { get; init; }
}

public sealed class JoinLobbyRoom(string roomID) : GameRequest<EnterLobbyRoomResponse>("join_lobby_room")
{
    [Parameter("room_id")] public string RoomID => roomID;
    [Parameter("observer")] public int Observer { get; init; }
}

public sealed class EnterLobbyRoomResponse : ResponseData
{
    [JsonPropertyName("room")] public LobbyRoom? Room { get; init; }
}

/// <summary>The guest is ready to fight; the host begins.</summary>
public sealed class SetLobbyRoomReady(string roomID) : GameRequest<NoData>("set_lobby_room_ready")
{
    [Parameter("room_id")] public string RoomID => roomID;
}

public sealed class LeaveLobbyRoom() : GameRequest<NoData>("leave_lobby_room");
