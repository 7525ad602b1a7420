namespace Quenvar.Lirra.Server;

/// <summary>An entry that a query found, with the id of its document.</summary>
sealed record Found<TRow>(string ID, long Score, TRow Row);

/// <summary>Read-only queries of one group of an index. Texts are compared in any case.</summary>
sealed class IndexQuery<TRow>(Database database, string name, string group)
{
    const string Columns = "select id, score, row from entries";
    const string InGroup = "where name=$1 and grp=$2";
    const string ByScore = $"{Columns} indexed by entries_by_score {InGroup}";
    const string BestFirst = "order by score desc, tie_break desc, id";

    public int Count() => (int)(long)database.Scalar($"select count(*) from entries indexed by entries_by_score {InGroup}", name, group)!;

    /// <summary>The entry of one document; null when it has none here.</summary>
    public Found<TRow>? Find(string id) => Read(1, null, $"{Columns} {InGroup} and id=$3", id).FirstOrDefault();

    /// <summary>The best entries, best first.</summary>
    /// <param name="where">Skips the rows that it rejects. It must not use the store.</param>
    public List<Found<TRow>> Top(int count, Func<TRow, bool>? where = null) => Read(count, where, $"{ByScore} {BestFirst}");

    /// <summary>The same among the entries whose text contains <paramref name="part"/>.</summary>
    public List<Found<TRow>> Containing(string part, int count, Func<TRow, bool>? where = null) =>
        // Only the index is scanned: with "row" among the columns, SQLite would look up every entry.
        Read(count, where, $"""
            select id, score, (select row from entries own where own.name=$1 and own.id=found.id and own.grp=$2)
            from entries found indexed by entries_by_score {InGroup} and instr(text, $3) > 0 {BestFirst}
            """, part.ToUpperInvariant());

    /// <summary>An entry with exactly this text; null when there is none.</summary>
    public Found<TRow>? Named(string text) => Read(1, null,
        $"{Columns} indexed by entries_by_text {InGroup} and text != '' and text=$3", text.ToUpperInvariant()).FirstOrDefault();

    /// <summary>A document's place in <see cref="Top"/>, from 1 and without ties; 0 when it has no entry here.</summary>
    public int PlaceOf(string id) => (int)(database.Scalar("""
        select 1 + (
            select count(*) from entries other indexed by entries_by_score where other.name=$1 and other.grp=$2 and other.score > own.score
        ) + (
            select count(*) from entries other indexed by entries_by_score
            where other.name=$1 and other.grp=$2 and other.score = own.score
                and (other.tie_break > own.tie_break or other.tie_break = own.tie_break and other.id < own.id))
        from entries own where name=$1 and grp=$2 and id=$3
        """, name, group, id) as long? ?? 0);

    List<Found<TRow>> Read(int count, Func<TRow, bool>? where, string sql, params object[] values) =>
    [
        .. database
            .Rows(row => new Found<TRow>(row.GetString(0), row.GetInt64(1), JsonText.Read<TRow>(row.GetString(2))!),
                sql, [name, group, .. values])
            .Where(found => where == null || where(found.Row))
            .Take(count),
    ];
}
