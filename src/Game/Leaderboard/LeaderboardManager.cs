using Quenvar.Social;
using static Quenvar.Lirra.Data.LeaderboardDataType;

namespace Quenvar.Lirra.Leaderboard;

/// <summary>Knows the request of every leaderboard. The clan events add theirs.</summary>
public sealed class LeaderboardManager : Singleton<LeaderboardManager>
{
    readonly Dictionary<LeaderboardType, Action<Component, Action<BaseLeaderboardResponse>>> requestLookup = [];

    public LeaderboardManager()
    {
        Add(new(LeaderboardTabType.PVPDiff, Daily), () => new GetGlobalLeaderboard(GetGlobalLeaderboard.Daily));
        Add(new(LeaderboardTabType.PVPDiff, Weekly), () => new GetGlobalLeaderboard(GetGlobalLeaderboard.Weekly));
        Add(new(LeaderboardTabType.PVPDiff, Monthly), () => new GetGlobalLeaderboard(GetGlobalLeaderboard.Monthly));
        Add(new(LeaderboardTabType.Player, Local), () => new GetLocalLeaderboard(CurrentPlayer.Profile.Region));
        Add(new(LeaderboardTabType.Player, Global), () => new GetGlobalLeaderboard());
        Add(new(LeaderboardTabType.Player, CurrentRank), () => new GetPlayerRankLeaderboard());
        Add(new(LeaderboardTabType.Player, IndividualTournament), () => new GetSeasonalPlayerScoreLeaderboardRequest());
        Add(new(LeaderboardTabType.Player, Friends), () => new GetFriendLeaderboard(
            CurrentPlayer.Profile.PublisherID, [.. PlatformManager.Instance.Default.Friends.Select(friend => friend.ID)]));
        Add(new(LeaderboardTabType.Clan, ClanStrength), () => new GetClanStrengthLeaderboardRequest());
        Add(new(LeaderboardTabType.Clan, ClanTournament), () => new GetSeasonalClanScoreLeaderboardRequest());
    }

    /// <param name="makeRequest">Runs each time the board is asked for.</param>
    public void Add<TResponse>(LeaderboardType type, Func<GameRequest<TResponse>> makeRequest) where TResponse : BaseLeaderboardResponse =>
        requestLookup[type] = (owner, answered) => owner.Ask(makeRequest(), answered, explain: ShowError);

    static bool ShowError(Response response)
    {
        LirraDialogHelper.ShowMessage($"Error:{(int)response.StatusCode}", LirraDialogHelper.GetReason(response));
        return true;
    }

    /// <summary>Asks for a board behind the loading overlay. A failure is shown, and the callback does not run.</summary>
    public void SendRequestByType(LeaderboardType type, Component owner, Action<BaseLeaderboardResponse> answered) =>
        requestLookup[type](owner, answered);
}
