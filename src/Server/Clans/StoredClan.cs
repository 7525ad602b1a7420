namespace Quenvar.Lirra.Server;

/// <summary>A clan as the server keeps it, under its id.</summary>
[Stored("clan")]
sealed class StoredClan
{
    const int KeptMessages = 100, KeptActivities = 50;

    /// <summary>All clans, strongest first, searchable by name.</summary>
    public static readonly DocumentIndex<StoredClan, ClanSearchResultData> ByStrength =
        new(clan => [new(clan.ToRow()) { Score = clan.Strength, Text = clan.Data.Name }]);

    /// <summary>Without members; <see cref="ToData"/> adds them.</summary>
    [JsonPropertyName("data")] public ClanData Data { get; set; } = new();

    /// <summary>
    /// In the order of joining. What they copy from the accounts is renewed by <see cref="ClanRegistry.Refresh(StoredClan)"/>.
    /// </summary>
    [JsonPropertyName("members")] public List<ClanMemberData> Members { get; init; } = [];
    [JsonPropertyName("strength")] public int Strength { get; set; }

    [JsonPropertyName("messages")] public List<ChatEvent> Messages { get; init; } = [];
    [JsonPropertyName("activities")] public List<ChatEvent> Activities { get; init; } = [];

    /// <summary>The applications that wait for an answer.</summary>
    [JsonPropertyName("applications")] public List<ChatEvent> Applications { get; init; } = [];

    /// <summary>The ids of the invited players who have not joined yet.</summary>
    [JsonPropertyName("invited")] public HashSet<string> Invited { get; init; } = [];

    /// <summary>The latest challenge; it may have lapsed.</summary>
    [JsonPropertyName("challenge")] public Challenge? Challenge { get; set; }

    /// <summary>The fighters' ids of each friendly match whose result has not been told yet.</summary>
    [JsonPropertyName("friendly_matches")] public List<string[]> FriendlyMatches { get; init; } = [];

    [JsonPropertyName("residents")] public ResidentPlans Residents { get; init; } = new();

    [JsonIgnore] public string ID => Data.ID;
    [JsonIgnore] public ClanMemberData Leader => Members.MinBy(member => member.Role)!;

    public ClanMemberData? Find(string playerID) => Members.Find(member => member.PlayerID == playerID);
    public ChatEvent? FindApplication(string playerID) => Applications.Find(application => application.OwnerID == playerID);
    public ClanData ToData() => Data with { MembersData = Members };
    public ClanSearchResultData ToRow() => ClanSearchResultData.Of(Data, Members.Count, Strength);

    /// <summary>Adds a record to the history, unless its kind only matters at the moment.</summary>
    public void Keep(ChatEvent record)
    {
        if (record is OnlineEvent or OfflineEvent or FriendlyMatchEvent or UpdatePVPRatingEvent or ChangedNameEvent)
            return;
        var (list, limit) = record switch
        {
            SayEvent => (Messages, KeptMessages),
            JoinRequestEvent => (Applications, int.MaxValue),
            _ => (Activities, KeptActivities),
        };
        list.Add(record);
        list.RemoveRange(0, Math.Max(0, list.Count - limit));
    }
}

/// <summary>A member's offer of a friendly match.</summary>
sealed record Challenge(
    [property: JsonPropertyName("owner_id")] string OwnerID,
    [property: JsonPropertyName("region")] string Region,
    [property: JsonPropertyName("end")] DateTime End);

/// <summary>A player together with the clan and the record that the player has in it.</summary>
sealed record Membership(Account Account, StoredClan Clan, ClanMemberData Member)
{
    public string ID => Member.PlayerID;
    public Role Role => Member.Role;
}

/// <summary>An action of a clan's member. Whatever id a parameter names, the actor is the player who is signed in.</summary>
abstract class MemberAction<TRequest, TResponse> : GameAction<TRequest, TResponse> where TRequest : GameRequest<TResponse>
    where TResponse : class
{
    protected ClanRegistry Clans => Feature<ClanRegistry>();

    protected sealed override TResponse Answer(TRequest request, Account player)
    {
        var actor = Clans.FindMembership(player) ?? throw new Refused(ErrorCode.NotFound, "refused/clan-not-member");
        return request is IClanRequest named && named.ClanID != actor.Clan.ID
            ? throw new Refused(ErrorCode.BadRequest) : Answer(request, actor);
    }

    protected abstract TResponse Answer(TRequest request, Membership actor);
}
