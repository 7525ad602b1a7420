using System.Buffers.Binary;
using System.Text;

namespace Quenvar.Lirra.Server;

/// <summary>
/// Reads the documents of a closed store from the pages that hold them, without SQLite, which finds nothing once the first page or the root
/// of the table is lost. Free pages are cleared, so none holds a former state of a document.
/// </summary>
sealed class StorePages(string path) : IDisposable
{
    public const int PageSize = 4096;

    /// <summary>The first byte of a page with rows, and the length of its header.</summary>
    const int RowPage = 13, HeaderSize = 8;

    /// <summary>The rest of a long row is on overflow pages, each with a link to the next.</summary>
    const int LinkSize = 4, OverflowSize = PageSize - LinkSize;

    /// <summary>How much of a row is on its own page: all if it is short enough, or else what leaves no overflow page half empty.</summary>
    const int MaxOwnSize = PageSize - 35, MinOwnSize = (PageSize - 12) * 32 / 255 - 23;

    /// <summary>No document is that long, but a damaged length may be.</summary>
    const int MaxRowSize = 64 << 20;

    readonly FileStream file = File.OpenRead(path);

    public IEnumerable<(DocumentName Name, byte[] Json)> ReadAll() =>
        Enumerable.Range(1, (int)(file.Length / PageSize)).SelectMany(ReadDocuments);

    byte[] ReadPage(int number)
    {
        var page = new byte[PageSize];
        RandomAccess.Read(file.SafeFileHandle, page, (number - 1L) * PageSize);
        return page;
    }

    List<(DocumentName, byte[])> ReadDocuments(int pageNumber)
    {
        List<(DocumentName, byte[])> documents = [];
        try
        {
            var page = ReadPage(pageNumber);
            var count = page[0] == RowPage ? BinaryPrimitives.ReadUInt16BigEndian(page.AsSpan(3)) : 0;
            for (var i = 0; i < count; i++)
            {
                var start = BinaryPrimitives.ReadUInt16BigEndian(page.AsSpan(HeaderSize + 2 * i));
                if (ReadDocument(ReadRow(page.AsSpan(start))) is { } document)
                    documents.Add(document);
            }
        }
        catch (Exception failure) when (failure is IOException or ArgumentException or IndexOutOfRangeException or OverflowException)
        {
            // The rest of this page is damaged, or the disk cannot read it.
        }
        return documents;
    }

    /// <summary>Before a row stand its length and its id.</summary>
    byte[] ReadRow(ReadOnlySpan<byte> cell)
    {
        var row = new byte[Math.Min(ReadNumber(ref cell), MaxRowSize)];
        ReadNumber(ref cell);
        var wanted = row.Length <= MaxOwnSize ? row.Length : MinOwnSize + (row.Length - MinOwnSize) % OverflowSize;
        var filled = wanted <= MaxOwnSize ? wanted : MinOwnSize;
        cell[..filled].CopyTo(row);
        for (var link = cell[filled..]; filled < row.Length; filled += OverflowSize)
        {
            var page = ReadPage(BinaryPrimitives.ReadInt32BigEndian(link));
            page.AsSpan(LinkSize, Math.Min(OverflowSize, row.Length - filled)).CopyTo(row.AsSpan(filled));
            link = page;
        }
        return row;
    }

    /// <summary>Null for a row of another table. Before the values stand the length of this header and their types.</summary>
    static (DocumentName, byte[])? ReadDocument(byte[] row)
    {
        int start = row[0];
        List<int> lengths = [];
        for (ReadOnlySpan<byte> types = row.AsSpan(1, start - 1); !types.IsEmpty;)
            lengths.Add((int)(ReadNumber(ref types) - 12) / 2);
        if (lengths is not [var kind, var id, var json])
            return null;
        return (new(Encoding.UTF8.GetString(row, start, kind), Encoding.UTF8.GetString(row, start + kind, id)),
            row.AsSpan(start + kind + id, json).ToArray());
    }

    /// <summary>Seven bits in each byte, highest first; the eighth bit says that another byte follows.</summary>
    static long ReadNumber(ref ReadOnlySpan<byte> bytes)
    {
        var number = 0L;
        for (var isLast = false; !isLast; bytes = bytes[1..])
        {
            number = number << 7 | (uint)(bytes[0] & 0x7F);
            isLast = bytes[0] < 0x80;
        }
        return number;
    }

    public void Dispose() => file.Dispose();
}
