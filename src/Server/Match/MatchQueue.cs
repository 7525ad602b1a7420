namespace Quenvar.Lirra.Server;

/// <summary>Brings together players who look for a match. Only who is still there counts, so nobody has to sign off.</summary>
sealed class MatchQueue : ServerFeature
{
    /// <summary>Seconds after which a resident answers a search in a tournament.</summary>
    const int LeastResidentWait = 10, MostResidentWait = 15;

    /// <summary>Whoever comes within this time may find a closer opponent, and hears first that he is in the queue.</summary>
    static readonly TimeSpan lookingAround = TimeSpan.FromSeconds(.5);

    readonly Dictionary<string, Search> waiting = [];

    /// <summary>Only whoever looks for the same is found.</summary>
    /// <param name="tournamentID">Empty for a ranked match.</param>
    public void Enter(string playerID, string region, string tournamentID = "") =>
        waiting[playerID] = new(Server.FindCaller(playerID)!, region, tournamentID, Now)
        {
            ResidentTime = tournamentID == "" ? DateTime.MaxValue : Now.AddSeconds(Chance.Next(LeastResidentWait, MostResidentWait)),
        };

    /// <summary>Too late for somebody whose opponent is on the way already.</summary>
    public void Leave(Account player)
    {
        if (!waiting.Remove(player.ID) && player.Match is { IsStarted: false, OpponentRating: not null })
            throw new Refused(ErrorCode.BadRequest, "refused/match-made");
    }

    public override void Tick()
    {
        foreach (var (id, search) in waiting)
            if (Server.FindCaller(id) != search.Caller)
                waiting.Remove(id);
        var groups = from id in waiting.Keys
                     where (Now - waiting[id].Since).Duration() >= lookingAround
                     let player = Documents.Find<Account>(id)
                     // Whoever has broken his preset meanwhile waits until it is whole again.
                     where player != null && MatchMaker.CanFight(player)
                     group player by (waiting[id].Region, waiting[id].TournamentID);
        foreach (var alike in groups.ToArray())
            Pair([.. alike.OrderBy(player => player.Data.User.PVPRating)], alike.Key.TournamentID);
    }

    /// <summary>Neighbours in rating meet. In a tournament another clan comes before a clan mate, and a resident last.</summary>
    void Pair(List<Account> players, string tournamentID)
    {
        while (players is [var one, ..])
        {
            players.Remove(one);
            var other = players.Find(player => tournamentID == "" || player.Data.User.ClanID != one.Data.User.ClanID)
                ?? players.FirstOrDefault()
                ?? (Now >= waiting[one.ID].ResidentTime ? Feature<Tournaments>().DrawOpponent(one) : null);
            if (other == null)
                return;
            players.Remove(other);
            waiting.Remove(one.ID);
            waiting.Remove(other.ID);
            Server.MatchMaker.Start(one, other, new(tournamentID == "" ? MatchKind.Ranked : MatchKind.Tournament, tournamentID));
        }
    }

    sealed record Search(Caller Caller, string Region, string TournamentID, DateTime Since)
    {
        public DateTime ResidentTime { get; init; }
    }
}

sealed class EnqueuePVPMatchAction : GameAction<EnqueuePVPMatch, NoData>
{
    protected override NoData Answer(EnqueuePVPMatch request, Account player)
    {
        MatchMaker.CheckPreset(player);
        Server.MatchQueue.Enter(player.ID, request.Region);
        return new();
    }
}

sealed class DequeuePVPMatchAction : GameAction<DequeuePVPMatch, NoData>
{
    protected override NoData Answer(DequeuePVPMatch request, Account player)
    {
        Server.MatchQueue.Leave(player);
        return new();
    }
}
