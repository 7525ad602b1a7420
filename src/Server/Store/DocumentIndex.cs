namespace Quenvar.Lirra.Server;

/// <summary>What one document puts into one group of an index.</summary>
/// <param name="Row">All that a list shows of the document, so that the list needs to read none.</param>
sealed record IndexEntry<TRow>(TRow Row)
{
    /// <summary>Each group is a list of its own, such as a region or an event. A document has at most one entry in each.</summary>
    public string Group { get; init; } = "";

    /// <summary>Entries are ordered by score, highest first; then by <see cref="TieBreak"/>, highest first; then by id.</summary>
    public long Score { get; init; }
    public long TieBreak { get; init; }

    /// <summary>What searches compare with, in any case.</summary>
    public string Text { get; init; } = "";
}

/// <summary>An entry as the index table holds it.</summary>
readonly record struct StoredEntry(string Group, long Score, long TieBreak, string Text, string Row);

interface IDocumentIndex
{
    Type DocumentType { get; }
    IEnumerable<StoredEntry> GetEntries(object document);
}

/// <summary>
/// An ordered, searchable list over all documents of a class. Declare it as a static readonly field of any class of the server: the
/// store finds it, keeps it up to date, and answers through <see cref="Documents.Query"/>.
/// </summary>
/// <param name="entries">Must depend on the document alone. No entries leave the document out.</param>
sealed class DocumentIndex<TDocument, TRow>(Func<TDocument, IEnumerable<IndexEntry<TRow>>> entries) : IDocumentIndex where TDocument : class
{
    Type IDocumentIndex.DocumentType => typeof(TDocument);

    IEnumerable<StoredEntry> IDocumentIndex.GetEntries(object document) => entries((TDocument)document).Select(entry =>
        new StoredEntry(entry.Group, entry.Score, entry.TieBreak, entry.Text.ToUpperInvariant(), JsonText.Write(entry.Row)));
}
