using System.Text.Json;
using System.Text.Json.Nodes;

namespace Quenvar.Lirra.Server;

/// <summary>The first stores filed kinds and members under their C# names.</summary>
sealed class StoredNamesUpgrade() : StoreUpgrade(1)
{
    static readonly string[] kinds =
        ["Account", "SocialLink", "ReferralCode", "MatchHistory", "StoredMatch", "ClanBossFight", "ServerStart"];

    protected override void Apply(Database database)
    {
        foreach (var kind in kinds)
        {
            Change(database, kind, document =>
            {
                RenameMembers(document["Match"]);
                RenameMembers(document["BossFight"]);
                RenameMembers(document);
            });
            RenameKind(database, kind, JsonNamingPolicy.SnakeCaseLower.ConvertName(kind));
        }
    }

    static void RenameMembers(JsonNode? node)
    {
        if (node is JsonObject parent)
            foreach (var member in parent.Select(member => member.Key).ToList())
                Rename(parent, member, JsonNamingPolicy.SnakeCaseLower.ConvertName(member));
    }
}
