/*
 * Reports rows that name an id missing from the tables where it should be. Check first collects
 * the ids of all tables, then follows the marks in each record's RecordForm: CheckRows takes plain
 * references, and CheckRewards takes rewards, whose kind decides the tables to search.
 */
using System.Text.Json.Nodes;

namespace Quenvar.Lirra.Data.Authoring;

/// <summary>Checks that the rows exist which other rows name.</summary>
static class References
{
    /// <summary>The tables that hold the rewards of a kind; amounts have none.</summary>
    static readonly Dictionary<RewardType, string> rewards = new()
    {
        [RewardType.LootBox] = "loot_box", [RewardType.Skin] = RowOfAttribute.Skins, [RewardType.FullBodySkinSet] = "full_body_skin_set",
        [RewardType.IntroBanner] = "intro_banner", [RewardType.ChatBubble] = "chat_bubble", [RewardType.BackgroundImage] = "bg_image",
        [RewardType.Emote] = "emote", [RewardType.Emoticon] = "emoticon",
        [RewardType.Equipment] = RowOfAttribute.Equipment, [RewardType.Card] = "cards",
        [RewardType.XpBoost] = "xp_boost",
    };

    public static IEnumerable<string> Check(GameDataDocument document)
    {
        // These are the ids as authored. The numbered ids that Build gives to repetitions, such as
        // "x-2", are not among them.
        var ids = RecordForm.Tables.Keys.ToDictionary(table => table, table => document[table].Select(row => row.ID).ToHashSet());
        return from table in RecordForm.Tables
               let form = RecordForm.Of(table.Value.Record)
               from row in document[table.Key]
               from problem in CheckRows(row, form).Concat(CheckRewards(row, form))
               select $"{row}: {problem}";

        // One member may name several rows: "a:3, b" is checked as "a" and "b". The id that the
        // mark gives as None stands for no row and passes.
        IEnumerable<string> CheckRows(AuthoredRow row, RecordForm form) =>
            from member in form.References
            from id in Named(row.Values[member.Name])
            where id != member.Mark.None && !Exists(member.Mark.Tables, id)
            select $"{member.Name} names \"{id}\", which is in none of: {string.Join(' ', member.Mark.Tables)}";

        // Kinds that are unknown or have no table are passed over here. An empty id is accepted
        // only if the member named by DrawnBy has a value; any other id must exist.
        IEnumerable<string> CheckRewards(AuthoredRow row, RecordForm form) =>
            from member in form.Rewards
            let kind = row.Values[member.Name]?.ToString()
            where !string.IsNullOrEmpty(kind)
            let tables = RewardType.FromString(kind) is { } type ? rewards.GetValueOrDefault(type)?.Split(' ') : null
            let id = row.Values[member.Mark.ID]?.ToString() ?? ""
            where tables != null && (id == "" ? string.IsNullOrEmpty(row.Values[member.Mark.DrawnBy]?.ToString()) : !Exists(tables, id))
            select $"the {kind} \"{id}\" is in none of: {string.Join(' ', tables)}";

        // Each table named by a mark or by the rewards above must be one of RecordForm.Tables, or
        // the lookup throws.
        bool Exists(string[] tables, string id) => tables.Any(table => ids[table].Contains(id));
    }

    /// <summary>The ids in a value: one, a list of them, "id:number" pairs, or objects that have one.</summary>
    static IEnumerable<string> Named(JsonNode? value) => value switch
    {
        null => [],
        JsonArray list => list.SelectMany(Named),
        JsonObject item => Named(item["id"]),
        _ => value.ToString().Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
            .Select(text => text.Split(':')[0]),
    };
}
