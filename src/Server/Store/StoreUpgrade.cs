using System.Text;
using System.Text.Json.Nodes;

namespace Quenvar.Lirra.Server;

/// <summary>
/// One numbered change of the stored form, applied once to every older store and never edited afterwards. It works on plain JSON,
/// because the classes go on changing. A new kind, or a new member with a default, needs none. After a recovery it may meet documents that
/// it has changed before.
/// </summary>
/// <param name="version">The store's version afterwards: the next free number.</param>
abstract class StoreUpgrade(int version)
{
    public static IReadOnlyList<StoreUpgrade> All { get; } =
    [
        .. typeof(StoreUpgrade).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(StoreUpgrade)))
            .Select(type => (StoreUpgrade)Activator.CreateInstance(type)!).OrderBy(upgrade => upgrade.Version),
    ];

    public int Version => version;

    /// <param name="version">The version to reach.</param>
    public static void ApplyMissing(Database database, int version)
    {
        foreach (var upgrade in All.Take(version).Skip(database.Version))
        {
            upgrade.Apply(database);
            database.Version = upgrade.Version;
        }
    }

    protected abstract void Apply(Database database);

    protected static void RenameKind(Database database, string kind, string newKind) =>
        database.Write("update documents set kind=$2 where kind=$1", kind, newKind);

    /// <summary>Changes every document of a kind.</summary>
    protected static void Change(Database database, string kind, Action<JsonObject> change)
    {
        foreach (var id in database.Rows(row => row.GetString(0), "select id from documents where kind=$1", kind).ToList())
        {
            var document = JsonNode.Parse((byte[])database.Scalar("select json from documents where kind=$1 and id=$2", kind, id)!)!;
            change(document.AsObject());
            var json = Encoding.UTF8.GetBytes(document.ToJsonString());
            database.Write("update documents set json=$3 where kind=$1 and id=$2", kind, id, json);
        }
    }

    /// <summary>Renames a member if the object has it.</summary>
    protected static void Rename(JsonObject parent, string member, string newMember)
    {
        if (parent.Remove(member, out var value))
            parent[newMember] = value;
    }
}
