namespace Quenvar.Lirra.Data;

/// <summary>A private room in which two friends meet for a fight, and others to watch it.</summary>
public sealed class LobbyRoom
{
    /// <summary>Short, so that players can tell each other.</summary>
    [JsonPropertyName("room_id")] public string RoomID { get; init; } = "";
    [JsonPropertyName("expire")] public DateTime Expire { get; init; }
    [JsonPropertyName("ready_players")] public string[] ReadyPlayers { get; set; } = [];
    [JsonPropertyName("region")] public string Region { get; init; } = "";
    [JsonPropertyName("observer_amount")] public int ObserverAmount { get; set; }
    [JsonPropertyName("allow_observation")] public bool IsAllowObservation { get; init; }

    /// <summary>How many seconds spectators are behind.</summary>
    [JsonPropertyName("observer_delay")] public int ObserverDelay { get; init; }
    [JsonPropertyName("round_start")] public bool IsRoundStarted { get; set; }

    // The fighters are sent as two members.
    [JsonPropertyName("player_a")] public MatchmakingUserData? PlayerA { get => Players.Values.FirstOrDefault(); init => Add(value); }
    [JsonPropertyName("player_b")]
    public MatchmakingUserData? PlayerB { get => Players.Values.Skip(1).FirstOrDefault(); init => Add(value); }

    /// <summary>The fighters by their ids.</summary>
    [JsonIgnore] public Dictionary<string, MatchmakingUserData> Players { get; } = [];

    /// <summary>The player who entered first.</summary>
    public MatchmakingUserData? GetHost() => GetHost(Players.Values);
    public static MatchmakingUserData? GetHost(IEnumerable<MatchmakingUserData> players) => players.MinBy(player => player.JoinTime);
    public MatchmakingUserData? GetGuest() => GetHost() is { } host ? Players.Values.FirstOrDefault(player => player != host) : null;

    public void Add(MatchmakingUserData? player)
    {
        if (player != null)
            Players[player.User.PlayerId] = player;
    }
}

/// <summary>The names of the events that the server pushes to everybody in a room.</summary>
public static class LobbyEvent
{
    public const string Join = "LOBBY_ROOM_JOIN", Left = "LOBBY_ROOM_LEFT", Ready = "LOBBY_ROOM_READY",
        ObserverChanged = "OBSERVER_CHANGED", StateChanged = "LOBBY_STATE_CHANGED";
}

public sealed class LobbyRoomJoinEvent : ResponseData
{
    [JsonPropertyName("joined_player")] public MatchmakingUserData Player { get; init; } = new();
}

public sealed class LobbyRoomLeftEvent : ResponseData
{
    [JsonPropertyName("left_player")] public string PlayerID { get; init; } = "";
    [JsonPropertyName("ready_players")] public string[] ReadyPlayers { get; init; } = [];
}

public sealed class LobbyRoomReadyEvent : ResponseData
{
    [JsonPropertyName("ready_players")] public string[] ReadyPlayers { get; init; } = [];
}

public sealed class LobbyRoomObserverUpdateEvent : ResponseData
{
    [JsonPropertyName("observer_amount")] public int ObserverAmount { get; init; }
}

public sealed class LobbyRoomStateChangeEvent : ResponseData
{
    [JsonPropertyName("round_start")] public bool IsRoundStarted { get; init; }
}
