namespace Quenvar.Lirra.Server;

/// <summary>
/// A friend graph for games without a social network: everybody with a social account on this server is a friend of the others, and of some
/// residents. Real people are only listed to those who know an account's id, which nobody can guess.
/// </summary>
sealed class SocialGraph(LocalServer server)
{
    const int Neighbours = 8;

    /// <summary>On a large server only the newest players are friends.</summary>
    const int MaxPeople = 200;

    /// <summary>The players with a social account, the newest first.</summary>
    static readonly DocumentIndex<Account, SocialPerson> linked = new(account => account.Data.User is { PublisherID: not "" } user
        ? [new(new() { ID = user.PublisherID, FirstName = user.Name }) { Score = user.CreatedDate?.Ticks ?? 0 }]
        : []);

    Residents Residents => server.Features.Get<Residents>();

    /// <summary>Answers "ID" with a person and "ID/friends" with the friends; null when there is nobody.</summary>
    public object? Find(string path) => path.Split('/') switch
    {
        [{ Length: > 0 } id] => server.Run(_ => FindPlayer(id)) ?? (Residents.Find(id) is { } resident ? Describe(resident) : null),
        [{ Length: > 0 } id, "friends"] => new SocialFriends { People = server.Run(_ => GetFriends(id).ToArray()) },
        _ => null,
    };

    /// <summary>
    /// The friends of a social account. They are listed by player id, because a social account's id gives access to its friends. For use
    /// inside a transaction.
    /// </summary>
    public IEnumerable<SocialPerson> GetFriends(string id) => GetPeople(id).Concat(GetNeighbours(id));

    SocialPerson[] GetPeople(string id) => FindPlayer(id) == null ? []
        : [.. server.Documents.Query(linked).Top(MaxPeople, person => person.ID != id).Select(found => found.Row with { ID = found.ID })];

    IEnumerable<SocialPerson> GetNeighbours(string id) =>
        Residents.All.OrderBy(resident => resident.GetChance($"friend of {id}").Next()).Take(Neighbours).Select(Describe);

    SocialPerson? FindPlayer(string id) =>
        server.Documents.Find<SocialLink>(id) is { } link ? server.Documents.Query(linked).Find(link.PlayerID)?.Row : null;

    static SocialPerson Describe(Resident resident) => new() { ID = resident.ID, FirstName = resident.Name.Split(' ')[0] };
}
