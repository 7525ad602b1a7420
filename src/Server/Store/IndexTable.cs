using System.Reflection;
using System.Text.Json;

namespace Quenvar.Lirra.Server;

/// <summary>
/// Keeps the entries of all declared indexes. They follow from the documents, so they have neither stored names nor upgrades:
/// another build of the server makes them anew at its first start.
/// </summary>
sealed class IndexTable
{
    const BindingFlags StaticFields = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    static readonly Dictionary<IDocumentIndex, string> names = typeof(IndexTable).Assembly.GetTypes()
        .SelectMany(type => type.GetFields(StaticFields))
        .Where(declared => declared.FieldType.IsAssignableTo(typeof(IDocumentIndex)))
        .ToDictionary(declared => (IDocumentIndex)declared.GetValue(null)!, declared => $"{declared.DeclaringType!.Name}.{declared.Name}");

    static readonly ILookup<Type, IDocumentIndex> byType = names.Keys.ToLookup(index => index.DocumentType);
    static readonly string build = $"{typeof(IndexTable).Module.ModuleVersionId} {typeof(PlayerData).Module.ModuleVersionId}";

    readonly Database database;

    public IndexTable(Database database)
    {
        this.database = database;
        database.Write("create table if not exists indexed_by (build text)");
        if (database.Scalar("select build from indexed_by") as string != build)
            Rebuild();
    }

    public static string NameOf(IDocumentIndex index) =>
        names.GetValueOrDefault(index) ?? throw new InvalidOperationException("An index must be a static field of a class of the server");

    /// <summary>Writes the entries of a document that differ from the stored ones.</summary>
    /// <param name="document">Null when it was removed.</param>
    public void Update(Type type, string id, object? document)
    {
        foreach (var index in byType[type])
        {
            var name = names[index];
            HashSet<StoredEntry> wanted = document == null ? [] : [.. index.GetEntries(document)];
            StoredEntry[] stored =
            [
                .. database.Rows(
                    row => new StoredEntry(row.GetString(0), row.GetInt64(1), row.GetInt64(2), row.GetString(3), row.GetString(4)),
                    "select grp, score, tie_break, text, row from entries where name=$1 and id=$2", name, id),
            ];
            foreach (var entry in stored)
                if (!wanted.Remove(entry))
                    database.Write("delete from entries where name=$1 and id=$2 and grp=$3", name, id, entry.Group);
            foreach (var (group, score, tieBreak, text, row) in wanted)
                database.Write("insert into entries values ($1, $2, $3, $4, $5, $6, $7)", name, id, group, score, tieBreak, text, row);
        }
    }

    void Rebuild()
    {
        database.Write("""
            drop table if exists entries;
            create table entries (
                name text, id text, grp text, score integer, tie_break integer, text text, row text, primary key (name, id, grp)
            ) without rowid;
            create index entries_by_score on entries (name, grp, score desc, tie_break desc, id, text);
            create index entries_by_text on entries (name, grp, text) where text != '';
            delete from indexed_by
            """);
        database.Write("insert into indexed_by values ($1)", build);
        foreach (var type in byType.Select(indexes => indexes.Key))
        {
            var documents = database.Rows(
                row => (row.GetString(0), (byte[])row[1]), "select id, json from documents where kind=$1", StoredAttribute.KindOf(type));
            // One unreadable document must not keep the server from starting.
            foreach (var (id, json) in documents)
                SafeInvoke.Invoke(() => Update(type, id, JsonSerializer.Deserialize(json, type, JsonText.Options)));
        }
    }
}
