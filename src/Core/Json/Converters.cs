using System.Text.Json;
using System.Text.Json.Serialization;
using Quenvar.Numerics;

namespace Quenvar.Json;

/// <summary>Fixed-point numbers as their raw 64 bits.</summary>
public sealed class FPJsonConverter : JsonConverter<FP>
{
    public override FP Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        reader.TokenType == JsonTokenType.Number && reader.TryGetInt64(out var raw)
            ? FP.FromRaw(raw)
            : throw new JsonException("A fixed-point number must be a whole number");

    public override void Write(Utf8JsonWriter writer, FP value, JsonSerializerOptions options) => writer.WriteNumberValue(value.Raw);
}

/// <summary>Fixed-point numbers as decimal text, for the members that name this converter.</summary>
public sealed class StringFPConverter : JsonConverter<FP>
{
    public override bool HandleNull => true;

    public override FP Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        Check.That(reader.TokenType == JsonTokenType.String,
            $"Invalid type of fixed-point text, expected string, but got: {reader.TokenType}");
        return reader.TokenType switch
        {
            JsonTokenType.String => FP.Parse(reader.GetString()),
            JsonTokenType.Null => FP.Zero,
            _ => throw new JsonException("A decimal text was expected"),
        };
    }

    public override void Write(Utf8JsonWriter writer, FP value, JsonSerializerOptions options) =>
        writer.WriteStringValue(value.ToString("G"));
}

/// <summary>Booleans, which older peers send as 1 or "1".</summary>
public sealed class BoolJsonConverter : JsonConverter<bool>
{
    public override bool HandleNull => true;

    public override bool Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => reader.TokenType switch
    {
        JsonTokenType.True => true,
        JsonTokenType.False or JsonTokenType.Null => false,
        JsonTokenType.String => reader.ValueTextEquals("1"),
        JsonTokenType.Number when reader.TryGetInt64(out var number) => number == 1,
        _ => throw new JsonException("Unsupported Type: " + reader.TokenType),
    };

    public override void Write(Utf8JsonWriter writer, bool value, JsonSerializerOptions options) => writer.WriteBooleanValue(value);
}

/// <summary>String enumerations as their strings; unknown ones are reported and read as none.</summary>
public sealed class QVStringEnumConverter : JsonConverterFactory
{
    public override bool CanConvert(Type type) => typeof(QVStringEnum).IsAssignableFrom(type);

    public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
        (JsonConverter)Activator.CreateInstance(typeof(Converter<>).MakeGenericType(type))!;

    sealed class Converter<T> : JsonConverter<T> where T : QVStringEnum
    {
        public override T? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            (T?)QVStringEnum.FromString(type, reader.GetString());

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => writer.WriteStringValue(value.Value);

        public override T ReadAsPropertyName(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            (T?)QVStringEnum.FromString(type, reader.GetString()) ?? throw new JsonException("Unknown key: " + reader.GetString());

        public override void WriteAsPropertyName(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
            writer.WritePropertyName(value.Value);
    }
}
