namespace Quenvar.Lirra.Server;

/// <summary>Pairs players who look for a match. A search ends with its connection.</summary>
sealed class MatchQueue : ServerFeature
{
    /// <summary>Seconds after which a resident answers a search in a tournament.</summary>
    const int MinResidentWait = 10, MaxResidentWait = 15;

    /// <summary>
    /// The shortest time in the queue. A closer opponent may come meanwhile, and the reply to the request arrives before the match.
    /// </summary>
    static readonly TimeSpan minimumWait = TimeSpan.FromSeconds(.5);

    readonly Dictionary<string, Search> waiting = [];

    /// <summary>Players meet only if region and tournament are the same.</summary>
    /// <param name="tournamentID">Empty for a ranked match.</param>
    public void Enter(string playerID, string region, string tournamentID = "") =>
        waiting[playerID] = new(Server.FindCaller(playerID)!, region, tournamentID, Now)
        {
            ResidentTime = tournamentID == "" ? DateTime.MaxValue : Now.AddSeconds(Chance.Next(MinResidentWait, MaxResidentWait)),
        };

    /// <summary>Ends the search of a player who gets a match.</summary>
    public void Remove(string playerID) => waiting.Remove(playerID);

    /// <summary>Refused when an opponent has been found already.</summary>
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
                     where Now - waiting[id].Since >= minimumWait
                     let player = Documents.Find<Account>(id)
                     // A player whose preset has become incomplete waits until it is complete again.
                     where player != null && MatchMaker.CanFight(player, GameData)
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
            Feature<MatchMaker>().Start(one, other, new(tournamentID == "" ? MatchKind.Ranked : MatchKind.Tournament, tournamentID));
        }
    }

    sealed record Search(Caller Caller, string Region, string TournamentID, DateTime Since)
    {
        public DateTime ResidentTime { get; init; }
    }
}

sealed class EnqueuePVPMatchAction : GameAction<EnqueuePVPMatch>
{
    protected override void Execute(EnqueuePVPMatch request, Account player)
    {
        MatchMaker.CheckPreset(player, GameData);
        Feature<MatchQueue>().Enter(player.ID, request.Region);
    }
}

sealed class DequeuePVPMatchAction : GameAction<DequeuePVPMatch>
{
    protected override void Execute(DequeuePVPMatch request, Account player) => Feature<MatchQueue>().Leave(player);
}
