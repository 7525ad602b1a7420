namespace Quenvar.Lirra.Server;

/// <summary>Brings together players who look for a match. Only who is still there counts, so nobody has to sign off.</summary>
sealed class MatchQueue(LocalServer server)
{
    /// <summary>Whoever comes within this time may find a closer opponent, and hears first that he is in the queue.</summary>
    static readonly TimeSpan lookingAround = TimeSpan.FromSeconds(1);

    readonly Dictionary<string, Caller> waiting = [];

    public void Enter(string playerID)
    {
        waiting[playerID] = server.FindCaller(playerID)!;
        _ = PairSoon();
    }

    public void Leave(string playerID) => waiting.Remove(playerID);

    async Task PairSoon()
    {
        await Task.Delay(lookingAround);
        try
        {
            server.Run(Pair);
        }
        catch (OperationCanceledException)
        {
            // The server has stopped, and the search with it.
        }
    }

    /// <summary>Players of like rating meet; with an odd number the one at the end goes on waiting.</summary>
    bool Pair(Documents documents)
    {
        foreach (var (id, caller) in waiting)
            if (server.FindCaller(id) != caller)
                waiting.Remove(id);
        foreach (var pair in waiting.Keys.Select(id => documents.Find<Account>(id)!).OrderBy(player => player.Data.User.PVPRating).Chunk(2))
            if (pair is [var one, var other])
            {
                waiting.Remove(one.ID);
                waiting.Remove(other.ID);
                server.MatchMaker.Start(one, other);
            }
        return true;
    }
}

sealed class EnqueuePVPMatchAction : GameAction<EnqueuePVPMatch, NoData>
{
    protected override NoData Answer(EnqueuePVPMatch request, Account player)
    {
        MatchMaker.CheckPreset(player);
        Server.MatchQueue.Enter(player.ID);
        return new();
    }
}

sealed class DequeuePVPMatchAction : GameAction<DequeuePVPMatch, NoData>
{
    protected override NoData Answer(DequeuePVPMatch request, Account player)
    {
        Server.MatchQueue.Leave(player.ID);
        return new();
    }
}
