using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Quenvar.Lirra.Server;

/// <summary>What tells a document from all others.</summary>
readonly record struct DocumentName(string Kind, string ID);

/// <summary>Reads one document after the other from a store that may be damaged.</summary>
sealed class StoreReader : IDisposable
{
    /// <summary>Each names every document as long as it meets no damaged page. They read different pages.</summary>
    static readonly string[] listings =
    [
        "select kind, id from documents order by kind, id", "select kind, id from documents not indexed",
        "select kind, id from documents order by kind desc, id desc",
    ];

    readonly Database database;

    public StoreReader(string path)
    {
        database = new(path);
        // What is read belongs to one moment, although the server goes on writing.
        database.Begin();
        Version = Try(() => database.Version);
        IsComplete = listings.Any(listing => Try(() =>
        {
            foreach (var name in database.Rows(row => new DocumentName(row.GetString(0), row.GetString(1)), listing))
                Names.Add(name);
            return true;
        }));
    }

    public int Version { get; }
    public HashSet<DocumentName> Names { get; } = [];

    /// <summary>Whether <see cref="Names"/> has every document.</summary>
    public bool IsComplete { get; }

    /// <summary>Null when there is no such document, or its page is damaged.</summary>
    public byte[]? Find(DocumentName name) =>
        !Names.Contains(name) ? null : FindIn("documents", name) ?? FindIn("documents not indexed", name);

    /// <summary>All readable documents of one class.</summary>
    public IEnumerable<T> ReadAll<T>() =>
        from name in Names
        where name.Kind == StoredAttribute.KindOf(typeof(T))
        let json = Find(name)
        where json != null && IsReadable(name, json)
        select JsonText.Read<T>(json);

    byte[]? FindIn(string table, DocumentName name) =>
        Try(() => database.Scalar($"select json from {table} where kind=$1 and id=$2", name.Kind, name.ID) as byte[]);

    /// <summary>Whether a document of the current version still has the form in which it was written.</summary>
    public static bool IsReadable(DocumentName name, byte[] json)
    {
        try
        {
            return StoredAttribute.FindType(name.Kind) is not { } type || JsonText.Read(json, type) != null;
        }
        catch (JsonException)
        {
            return false;
        }
    }

    /// <summary>
    /// Whether an error tells of a damaged file: a missing table, a malformed page, no database at all, a bad sector, or an early end.
    /// </summary>
    public static bool IsDamage(SqliteException failure) =>
        failure.SqliteErrorCode is 1 or 11 or 26 || failure.SqliteExtendedErrorCode is 266 or 8458 or 522;

    /// <summary>Null, 0 or false if the file is damaged there.</summary>
    public static T? Try<T>(Func<T> read)
    {
        try
        {
            return read();
        }
        catch (SqliteException failure) when (IsDamage(failure))
        {
            return default;
        }
    }

    public void Dispose() => database.Dispose();
}
