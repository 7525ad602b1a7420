namespace Quenvar.Lirra.Data;

/// <summary>Stores a recorded round in the player's match history.</summary>
public sealed class UploadReplayRequest(string opponentID, string roomID, int round, string replay) : GameRequest<NoData>("upload_replay")
{
    [Parameter("opponent_id")] public string OpponentID => opponentID;
    [Parameter("room_id")] public string RoomID => roomID;

    /// <summary>From 0.</summary>
    [Parameter("round")] public int Round => round;

    /// <summary>The record as JSON text.</summary>
    [Parameter("replay")] public string Replay => replay;

    /// <summary>A <see cref="BattleWinState"/>, as the player saw it.</summary>
    [Parameter("round_win")] public int RoundWin { get; init; }
    [Parameter("replay_type")] public ReplayType? ReplayType { get; init; }
    [Parameter("pvp_scene")] public string? Scene { get; init; }
    [Parameter("player_clan_id")] public string? PlayerClanID { get; init; }
    [Parameter("opponent_clan_id")] public string? OpponentClanID { get; init; }
}

/// <summary>Lists the player's last matches.</summary>
public sealed class MatchHistoryRequest() : GameRequest<HistoryMatchDataResults>("get_replay_summaries");

public sealed class HistoryMatchDataResults : ResponseData
{
    [JsonPropertyName("replay")] public MatchResult[] MatchResults { get; init; } = [];
}

/// <summary>Fetches the rounds of one of them.</summary>
public sealed class MatchReplayRequest(string roomID) : GameRequest<MatchReplayData>("get_match_replay")
{
    [Parameter("room_id")] public string RoomID => roomID;
}
