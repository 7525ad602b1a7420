using System.Security.Cryptography;
using System.Text;

namespace Quenvar.Lirra.Server;

/// <summary>
/// Who knows whom, for games without a social network: everybody with a social account on this server knows the others, and some
/// people of the game's world. Only who knows an account's id, which nobody can guess, hears of real people.
/// </summary>
sealed class SocialGraph(LocalServer server)
{
    const int neighbours = 8;

    IEnumerable<SocialPerson> Residents => server.Content.Residents
        .Select(row => new SocialPerson { ID = row.ID, FirstName = $"{row.Values["name"]}".Split(' ')[0] });

    /// <summary>Answers "ID" with a person and "ID/friends" with his friends; null when there is nobody.</summary>
    public object? Find(string path) => path.Split('/') switch
    {
        [{ Length: > 0 } id] => server.Run(documents => FindPlayer(documents, id)) ?? Residents.FirstOrDefault(person => person.ID == id),
        [{ Length: > 0 } id, "friends"] => new SocialFriends { People = [.. server.Run(documents => FindOthers(documents, id)), .. FindNeighbours(id)] },
        _ => null,
    };

    static SocialPerson? FindPlayer(Documents documents, string id) => documents.Find<SocialLink>(id) is { } link
        ? new() { ID = id, FirstName = documents.Find<Account>(link.PlayerID)?.Data.User.Name ?? "" } : null;

    static SocialPerson[] FindOthers(Documents documents, string id) => documents.Find<SocialLink>(id) == null ? []
        : [.. documents.GetIDs<SocialLink>().Where(other => other != id).Select(other => FindPlayer(documents, other)!)];

    /// <summary>The same ones each time.</summary>
    IEnumerable<SocialPerson> FindNeighbours(string id) =>
        Residents.OrderBy(person => BitConverter.ToInt32(SHA256.HashData(Encoding.UTF8.GetBytes(id + person.ID)))).Take(neighbours);
}
