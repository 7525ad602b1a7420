using System.Text;

namespace Quenvar.Lirra.Server;

/// <summary>Reads the body of a multipart form, as browsers send it with a file.</summary>
static class FormReader
{
    /// <summary>The fields by their names; none if the body is no such form.</summary>
    public static Dictionary<string, ReadOnlyMemory<byte>> Read(string contentType, ReadOnlyMemory<byte> body)
    {
        var fields = new Dictionary<string, ReadOnlyMemory<byte>>();
        if (!contentType.StartsWith("multipart/form-data", StringComparison.OrdinalIgnoreCase)
            || FindValue(contentType, "boundary") is not { Length: > 0 } boundary)
            return fields;
        var delimiter = Encoding.ASCII.GetBytes("\r\n--" + boundary);
        // No line end precedes the first delimiter.
        var rest = body[Math.Min(delimiter.Length - 2, body.Length)..];
        for (; rest.Span.IndexOf(delimiter) is >= 0 and var end; rest = rest[(end + delimiter.Length)..])
        {
            var part = rest[..end];
            var header = part.Span.IndexOf("\r\n\r\n"u8);
            if (header >= 0 && FindValue(Encoding.UTF8.GetString(part.Span[..header]), "name") is { } name)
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
