namespace Quenvar.Lirra.Data;

/// <summary>The types of matches in the match history.</summary>
public sealed class ReplayType : QVStringEnum<ReplayType>
{
    public static readonly ReplayType PVP = new("pvp");
    public static readonly ReplayType CustomMatch = new("custom_match");
    public static readonly ReplayType Observer = new("observer");
    public static readonly ReplayType Tournament = new("tournament");
    /// <summary>Reserved: campaign battles are not recorded.</summary>
    public static readonly ReplayType CampaignMode = new("campaign_mode");

    /// <summary>A ranked match against the computer, in the same tab.</summary>
    public static readonly ReplayType AIMatch = new("ai_match");

    ReplayType(string value) : base(value) { }
}

/// <summary>How a match ended.</summary>
public enum MatchEnding
{
    Fought = 0,

    /// <summary>The player left before the end, which is a defeat whatever the rounds say.</summary>
    Left = 1,

    /// <summary>It counts for neither player.</summary>
    Voided = 2,

    /// <summary>The opponent left before the end, which is a win whatever the rounds say.</summary>
    OpponentLeft = 3,
}

/// <summary>One match of the history, from its owner's view.</summary>
public sealed class MatchResult
{
    [JsonPropertyName("replay_type")] public ReplayType? ReplayType { get; set; }

    /// <summary>Whose game recorded the match.</summary>
    [JsonPropertyName("replay_owner_id")] public string ReplayOwnerID { get; set; } = "";
    [JsonPropertyName("player_id")] public string PlayerID { get; set; } = "";
    [JsonPropertyName("opponent_id")] public string OpponentID { get; set; } = "";
    [JsonPropertyName("room_id")] public string RoomID { get; set; } = "";
    [JsonPropertyName("player_name")] public string PlayerName { get; set; } = "";
    [JsonPropertyName("opponent_name")] public string OpponentName { get; set; } = "";
    [JsonPropertyName("player_pvp_rating")] public int PlayerPVPRating { get; set; }

    /// <summary>How the ratings changed.</summary>
    [JsonPropertyName("trophies_win_player")] public int TrophiesWinPlayer { get; set; }
    [JsonPropertyName("trophies_win_opponent")] public int TrophiesWinOpponent { get; set; }
    [JsonPropertyName("player_soft_currency_earned")] public int PlayerSoftCurrencyEarned { get; set; }
    [JsonPropertyName("player_total_damage_avoided")] public int PlayerDamageAvoided { get; set; }
    [JsonPropertyName("player_total_damage_done")] public int PlayerDamageDone { get; set; }

    /// <summary>By the number of the round, from 0.</summary>
    [JsonPropertyName("round_summary")] public SortedDictionary<int, BattleWinState> RoundResults { get; set; } = [];
    [JsonPropertyName("ending")] public MatchEnding Ending { get; set; }
    [JsonPropertyName("card_data_player")] public PlayerCard[] CardDataPlayer { get; set; } = [];
    [JsonPropertyName("card_data_opponent")] public PlayerCard[] CardDataOpponent { get; set; } = [];

    // Absent without a clan.
    [JsonPropertyName("player_clan_id")] public string PlayerClanID { get; set; } = "";
    [JsonPropertyName("player_clan_name")] public string PlayerClanName { get; set; } = "";
    [JsonPropertyName("player_clan_role")] public int? PlayerClanRole { get; set; }
    [JsonPropertyName("player_clan_badge")] public ClanBadgeData? PlayerClanBadgeData { get; set; }
    [JsonPropertyName("opponent_clan_id")] public string OpponentClanID { get; set; } = "";
    [JsonPropertyName("opponent_clan_name")] public string OpponentClanName { get; set; } = "";
    [JsonPropertyName("opponent_clan_role")] public int? OpponentClanRole { get; set; }
    [JsonPropertyName("opponent_clan_badge")] public ClanBadgeData? OpponentClanBadgeData { get; set; }

    /// <summary>The arena.</summary>
    [JsonPropertyName("pvp_scene")] public PVPScene? Scene { get; set; }

    /// <summary>The version that recorded the match. Other rules could lead to another end.</summary>
    [JsonPropertyName("client_version")] public string ClientVersion { get; set; } = "";

    /// <summary>The rounds of one side; a drawn one counts for both.</summary>
    public int CountRounds(bool ofPlayer) =>
        RoundResults.Values.Count(result => result == BattleWinState.Draw || result == BattleWinState.Win == ofPlayer);

    /// <summary>Null after a draw.</summary>
    [JsonIgnore] public string? WinnerName => WinState switch
    {
        BattleWinState.Win => PlayerName, BattleWinState.Lose => OpponentName, _ => null,
    };

    /// <summary>The recorded rounds can be watched.</summary>
    [JsonIgnore] public bool HasReplay => RoundResults.Count > 0;

    [JsonIgnore] public BattleWinState WinState => CountRounds(true).CompareTo(CountRounds(false)) switch
    {
        _ when Ending == MatchEnding.Left => BattleWinState.Lose,
        _ when Ending == MatchEnding.Voided => BattleWinState.Draw,
        _ when Ending == MatchEnding.OpponentLeft => BattleWinState.Win,
        > 0 => BattleWinState.Win,
        < 0 => BattleWinState.Lose,
        _ => BattleWinState.Draw,
    };
}

/// <summary>The recorded rounds of one match, in their order.</summary>
public sealed class MatchReplayData : ResponseData
{
    [JsonPropertyName("is_tournament")] public bool IsTournamentMode { get; init; }
    [JsonPropertyName("replay_type")] public ReplayType? ReplayType { get; init; }
    [JsonPropertyName("replay")] public Replay[] Replay { get; init; } = [];
}

public sealed class Replay
{
    [JsonPropertyName("player_id")] public string PlayerId { get; init; } = "";
    [JsonPropertyName("room_id")] public string RoomId { get; init; } = "";
    [JsonPropertyName("round")] public long Round { get; init; }
    [JsonPropertyName("created_at")] public DateTime CreatedAt { get; init; }

    /// <summary>The round's record as JSON text.</summary>
    [JsonPropertyName("replay")] public string ReplayData { get; init; } = "";
}
