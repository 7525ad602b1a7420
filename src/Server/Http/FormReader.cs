using System.Text;

namespace Quenvar.Lirra.Server;

/// <summary>Reads the body of a multipart form, as browsers send it with a file.</summary>
static class FormReader
{
    /// <summary>The limit for everything but the file. Reading a text can take its length many times over.</summary>
    const int MaxTextLength = 4096;

    /// <summary>The fields by their names; none if the body is no such form, or too long beside its file.</summary>
    public static Dictionary<string, ReadOnlyMemory<byte>> Read(string contentType, ReadOnlyMemory<byte> body)
    {
        var fields = new Dictionary<string, ReadOnlyMemory<byte>>();
        if (!contentType.StartsWith("multipart/form-data", StringComparison.OrdinalIgnoreCase)
            || FindValue(contentType, "boundary") is not { Length: > 0 } boundary)
            return fields;
        var delimiter = Encoding.ASCII.GetBytes("\r\n--" + boundary);
        // No line end precedes the first delimiter.
        var rest = body[Math.Min(delimiter.Length - 2, body.Length)..];
        for (var textLength = 0; rest.Span.IndexOf(delimiter) is >= 0 and var end; rest = rest[(end + delimiter.Length)..])
        {
            var part = rest[..end];
            var header = part.Span.IndexOf("\r\n\r\n"u8);
            var name = header is >= 0 and <= MaxTextLength ? FindValue(Encoding.UTF8.GetString(part.Span[..header]), "name") : null;
            textLength += name == "file" ? header : part.Length;
            if (textLength > MaxTextLength)
                return [];
            if (name != null)
                fields.TryAdd(name, part[(header + 4)..]);
        }
        return fields;
    }

    /// <summary>The value of <c>; name=value</c> or <c>; name="value"</c>.</summary>
    static string? FindValue(string header, string name)
    {
        var start = header.IndexOf($"; {name}=", StringComparison.OrdinalIgnoreCase);
        return start < 0 ? null : header[(start + name.Length + 3)..].Split(';', '\r')[0].Trim('"');
    }
}
