namespace Quenvar.Lirra.Server;

/// <summary>What the residents of one clan are going to do.</summary>
sealed class ResidentPlans
{
    /// <summary>When each kind of thing happens next.</summary>
    [JsonPropertyName("due")] public Dictionary<string, DateTime> Due { get; init; } = [];
    [JsonPropertyName("lines")] public List<PlannedLine> Lines { get; init; } = [];

    /// <summary>The residents who came uninvited. None of them comes a second time.</summary>
    [JsonPropertyName("visitors")] public HashSet<string> Visitors { get; init; } = [];

    /// <summary>The officers decline applicants below this level.</summary>
    [JsonPropertyName("lowest_level")] public int LowestLevel { get; init; }
}

/// <summary>The base of the residents' behaviours in clans. Residents act through the same rules as people.</summary>
abstract class ResidentBehavior : ServerFeature
{
    protected ClanRegistry Clans => Feature<ClanRegistry>();

    protected Resident? FindResident(ClanMemberData member) => Feature<Residents>().Find(member.PlayerID);
    protected ClanMemberData[] GetResidents(StoredClan clan) => [.. clan.Members.Where(member => member.IsResident)];
    protected ClanMemberData[] GetPeople(StoredClan clan) => [.. clan.Members.Where(member => !member.IsResident)];

    /// <summary>Starts a wait of a random length if none is running under this name, and is true once when it has passed.</summary>
    protected bool IsDue(StoredClan clan, string name, int leastSeconds, int mostSeconds)
    {
        var due = clan.Residents.Due;
        if (!due.TryGetValue(name, out var time))
            due[name] = time = Now.AddSeconds(Chance.Next(leastSeconds, mostSeconds + 1));
        return Now >= time && due.Remove(name);
    }

    /// <summary>A random one, likelier the greater its weight; null when there is none.</summary>
    protected T? Draw<T>(IEnumerable<T> choices, Func<T, double>? weight = null) where T : class =>
        choices.MaxBy(choice => Math.Pow(Chance.NextDouble(), 1 / Math.Max(weight?.Invoke(choice) ?? 1, 0.01)));
}

/// <summary>Runs the residents' behaviours in clans with a person in the chat room or an application. All other clans are idle.</summary>
sealed class ClanLife : ResidentBehavior
{
    const int AlwaysAwake = 2, MaxVisitors = 8;
    const int FirstAnswerSeconds = 20;

    /// <summary>The clans with an application.</summary>
    static readonly DocumentIndex<StoredClan, string[]> applied = new(clan =>
        clan.Applications.Count > 0 && clan.Members.Exists(member => member.IsResident && member.Role.CanAcceptJoinRequest())
            ? [new([.. clan.Applications.Select(application => application.OwnerID)])] : []);

    /// <summary>The clans that are still to be handled in this tick.</summary>
    readonly Queue<string> toUpdate = [], toRefresh = [];
    DateTime refreshedDay;

    Memberships Memberships => Feature<Memberships>();

    public override bool IsBehind => toUpdate.Count + toRefresh.Count > 0;

    /// <summary>One clan at a time: there may be hundreds, with fifty members each.</summary>
    public override void Tick()
    {
        if (toUpdate.TryDequeue(out var occupied))
            Update(occupied);
        else if (toRefresh.TryDequeue(out var outdated))
            Refresh(outdated);
        else
            Begin();
    }

    void Begin()
    {
        foreach (var found in Documents.Query(applied).Top(int.MaxValue, ids => ids.Any(id => Feature<Residents>().Find(id) == null)))
            AnswerApplications(Clans.Get(found.ID));
        foreach (var id in Feature<ChatRooms>().OccupiedRooms)
            toUpdate.Enqueue(id);
        if (refreshedDay == Today || Server.OnlinePlayers.Count == 0)
            return;
        refreshedDay = Today;
        foreach (var id in Feature<Residents>().All.Select(resident => resident.ClanID).Concat(toUpdate).Distinct().ToArray())
            toRefresh.Enqueue(id);
    }

    void Update(string clanID)
    {
        if (Documents.Find<StoredClan>(clanID) is not { } clan)
            return;
        UpdatePresence(clan);
        RaiseMembers(clan);
        Recruit(clan);
        Spar(clan);
        Feature<ClanTrade>().Update(clan);
        Feature<ClanTalk>().Update(clan);
    }

    /// <summary>The residents' ratings and limits change each day, and the clans' strength with them.</summary>
    void Refresh(string clanID)
    {
        if (Documents.Find<StoredClan>(clanID) is { } clan)
            Clans.Refresh(clan);
    }

    /// <summary>Adds what the residents did while nobody was there. Runs before a person gets to see the clan.</summary>
    public void CatchUp(StoredClan clan)
    {
        Feature<ClanTalk>().CatchUp(clan);
        Feature<ClanTrade>().CatchUp(clan);
    }

    /// <summary>
    /// People are online while they are in the room, residents by their hours; two of them stay up while a person is signed in.
    /// </summary>
    public void UpdatePresence(StoredClan clan)
    {
        var hasCompany = GetPeople(clan).Any(person => Server.FindCaller(person.PlayerID) != null);
        var stayingUp =
            GetResidents(clan).OrderByDescending(member => (FindResident(member)!.IsAwake(Now), FindResident(member)!.Talkative))
            .Take(hasCompany ? AlwaysAwake : 0).Select(member => member.PlayerID).ToHashSet();
        foreach (var member in clan.Members)
        {
            var resident = FindResident(member);
            var isOnline = resident == null ? Feature<ChatRooms>().IsInRoom(member.PlayerID)
                : resident.IsAwake(Now) || stayingUp.Contains(member.PlayerID);
            if (resident != null && !isOnline)
                member.ActiveTimeStamp = new[] { member.JoinTimestamp, GetLastBedtime(resident) }.Max();
            if (isOnline == member.Online)
                continue;
            member.Online = isOnline;
            if (resident == null)
                member.ActiveTimeStamp = Now;
            Clans.Announce(clan, member, isOnline
                ? new OnlineEvent { ClanMemberData = member } : new OfflineEvent { ClanMemberData = member });
        }
    }

    DateTime GetLastBedtime(Resident resident) =>
        Now.Date.AddHours(resident.Awake[1]) is var today && today <= Now ? today : today.AddDays(-1);

    /// <summary>Residents who apply to a person's clan wait for a person's answer.</summary>
    void AnswerApplications(StoredClan clan)
    {
        foreach (var application in clan.Applications.Where(one => (Now - one.Time).TotalSeconds >= FirstAnswerSeconds).ToArray())
        {
            if (Documents.Find<Account>(application.OwnerID) is not { IsResident: false, Data.User: var user })
                continue;
            var officers = GetResidents(clan).Where(member => member.Role.CanAcceptJoinRequest());
            var officer = Clans.GetMembership(clan, Draw(officers, member => FindResident(member)!.IsAwake(Now) ? 1 : 0)!.PlayerID);
            if (user.Level >= clan.Residents.LowestLevel && Memberships.FindObstacle(user, clan.ToRow()) == null)
                Memberships.Accept(officer, application.OwnerID);
            else
                Memberships.Decline(officer, application.OwnerID);
        }
    }

    void RaiseMembers(StoredClan clan)
    {
        if (!clan.Leader.IsResident)
            return;
        foreach (var person in GetPeople(clan)
            .Where(one => one is { Role: Role.Member, Online: true } && Now >= one.JoinTimestamp.AddDays(1)))
            Memberships.ChangeRole(Clans.GetMembership(clan, clan.Leader.PlayerID), person.PlayerID, Role.Elder);
    }

    /// <summary>Residents without a clan follow invitations, and find a person's clan by themselves.</summary>
    void Recruit(StoredClan clan)
    {
        var residents = Feature<Residents>();
        if (clan.Invited.FirstOrDefault(id => residents.Find(id) != null) is { } invited && IsDue(clan, "invited", 5, 20))
        {
            Approach(clan, invited);
            clan.Invited.Remove(invited);
        }
        var visitors = clan.Residents.Visitors;
        if (clan.Leader.IsResident || clan.Data.Type == ClanType.Closed
            || GetResidents(clan).Length + clan.Applications.Count(one => residents.Find(one.OwnerID) != null) >= MaxVisitors
            || !(visitors.Count == 0 ? IsDue(clan, "visitor", 20, 50) : IsDue(clan, "visitor", 45, 240)))
            return;
        if (Draw(Feature<Invitations>().Recommend(clan, id => residents.Find(id) != null && !visitors.Contains(id))) is { } visitor
            && Approach(clan, visitor.PlayerId))
            visitors.Add(visitor.PlayerId);
    }

    bool Approach(StoredClan clan, string residentID)
    {
        if (Documents.Find<Account>(residentID) is not { } account || Memberships.FindObstacle(account.Data.User, clan.ToRow()) != null)
            return false;
        // A resident has one open application at a time.
        foreach (var application in account.Data.ClanJoinRequests.Where(one => one.ClanID != clan.ID).ToArray())
            Memberships.Withdraw(account, application.ClanID);
        Memberships.JoinOrApply(account, clan);
        return true;
    }

    /// <summary>The resident of the nearest level takes a lone person's challenge. Now and then a resident posts one.</summary>
    void Spar(StoredClan clan)
    {
        var challenges = Feature<Challenges>();
        var partners = GetResidents(clan).Where(member => member.Online).ToArray();
        var challenger = challenges.GetPending(clan) is { } challenge ? clan.Find(challenge.OwnerID) : null;
        if (partners.Length == 0 || challenger == null || challenger.IsResident || GetPeople(clan).Count(one => one.Online) > 1)
            clan.Residents.Due.Remove("accept");
        else if (IsDue(clan, "accept", 10, 18))
            challenges.Accept(Clans.GetMembership(clan,
                partners.MinBy(one => Math.Abs(one.PlayerLevel - challenger.PlayerLevel))!.PlayerID));

        if (partners.Length > 0 && IsDue(clan, "challenge", 300, 900) && challenger == null)
        {
            var resident = Clans.GetMembership(clan, Draw(partners)!.PlayerID);
            Feature<ClanTalk>().Say(clan, "spar_ask", resident.Member);
            challenges.Post(resident, region: "");
        }
    }
}
