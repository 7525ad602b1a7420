namespace Quenvar.Lirra.Server;

/// <summary>What one player has earned for one clan in an event. It stays with that clan when the player leaves.</summary>
sealed class EventScore
{
    [JsonPropertyName("player_id")] public string PlayerID { get; init; } = "";
    [JsonPropertyName("clan_id")] public string ClanID { get; init; } = "";
    [JsonPropertyName("score")] public long Score { get; set; }

    /// <summary>Grows with each gain in the event, so that of two equal scores the earlier one leads.</summary>
    [JsonPropertyName("order")] public long Order { get; set; }

    /// <summary>The number of tournament matches with each outcome.</summary>
    [JsonPropertyName("wins")] public int Wins { get; set; }
    [JsonPropertyName("draws")] public int Draws { get; set; }
    [JsonPropertyName("losses")] public int Losses { get; set; }

    public void Count(BattleWinState outcome, int matches = 1) =>
        _ = outcome switch { BattleWinState.Win => Wins += matches, BattleWinState.Draw => Draws += matches, _ => Losses += matches };
}

/// <summary>A player's or a clan's score and place; 0 is no place.</summary>
readonly record struct Standing(string ID, long Score, int Place);

/// <summary>All scores and claims of one tournament or boss fight, under the event's id.</summary>
[Stored("event_scores")]
sealed class EventScores
{
    /// <summary>All events, the latest first.</summary>
    public static readonly DocumentIndex<EventScores, NoData> ByTime =
        new(scores => [new(new()) { Score = scores.PlayedUntil.Ticks }]);

    [JsonPropertyName("scores")] public List<EventScore> Scores { get; init; } = [];
    [JsonPropertyName("last_order")] public long LastOrder { get; set; }

    /// <summary>The clans that take part, as they were when they entered: one that dissolves keeps its place.</summary>
    [JsonPropertyName("clans")] public Dictionary<string, ClanSearchResultData> Clans { get; init; } = [];

    /// <summary>The residents' fights up to this time have been counted.</summary>
    [JsonPropertyName("played_until")] public DateTime PlayedUntil { get; set; }

    /// <summary>The event has ended, and its places are final.</summary>
    [JsonPropertyName("is_closed")] public bool IsClosed { get; set; }

    /// <summary>The players who have claimed the rewards for their places.</summary>
    [JsonPropertyName("rewarded")] public HashSet<string> Rewarded { get; init; } = [];

    /// <summary>The claimed milestones of a boss fight, by player.</summary>
    [JsonPropertyName("milestones")] public Dictionary<string, HashSet<int>> Milestones { get; init; } = [];

    public EventScore? Find(string playerID, string clanID) => Scores.Find(score => score.PlayerID == playerID && score.ClanID == clanID);

    /// <summary>A player's wins in a tournament, for all clans.</summary>
    public int GetWins(string playerID) => Scores.Where(score => score.PlayerID == playerID).Sum(score => score.Wins);

    public EventScore Add(string playerID, string clanID, long points)
    {
        if (Find(playerID, clanID) is not { } entry)
            Scores.Add(entry = new() { PlayerID = playerID, ClanID = clanID });
        if (points > 0)
        {
            entry.Score += points;
            entry.Order = ++LastOrder;
        }
        return entry;
    }

    public List<Standing> RankClans() => Rank(Scores.Where(score => Clans.ContainsKey(score.ClanID)), score => score.ClanID);

    /// <param name="clanID">Counts only what was earned for this clan; null for all.</param>
    public List<Standing> RankPlayers(string? clanID = null) =>
        Rank(Scores.Where(score => clanID == null || score.ClanID == clanID), score => score.PlayerID);

    public Standing OfClan(string clanID) => RankClans().Of(clanID);
    public Standing OfPlayer(string playerID) => RankPlayers().Of(playerID);

    static List<Standing> Rank(IEnumerable<EventScore> scores, Func<EventScore, string> owner) =>
    [
        .. scores.Where(score => score.Score > 0).GroupBy(owner)
            .Select(group => (group.Key, Score: group.Sum(score => score.Score), Order: group.Max(score => score.Order)))
            .OrderByDescending(sum => sum.Score).ThenBy(sum => sum.Order)
            .Select((sum, index) => new Standing(sum.Key, sum.Score, index + 1)),
    ];
}

static class Standings
{
    public static Standing Of(this List<Standing> ranking, string id) => ranking.Find(standing => standing.ID == id) with { ID = id };
}
