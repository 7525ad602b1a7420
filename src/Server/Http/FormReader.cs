using System.Text;

namespace Quenvar.Lirra.Server;

/// <summary>Reads what a browser sends with a form that has a file in it.</summary>
static class FormReader
{
    /// <summary>The fields by their names; what is no form has none.</summary>
    public static Dictionary<string, ReadOnlyMemory<byte>> Read(string contentType, ReadOnlyMemory<byte> body)
    {
        var fields = new Dictionary<string, ReadOnlyMemory<byte>>();
        if (!contentType.StartsWith("multipart/form-data", StringComparison.OrdinalIgnoreCase) || FindValue(contentType, "boundary") is not { Length: > 0 } boundary)
            return fields;
        var border = Encoding.ASCII.GetBytes("\r\n--" + boundary);
        // The first border has no line before it.
        for (var rest = body[Math.Min(border.Length - 2, body.Length)..]; rest.Span.IndexOf(border) is >= 0 and var end; rest = rest[(end + border.Length)..])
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
