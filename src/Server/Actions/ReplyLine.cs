/*
 * Turns results, errors and events into the bytes sent to the client, one JSON object to a line. A
 * result is first made into RawJson, and Success later puts that finished text into its envelope,
 * so the two steps can run at different times.
 */
using System.Text.Json;

namespace Quenvar.Lirra.Server;

/// <summary>A part of a reply that is JSON already.</summary>
sealed record RawJson(byte[] Text)
{
    /// <summary>
    /// A RawJson passes through as it is; otherwise it would be serialised again, as an object with
    /// a Text member.
    /// </summary>
    public static RawJson From(object value) =>
        value as RawJson ?? new(JsonSerializer.SerializeToUtf8Bytes(value, value.GetType(), JsonText.Options));
}

/// <summary>Formats the server's messages. Each is one line of JSON with its line end.</summary>
static class ReplyLine
{
    /// <summary>Tells the client that the server ends the connection.</summary>
    public static byte[] Disconnect { get; } = Line(new { status = new { action = "disconnect" } });

    public static byte[] Line(object message) =>
        [.. JsonSerializer.SerializeToUtf8Bytes(message, message.GetType(), JsonText.Options), .. "\r\n"u8];

    public static byte[] Event(string name, object payload) => Line(new { @event = name, payload });

    public static byte[] Error(string action, ErrorCode code, string message, long time) =>
        Line(new { action, error = new { error_code = (int)code, message }, server_time = time });

    public static byte[] Success(string action, RawJson result, bool isCompressed, long time)
    {
        // The 100 bytes are room for the envelope. The stream grows when they do not suffice.
        var line = new MemoryStream(result.Text.Length + 100);
        using (var writer = new Utf8JsonWriter(line, new() { Encoder = JsonText.Options.Encoder }))
        {
            writer.WriteStartObject();
            writer.WriteString("action", action);
            writer.WritePropertyName("result");
            // Compressed, the result is a Base64 string; otherwise it is a nested JSON value. The
            // raw text is not validated, so a line break in it would split the message.
            if (isCompressed)
                writer.WriteStringValue(CompressionUtils.GZipCompressAsBase64(result.Text));
            else
                writer.WriteRawValue(result.Text, skipInputValidation: true);
            writer.WriteNumber("server_time", time);
            writer.WriteEndObject();
        }
        // Disposing the writer has flushed its buffer, so the line end lands behind the closing
        // brace.
        line.Write("\r\n"u8);
        return line.ToArray();
    }
}
