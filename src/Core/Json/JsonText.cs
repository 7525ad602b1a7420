using System.Diagnostics;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using Quenvar.Lirra.Utilities;

namespace Quenvar.Json;

/// <summary>Reads and writes all JSON of the system. Safe on every thread.</summary>
public static class JsonText
{
    /// <summary>
    /// Absent and null members keep what the constructor set, nulls are not written,
    /// fixed-point numbers are raw integers, string enumerations their strings.
    /// </summary>
    public static JsonSerializerOptions Options { get; } = new()
    {
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        NumberHandling = JsonNumberHandling.AllowReadingFromString,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver(),
        Converters =
        {
            new FPJsonConverter(), new BoolJsonConverter(), new QVStringEnumConverter(),
            new TextRecordConverter(), new LargeRecordConverter(),
        },
    };

    public static string Write<T>(T value) => JsonSerializer.Serialize(value, Options);
    public static T? Read<T>(string text) => Read<T>(System.Text.Encoding.UTF8.GetBytes(text));
    public static T? Read<T>(ReadOnlySpan<byte> text) => Read(text, typeof(T)) is T value ? value : default;

    public static object? Read(ReadOnlySpan<byte> text, Type type)
    {
        if (Trace is { LevelFilter: >= TraceLevel.Info } trace)
            trace.Trace(TraceLevel.Info, $"Reading {type.Name}, {text.Length} bytes");
        try
        {
            return JsonSerializer.Deserialize(WithoutNulls(text), type, Options);
        }
        catch (JsonException failure)
        {
            Trace?.Trace(TraceLevel.Error, type.Name, failure);
            throw;
        }
    }

    /// <summary>Records what is read; set by the log console of the developer tools.</summary>
    public static JsonTraceWriter? Trace { get; set; }

    /// <summary>Leaves out every member whose value is null, so that reading never overwrites what a constructor set.</summary>
    static ReadOnlySpan<byte> WithoutNulls(ReadOnlySpan<byte> text)
    {
        if (text.IndexOf("null"u8) < 0)
            return text;
        var kept = new System.Buffers.ArrayBufferWriter<byte>(text.Length);
        using var writer = new Utf8JsonWriter(kept, new() { SkipValidation = true, Encoder = Options.Encoder });
        var reader = new Utf8JsonReader(text, new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        while (reader.Read())
        {
            if (reader.TokenType == JsonTokenType.PropertyName)
            {
                var name = reader.GetString()!;
                reader.Read();
                if (reader.TokenType == JsonTokenType.Null)
                    continue;
                writer.WritePropertyName(name);
            }
            Copy(ref reader, writer);
        }
        writer.Flush();
        return kept.WrittenSpan;
    }

    static void Copy(ref Utf8JsonReader reader, Utf8JsonWriter writer)
    {
        switch (reader.TokenType)
        {
            case JsonTokenType.StartObject:
                writer.WriteStartObject();
                break;
            case JsonTokenType.EndObject:
                writer.WriteEndObject();
                break;
            case JsonTokenType.StartArray:
                writer.WriteStartArray();
                break;
            case JsonTokenType.EndArray:
                writer.WriteEndArray();
                break;
            case JsonTokenType.String:
                writer.WriteStringValue(reader.GetString());
                break;
            default:
                writer.WriteRawValue(reader.ValueSpan, skipInputValidation: true);
                break;
        }
    }
}
