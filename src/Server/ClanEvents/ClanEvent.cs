namespace Quenvar.Lirra.Server;

/// <summary>A resident's place in a clan.</summary>
sealed record ResidentMember(string ID, Role Role, DateTime JoinTime);

/// <summary>One fight of a resident in a clan event.</summary>
/// <param name="Chance">The same whenever this fight is worked out.</param>
sealed record ResidentFight(Resident Resident, string ClanID, Role Role, DateTime Time, bool IsLastOfDay, Random Chance)
{
    /// <summary>A factor around 1 for how well the fight went.</summary>
    public double DrawLuck() => 0.6 + 0.8 * Chance.NextDouble();
}

static class ResidentRosters
{
    /// <summary>The residents of each clan, so that their fights can be worked out without reading the clans.</summary>
    public static readonly DocumentIndex<StoredClan, ResidentMember[]> ByClan = new(clan => clan.Members.Exists(member => member.IsResident)
        ? [new([.. clan.Members.Where(one => one.IsResident).Select(one => new ResidentMember(one.PlayerID, one.Role, one.JoinTimestamp))])]
        : []);
}

/// <summary>
/// What tournaments and boss fights share on the server: scores, boards and final rewards. The residents' fights follow from their
/// seeds and the clock, and are counted in the order of their times whenever the scores are opened.
/// </summary>
abstract class ClanEvent<TEvent> : ServerFeature where TEvent : class, IClanEvent
{
    const double TalkChance = 0.4;

    /// <summary>Of so many events the scores are kept. The calendar never names half as many that have begun.</summary>
    const int KeptEvents = 20;

    /// <summary>Residents tell the chat only of fights that have just ended.</summary>
    static readonly TimeSpan newsLifetime = TimeSpan.FromMinutes(2);

    /// <summary>The minute in which all events were last brought to the present.</summary>
    DateTime openedMinute;

    protected abstract IEnumerable<TEvent> Events { get; }

    /// <summary>No battle begins in the last minutes of an event.</summary>
    protected abstract int ProcessingMinutes { get; }

    protected ClanRegistry Clans => Feature<ClanRegistry>();
    int MaxRows => GameData.GameConfigLive.LeaderboardAmount;

    /// <summary>Residents fight on whole minutes.</summary>
    DateTime ThisMinute => Now.AddTicks(-(Now.Ticks % TimeSpan.TicksPerMinute));

    public TEvent GetCurrent() => Events.GetCurrent(Now) ?? throw new Refused(ErrorCode.NotFound, "refused/no-event");

    /// <summary>The scores of an event, brought to the present.</summary>
    public EventScores Open(TEvent clanEvent)
    {
        var scores = Documents.Find<EventScores>(clanEvent.ID) ?? Begin(clanEvent.ID);
        if (scores.IsClosed)
            return scores;
        OnOpened(clanEvent, scores);
        var until = new[] { ThisMinute, clanEvent.EndDate.AddMinutes(-ProcessingMinutes) }.Min();
        if (until > scores.PlayedUntil)
        {
            foreach (var fight in GetResidentFights(clanEvent, scores.PlayedUntil, until))
                Play(clanEvent, scores, fight);
            scores.PlayedUntil = until;
        }
        if (Now >= clanEvent.EndDate)
        {
            scores.IsClosed = true;
            OnClosed(clanEvent, scores);
        }
        return scores;
    }

    /// <summary>Adds the scores of a new event, and removes the oldest.</summary>
    EventScores Begin(string eventID)
    {
        foreach (var old in Documents.Query(EventScores.ByTime).Top(int.MaxValue).Skip(KeptEvents - 1))
        {
            Documents.Remove<EventScores>(old.ID);
            foreach (var id in Documents.GetIDs<ClanBossFight>().Where(id => id.EndsWith($"/{old.ID}", StringComparison.Ordinal)))
                Documents.Remove<ClanBossFight>(id);
        }
        return Documents.Add(eventID, new EventScores());
    }

    /// <summary>Counts the residents' fights while a player is signed in. Earlier fights are caught up then.</summary>
    public override void Tick()
    {
        if (Server.OnlinePlayers.Count > 0)
            OpenAll();
    }

    /// <summary>Brings every event that has begun to the present, the oldest first.</summary>
    protected void OpenAll()
    {
        if (openedMinute == ThisMinute)
            return;
        openedMinute = ThisMinute;
        foreach (var clanEvent in Events.Where(one => one.StartDate <= Now).OrderBy(one => one.StartDate))
            Open(clanEvent);
    }

    protected virtual void OnOpened(TEvent clanEvent, EventScores scores) { }
    protected virtual void OnClosed(TEvent clanEvent, EventScores scores) { }

    /// <summary>How often a resident fights on one day.</summary>
    protected abstract int DrawFightCount(TEvent clanEvent, Resident resident, Random chance);

    protected abstract void Play(TEvent clanEvent, EventScores scores, ResidentFight fight);

    List<ResidentFight> GetResidentFights(TEvent clanEvent, DateTime after, DateTime until)
    {
        var residents = Feature<Residents>().All.ToDictionary(resident => resident.ID);
        var firstDay = new[] { after, clanEvent.StartDate }.Max().Date;
        return
        [
            .. from clan in Documents.Query(ResidentRosters.ByClan).Top(int.MaxValue)
               from member in clan.Row
               where residents.ContainsKey(member.ID)
               let resident = residents[member.ID]
               from days in Enumerable.Range(0, Math.Max(0, (until.Date - firstDay).Days + 1))
               let times = DrawTimes(resident, firstDay.AddDays(days))
               from time in times
               where time > after && time <= until && time >= clanEvent.StartDate && time >= member.JoinTime
               orderby time
               select new ResidentFight(resident, clan.ID, member.Role, time, time == times.Max,
                   resident.GetChance(clanEvent.ID, time.Ticks)),
        ];

        SortedSet<DateTime> DrawTimes(Resident resident, DateTime day)
        {
            var chance = resident.GetChance($"{clanEvent.ID}/day", day.Ticks);
            return [.. Enumerable.Range(0, DrawFightCount(clanEvent, resident, chance))
                .Select(_ => day.AddMinutes(chance.Next(resident.Awake[0] * 60, resident.Awake[1] * 60)))];
        }
    }

    /// <summary>Whether a resident reports a recent fight in the chat: sometimes, and only if a member is in the room.</summary>
    protected bool WantsToTell(ResidentFight fight) => Now - fight.Time < newsLifetime
        && Feature<ChatRooms>().OccupiedRooms.Contains(fight.ClanID) && fight.Chance.NextDouble() < TalkChance;

    protected void Tell(ResidentFight fight, string topic, Dictionary<string, string> values, Dictionary<string, string>? keys = null)
    {
        var clan = Clans.Get(fight.ClanID);
        Feature<ClanTalk>().Say(clan, topic, clan.Find(fight.Resident.ID), values, keys);
    }

    /// <summary>The clan's standing for a member. One who joined after the end has no part in its place.</summary>
    public Standing GetClanStanding(TEvent clanEvent, Membership member) => Open(clanEvent).OfClan(member.Clan.ID) is var standing
        && member.Member.JoinTimestamp >= clanEvent.EndDate ? standing with { Place = 0 } : standing;

    /// <summary>Grants the bundles for the final places, once for each player. A member without points has a part in the clan's.</summary>
    /// <param name="getBundles">Gets the clan's place and the player's.</param>
    public EventClaimRewardResponseData Claim(TEvent clanEvent, Membership member, Func<int, int, BaseEventReward?[]> getBundles)
    {
        if (Now < clanEvent.EndDate || Now >= clanEvent.GetRewardingEndDate())
            throw new Refused(ErrorCode.BadRequest, "refused/event-no-reward");
        var scores = Open(clanEvent);
        if (!scores.Rewarded.Add(member.ID))
            return new() { Claimed = true };
        var bundles = getBundles(GetClanStanding(clanEvent, member).Place, scores.OfPlayer(member.ID).Place);
        return Grant(member.Account, bundles.SelectMany(bundle => bundle?.GetRewardData() ?? []), new EventClaimRewardResponseData());
    }

    public UserRecord GetPlayerRow(Standing standing) => ToRow(Feature<PlayerBoards>().GetRows(), standing);

    static UserRecord ToRow(IndexQuery<LeaderboardPlayerItemData> players, Standing standing)
    {
        var player = players.Find(standing.ID)?.Row ?? new();
        return new()
        {
            PlayerId = standing.ID, PlayerName = player.PlayerName, PlayerLevel = player.PlayerLevel, PvpRating = player.PvpRating,
            IsOnBufferRating = player.IsOnBufferRating, PlayerScore = standing.Score, Rank = standing.Place,
        };
    }

    public TRow GetClanRow<TRow>(EventScores scores, Standing standing) where TRow : EventClanRecord, new()
    {
        var clan = FindClan(standing.ID) ?? scores.Clans[standing.ID];
        return new()
        {
            ClanID = clan.ID, ClanName = clan.Name, ClanBadge = clan.Badge, MemberCount = clan.MembersAmount,
            CurrentClanStrength = clan.PVPScore, ClanScore = (int)Math.Min(standing.Score, int.MaxValue), Rank = standing.Place,
        };
    }

    protected ClanSearchResultData? FindClan(string clanID) => Documents.Query(StoredClan.ByStrength).Find(clanID)?.Row;

    /// <param name="clanID">Lists only what was earned for this clan; null for all players.</param>
    public PlayerScoreLeaderboardData GetPlayerBoard(LeaderboardRequest<PlayerScoreLeaderboardData> request, string askerID, string? clanID)
    {
        var ranking = Open(GetCurrent()).RankPlayers(clanID);
        var players = Feature<PlayerBoards>().GetRows();
        var own = ToRow(players, ranking.Of(askerID));
        var board = new Board<UserRecord>(ranking.Select(standing => ToRow(players, standing)), own, own.Rank);
        return new()
        {
            Leaderboard = board.GetRows(request.InitialPosition, request.LastPosition, MaxRows),
            UserRecord = own, UserRankOnLeaderboard = own.Rank,
        };
    }

    public ClanScoreLeaderboardData<TRow> GetClanBoard<TRow>(LeaderboardRequest<ClanScoreLeaderboardData<TRow>> request, string clanID,
        Func<EventScores, Standing, TRow> getRow) where TRow : EventClanRecord
    {
        var scores = Open(GetCurrent());
        var ranking = scores.RankClans();
        var own = getRow(scores, ranking.Of(clanID));
        var board = new Board<TRow>(ranking.Select(standing => getRow(scores, standing)), own, own.Rank);
        return new()
        {
            Leaderboard = board.GetRows(request.InitialPosition, request.LastPosition, MaxRows),
            ClanRecord = own, ClanRankOnLeaderboard = own.Rank,
        };
    }

    /// <summary>The chat topics that <see cref="Tell"/> is called with.</summary>
    protected abstract string[] Topics { get; }

    public override IEnumerable<string> CheckContent() => Feature<ClanTalk>().CheckTopics(Topics);
}
