namespace Quenvar.Lirra.Data;

/// <summary>How the player and the player's clan stand in a tournament.</summary>
public sealed class RequestClanTournamentInfo(string clanID, string tournamentID)
    : GameRequest<ClanTournamentInfo>("get_tournament_info"), IClanRequest
{
    [Parameter("clan_id")] public string ClanID => clanID;
    [Parameter("tournament_id")] public string TournamentID => tournamentID;
}

public sealed class ClanTournamentInfo : ResponseData
{
    [JsonPropertyName("clan_stat")] public TournamentLeaderboardItem ClanStat { get; init; } = new();
    [JsonPropertyName("personal_stat")] public UserRecord PersonalStat { get; init; } = new();
    [JsonPropertyName("personal_wins")] public int PersonalWins { get; init; }
}

/// <summary>Claims the clan's and the player's reward of the current tournament, after its end.</summary>
public sealed class RequestTournamentReward() : GameRequest<EventClaimRewardResponseData>("get_tournament_reward");

/// <summary>The leader takes the clan out of the running tournament.</summary>
public sealed class RequestUnregisterTournament(string clanID)
    : GameRequest<UnregisterTournamentData>("unregister_tournament"), IClanRequest
{
    [Parameter("clan_id")] public string ClanID => clanID;
}

public sealed class UnregisterTournamentData : ResponseData
{
    [JsonPropertyName("clan")] public ClanData ClanData { get; init; } = new();
}

public sealed class RequestClanScoreLeaderboard()
    : LeaderboardRequest<ClanScoreLeaderboardData<TournamentLeaderboardItem>>("get_clan_score_leaderboard");

public sealed class RequestPlayerScoreLeaderboard() : LeaderboardRequest<PlayerScoreLeaderboardData>("get_player_score_leaderboard");

public sealed class RequestClanMemberLeaderboard() : LeaderboardRequest<PlayerScoreLeaderboardData>("get_clan_member_leaderboard");
