using System.Text.Json;
using System.Text.Json.Nodes;
using Quenvar.Json;

namespace Quenvar.Lirra.Showcase;

/// <summary>Compares the player's records in the game with those of the server.</summary>
static class RecordDifferences
{
    /// <summary>
    /// Members that may differ: the keys that only a reply carries, marks that the game reports in batches, the career figures, which
    /// the profile fetches each time it opens, and the limit on videos, which the server resets at the next request.
    /// </summary>
    static readonly HashSet<string> ignored = ["utils", "is_new", "player_stats", "ads_watched", "ads_reset_time"];

    public static JsonNode ToJson(PlayerData player) => JsonSerializer.SerializeToNode(player, JsonText.Options)!;

    /// <summary>A line for each member that differs. The order within a list does not count.</summary>
    public static IEnumerable<string> Between(JsonNode? game, JsonNode? server, string path = "")
    {
        if (game is JsonObject mine && server is JsonObject theirs)
            return mine.Concat(theirs).Select(member => member.Key).Distinct().Where(name => !ignored.Contains(name))
                .SelectMany(name => Between(mine[name], theirs[name], $"{path}/{name}"));
        if (game is JsonArray myList && server is JsonArray theirList)
        {
            JsonNode?[] onlyMine = [.. Lacking(myList, theirList)], onlyTheirs = [.. Lacking(theirList, myList)];
            return onlyMine.Length == onlyTheirs.Length
                ? onlyMine.Zip(onlyTheirs).SelectMany(pair => Between(pair.First, pair.Second, $"{path}[]"))
                : [Describe(path, $"{myList.Count} with {Show(onlyMine.FirstOrDefault())}",
                    $"{theirList.Count} with {Show(onlyTheirs.FirstOrDefault())}")];
        }
        return JsonNode.DeepEquals(game, server) ? [] : [Describe(path, Show(game), Show(server))];
    }

    static IEnumerable<JsonNode?> Lacking(JsonArray items, JsonArray others) =>
        items.Where(item => !others.Any(other => JsonNode.DeepEquals(item, other)) && others.All(other => Between(item, other).Any()));

    static string Show(JsonNode? value) => value?.ToJsonString() ?? "nothing";
    static string Describe(string path, string game, string server) => $"{path}: the game has {game}, the server {server}";
}
