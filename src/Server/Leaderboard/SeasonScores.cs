namespace Quenvar.Lirra.Server;

/// <summary>A seasonal board is about to be read. Features that calculate tournament scores on demand set them now.</summary>
sealed record SeasonScoresWanted : Deed;

/// <summary>Adds up the tournament scores of a season, for each player and each clan.</summary>
sealed class SeasonScores : ServerFeature, IListener<ClanLeft>
{
    /// <summary>Sets a player's whole score in one tournament, so calling it twice counts nothing twice.</summary>
    public void SetPlayerScore(string playerID, int level, TournamentDataLiveOps tournament, long score)
    {
        var stored = Documents.FindOrAdd<PlayerSeasonScore>(playerID);
        stored.Level = level;
        stored.Set(GetSeason(tournament.StartDate), tournament.TournamentID, score);
    }

    /// <summary>The same for a clan.</summary>
    public void SetClanScore(string clanID, TournamentDataLiveOps tournament, long score) =>
        Documents.FindOrAdd<ClanSeasonScore>(clanID).Set(GetSeason(tournament.StartDate), tournament.TournamentID, score);

    /// <summary>A dissolved clan loses its place.</summary>
    public void On(Account player, ClanLeft deed)
    {
        if (Documents.Find<StoredClan>(deed.ClanID) is not { Members.Count: > 0 })
            Documents.Remove<ClanSeasonScore>(deed.ClanID);
    }

    /// <summary>Has all scores brought up to date, and returns the running season's group of the indexes.</summary>
    public string Prepare(Account asker)
    {
        Report(asker, new SeasonScoresWanted());
        return GetSeason(Now);
    }

    /// <summary>A tournament belongs to the season that was the latest when it began; to the first one if it began even earlier.</summary>
    string GetSeason(DateTime time)
    {
        var seasons = GameData.SeasonPassDataArray.OrderBy(season => season.StartDate).ToList();
        return (seasons.FindLast(season => season.StartDate <= time) ?? seasons.FirstOrDefault())?.SeasonID ?? "";
    }
}

/// <summary>The scores in the tournaments of the latest season in which there were any.</summary>
abstract class SeasonScore
{
    [JsonPropertyName("season_id")] public string SeasonID { get; set; } = "";
    [JsonPropertyName("tournaments")] public Dictionary<string, long> Tournaments { get; init; } = [];

    public void Set(string seasonID, string tournamentID, long score)
    {
        if (SeasonID != seasonID)
            Tournaments.Clear();
        SeasonID = seasonID;
        Tournaments[tournamentID] = score;
    }

    protected IEnumerable<IndexEntry<NoData>> GetEntries(int tieBreak) => Tournaments.Values.Sum() is > 0 and var sum
        ? [new(new()) { Group = SeasonID, Score = sum, TieBreak = tieBreak }] : [];
}

[Stored("player_season_score")]
sealed class PlayerSeasonScore : SeasonScore
{
    public static readonly DocumentIndex<PlayerSeasonScore, NoData> BySeason = new(score => score.GetEntries(score.Level));

    /// <summary>The player's level, which decides between equal scores.</summary>
    [JsonPropertyName("level")] public int Level { get; set; }
}

[Stored("clan_season_score")]
sealed class ClanSeasonScore : SeasonScore
{
    public static readonly DocumentIndex<ClanSeasonScore, NoData> BySeason = new(score => score.GetEntries(0));
}
