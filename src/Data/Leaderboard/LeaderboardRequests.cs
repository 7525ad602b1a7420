/*
 * Defines the requests for each leaderboard, each bound to its action name and its response type.
 * Boards that are read in sections share a base class with a first and a last position. The boards
 * of rank and of friends derive straight from GameRequest and so send no positions.
 */
namespace Quenvar.Lirra.Data;

/// <summary>Asks for the rows of a board between two positions, counted from 0.</summary>
public abstract class LeaderboardRequest<TResponse>(string actionName) : GameRequest<TResponse>(actionName)
    where TResponse : BaseLeaderboardResponse
{
    [Parameter("initial_position")] public int InitialPosition { get; init; }
    /// <summary>
    /// An absolute position, not a number of rows. Whoever moves InitialPosition to 100 must raise
    /// this too, or the range would end before it starts.
    /// </summary>
    [Parameter("last_position")] public int LastPosition { get; init; } = 99;
}

/// <summary>All players by rating, or with an interval by the rating that they gained in it.</summary>
public sealed class GetGlobalLeaderboard(string? interval = null)
    : LeaderboardRequest<GetGlobalLeaderboardResponse>("get_global_leaderboard")
{
    /// <summary>
    /// The texts to pass as the interval; leaving it null asks for the board by overall rating.
    /// </summary>
    public const string Daily = "daily", Weekly = "weekly", Monthly = "monthly";

    [Parameter("interval")] public string? Interval => interval;
}

public sealed class GetLocalLeaderboard(string region) : LeaderboardRequest<GetLocalLeaderboardResponse>("get_local_leaderboard")
{
    [Parameter("region")] public string Region => region;
}

/// <summary>The players who hold the asker's rank.</summary>
public sealed class GetPlayerRankLeaderboard() : GameRequest<GetPlayerRankLeaderboardResponse>("get_rank_leaderboard");

public sealed class GetFriendLeaderboard(string socialnetID, string[] friendsIDs)
    : GameRequest<GetFriendLeaderboardResponse>("get_friend_leaderboard")
{
    /// <summary>
    /// Names the network to which the friend ids belong, so both must come from the same one.
    /// </summary>
    [Parameter("socialnet_id")] public string SocialnetID => socialnetID;
    [Parameter("friend_ids")] public string[] FriendsIDs => friendsIDs;
}

public sealed class GetClanStrengthLeaderboardRequest()
    : LeaderboardRequest<ClanStrengthLeaderboardResponse>("get_clan_strength_leaderboard");

public sealed class GetSeasonalClanScoreLeaderboardRequest()
    : LeaderboardRequest<SeasonalClanScoreLeaderboardResponse>("get_seasonal_clan_score_leaderboard");

public sealed class GetSeasonalPlayerScoreLeaderboardRequest()
    : LeaderboardRequest<SeasonalPlayerScoreLeaderboardResponse>("get_seasonal_player_score_leaderboard");
