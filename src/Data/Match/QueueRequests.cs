namespace Quenvar.Lirra.Data;

/// <summary>Searches for another player to fight.</summary>
/// <param name="region">Of the relay, in lower case. Only players of one region meet.</param>
public abstract class EnqueueMatch(string action, string region) : GameRequest<NoData>(action)
{
    [Parameter("high_latency_match")] public int HighLatencyMatch => 0;
    [Parameter("region")] public string Region => region;
}

/// <summary>For a ranked match; it is announced as <see cref="MatchmakingData.ActionName"/>.</summary>
public sealed class EnqueuePVPMatch(string region) : EnqueueMatch("enqueue_pvp_match", region);

/// <summary>For a match of the tournament that is open now, announced as <see cref="MatchmakingData.TournamentActionName"/>.</summary>
public sealed class EnqueueTournamentMatch(string region) : EnqueueMatch("enqueue_tournament_match", region);

/// <summary>Ends the search.</summary>
public sealed class DequeuePVPMatch() : GameRequest<NoData>("dequeue_pvp_match");
public sealed class DequeueTournamentMatch() : GameRequest<NoData>("dequeue_tournament_match");
