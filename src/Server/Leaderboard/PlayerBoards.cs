using Row = Quenvar.Lirra.Data.LeaderboardPlayerItemData;

namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    /// <summary>
    /// The rank under which the player is listed. Stored, because it depends on the game data, which an index cannot read.
    /// </summary>
    [JsonPropertyName("board_rank")] public int BoardRank { get; set; }
}

/// <summary>A player's rating has changed.</summary>
/// <param name="Day">The day for which the change counts; null for today.</param>
sealed record RatingChanged(long Change, DateTime? Day = null) : Deed;

/// <summary>The best rows of a board, and the asker's own with its place; 0 when not listed.</summary>
sealed record Board<TRow>(IEnumerable<TRow> Rows, TRow? Own, int Place)
{
    /// <param name="limit">The number of rows that a board may have.</param>
    public TRow[] GetRows(int first, int last, int limit) => first < 0 || last < first
        ? throw new Refused(ErrorCode.BadRequest) : [.. Rows.Take(Math.Min(last, limit - 1) + 1).Skip(first)];
}

/// <summary>The boards of players, ordered as the game orders them: by score, then by level, then by id.</summary>
sealed class PlayerBoards : ServerFeature, IListener<RatingChanged>, IListener<PlayerSignedOut>
{
    const string ResidentsGroup = "residents";

    static readonly DocumentIndex<Account, Row> byRating = new(account =>
    {
        var user = account.Data.User;
        var row = new Row
        {
            PlayerId = user.PlayerId, PlayerName = user.Name, PlayerLevel = user.Level, PvpRating = user.PVPRating,
            IsOnBufferRating = user.IsOnBufferRating,
        };
        string[] groups = ["", RankGroup(account), account.IsResident ? ResidentsGroup : RegionGroup(user.Region)];
        return groups.Select(group => new IndexEntry<Row>(row) { Group = group, Score = user.PVPRating, TieBreak = user.Level });
    });

    int MaxRows => GameData.GameConfigLive.LeaderboardAmount;

    static string RankGroup(Account player) => $"rank/{player.BoardRank}";
    static string RegionGroup(string region) => $"region/{region}";

    public override void CatchUp(Account player)
    {
        player.BoardRank = player.Data.User.GetPVPRank(GameData)?.Rank ?? 1;
        Documents.Find<RatingGains>(player.ID)?.Level = player.Data.User.Level;
        Documents.Find<PlayerSeasonScore>(player.ID)?.Level = player.Data.User.Level;
    }

    public void On(Account player, PlayerSignedOut deed) => CatchUp(player);

    /// <summary>A resident's gains follow from the seed and are not stored.</summary>
    public void On(Account player, RatingChanged deed)
    {
        if (!player.IsResident)
            Documents.FindOrAdd<RatingGains>(player.ID).Add(deed.Day ?? Today, deed.Change, Today);
        CatchUp(player);
    }

    /// <summary>The row of every player, for boards that are ordered elsewhere.</summary>
    public IndexQuery<Row> GetRows() => Documents.Query(byRating);

    public Board<Row> GetGlobal(Account player) => GetByRating(player, "");
    public Board<Row> GetOfRank(Account player) => GetByRating(player, RankGroup(player));

    /// <summary>Every third resident is listed in every region.</summary>
    public Board<Row> GetLocal(Account player, string region)
    {
        var neighbours = Feature<Residents>().All.Where((_, index) => index % 3 == 0).Select(resident => resident.ID).ToHashSet();
        var people = GetByRating(player, RegionGroup(region));
        return Mix(people, GetResidentRows().Where(row => neighbours.Contains(row.PlayerId)), LeaderboardDataType.Local);
    }

    /// <summary>Those whose rating rose in the last so many days, today included.</summary>
    public Board<Row> GetGains(Account player, int days)
    {
        var gains = Documents.Query(RatingGains.ByWindow, RatingGains.GetGroup(Today, days));
        var people = new Board<Row>(
            GetBest(gains, (row, score) => row with { DiffRating = score }),
            GetRows().Find(player.ID)!.Row with { DiffRating = Documents.Find<RatingGains>(player.ID)?.GetSum(Today, days) ?? 0 },
            gains.PlaceOf(player.ID));
        var residents = Feature<Residents>().All.ToDictionary(
            resident => resident.ID, resident => resident.GetRating(Today) - resident.GetRating(Today.AddDays(-days)));
        var risen = GetResidentRows().Select(row => row with { DiffRating = residents.GetValueOrDefault(row.PlayerId) });
        return Mix(people, risen.Where(row => row.DiffRating > 0), LeaderboardDataType.Daily);
    }

    public Board<Row> GetSeasonal(Account player)
    {
        var scores = Documents.Query(PlayerSeasonScore.BySeason, Feature<SeasonScores>().Prepare(player));
        return new(
            GetBest(scores, (row, score) => row with { CurrentSeasonalTotalScore = score }),
            GetRows().Find(player.ID)!.Row with { CurrentSeasonalTotalScore = scores.Find(player.ID)?.Score ?? 0 },
            scores.PlaceOf(player.ID));
    }

    /// <summary>The best players of another order. A damaged store may have lost an account and kept its scores.</summary>
    IEnumerable<Row> GetBest<T>(IndexQuery<T> scores, Func<Row, long, Row> addScore)
    {
        var rows = GetRows();
        return from found in scores.Top(MaxRows)
               let player = rows.Find(found.ID)
               where player != null
               select addScore(player.Row, found.Score);
    }

    /// <summary>The player, and those of the given social accounts that the graph names as friends.</summary>
    public Board<Row> GetFriends(Account player, IReadOnlySet<string> friendIDs)
    {
        var rows = Documents.Query(byRating);
        var ownID = player.Data.User.PublisherID;
        var own = rows.Find(player.ID)!.Row with { SocialnetId = ownID };
        var friends = new SocialGraph(Server).GetFriends(ownID).Where(friend => friendIDs.Contains(friend.ID))
            .Select(friend => rows.Find(friend.ID)!.Row with { SocialnetId = friend.ID });
        return Mix(new([own], own, 1), friends, LeaderboardDataType.Friends);
    }

    Board<Row> GetByRating(Account player, string group)
    {
        var board = Documents.Query(byRating, group);
        return new(board.Top(MaxRows).Select(found => found.Row), board.Find(player.ID)?.Row, board.PlaceOf(player.ID));
    }

    IEnumerable<Row> GetResidentRows() => Documents.Query(byRating, ResidentsGroup).Top(int.MaxValue).Select(found => found.Row);

    /// <summary>Adds a complete list of other rows to a board, and corrects the asker's place.</summary>
    Board<Row> Mix(Board<Row> board, IEnumerable<Row> others, LeaderboardDataType type)
    {
        var order = Comparer<Row>.Create((one, other) =>
            (other.GetScore(type), other.PlayerLevel).CompareTo((one.GetScore(type), one.PlayerLevel)) is not 0 and var ahead
                ? ahead : string.CompareOrdinal(one.PlayerId, other.PlayerId));
        List<Row> rows = [.. board.Rows.Concat(others).Order(order)];
        // Counted among the rows themselves, because the index of gains learns of a new level only with the player's next request.
        var unlistedAhead = Math.Max(0, board.Place - 1 - MaxRows);
        var place = board.Place == 0 ? 0 : 1 + unlistedAhead + rows.Count(row => order.Compare(row, board.Own!) < 0);
        return new(rows, board.Own, place);
    }
}
