namespace Quenvar.Lirra.Data;

/// <summary>Looks for a person to fight. A match is announced as <see cref="MatchmakingData.ActionName"/>.</summary>
/// <param name="region">Of the relay, in lower case.</param>
public sealed class EnqueuePVPMatch(string region) : GameRequest<NoData>("enqueue_pvp_match")
{
    [Parameter("high_latency_match")] public int HighLatencyMatch => 0;
    [Parameter("region")] public string Region => region;
}

/// <summary>Ends the search.</summary>
public sealed class DequeuePVPMatch() : GameRequest<NoData>("dequeue_pvp_match");
