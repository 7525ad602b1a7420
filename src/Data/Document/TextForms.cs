using System.Globalization;
using System.Text.Json;

namespace Quenvar.Lirra.Data;

/// <summary>A fixed-point number that travels as decimal text.</summary>
[AttributeUsage(AttributeTargets.Property)]
sealed class DecimalTextAttribute : JsonConverterAttribute
{
    public override JsonConverter CreateConverter(Type type) => new StringFPConverter();
}

/// <summary>A list that travels as one text, with commas between its pieces; pieces that name nothing are left out.</summary>
[AttributeUsage(AttributeTargets.Property)]
sealed class CommaTextAttribute : JsonConverterAttribute
{
    /// <summary>An empty piece counts as 0 or "" and keeps its place.</summary>
    public bool KeepEmpty { get; set; }

    public override JsonConverter CreateConverter(Type type) =>
        (JsonConverter)Activator.CreateInstance(typeof(Converter<>).MakeGenericType(type.GetElementType()!), args: [KeepEmpty])!;

    sealed class Converter<T>(bool keepEmpty) : JsonConverter<T[]>
    {
        readonly StringSplitOptions split =
            keepEmpty ? StringSplitOptions.TrimEntries : StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries;

        public override T[] Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.GetString() is { Length: > 0 } text ? [.. text.Split(',', split).Select(TextForms.Parse<T>).OfType<T>()] : [];

        public override void Write(Utf8JsonWriter writer, T[] value, JsonSerializerOptions options) =>
            writer.WriteStringValue(string.Join(',', value.Select(TextForms.Write)));
    }
}

/// <summary>A table that travels as one text, "key:number,key:number"; its order stays.</summary>
[AttributeUsage(AttributeTargets.Property)]
sealed class PairTextAttribute : JsonConverterAttribute
{
    /// <summary>The value of a key that stands alone; without a default, such a key is reported.</summary>
    public string? DefaultValue { get; set; }

    public override JsonConverter CreateConverter(Type type) =>
        (JsonConverter)Activator.CreateInstance(typeof(Converter<,>).MakeGenericType(type.GetGenericArguments()), args: [DefaultValue])!;

    sealed class Converter<TKey, TValue>(string? defaultValue) : JsonConverter<IReadOnlyDictionary<TKey, TValue>> where TKey : notnull
    {
        public override IReadOnlyDictionary<TKey, TValue> Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            var table = new OrderedDictionary<TKey, TValue>();
            foreach (var piece in (reader.GetString() ?? "")
                .Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
            {
                var pair = defaultValue == null || piece.Contains(':') ? piece : $"{piece}:{defaultValue}";
                var colon = pair.IndexOf(':');
                if (colon > 0 && TextForms.Parse<TKey>(pair[..colon]) is TKey key
                    && TextForms.Parse<TValue>(pair[(colon + 1)..]) is TValue value)
                    table[key] = value;
                else
                    Check.That(false, $"Not a pair of key and value: {pair}");
            }
            return table;
        }

        public override void Write(Utf8JsonWriter writer, IReadOnlyDictionary<TKey, TValue> value, JsonSerializerOptions options) =>
            writer.WriteStringValue(string.Join(',', value.Select(pair => $"{TextForms.Write(pair.Key)}:{TextForms.Write(pair.Value)}")));
    }
}

/// <summary>
/// JSON inside a text; plain JSON is accepted too. Invalid JSON is reported and read as empty, so that one mistake does not invalidate the
/// whole document.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
sealed class PackedJsonAttribute : JsonConverterAttribute
{
    public override JsonConverter CreateConverter(Type type) =>
        (JsonConverter)Activator.CreateInstance(typeof(Converter<>).MakeGenericType(type))!;

    sealed class Converter<T> : JsonConverter<T>
    {
        static readonly string empty = typeof(T).IsArray ? "[]" : "{}";

        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            var text = reader.TokenType == JsonTokenType.String ? reader.GetString()! : JsonElement.ParseValue(ref reader).GetRawText();
            try
            {
                return JsonText.Read<T>(text == "" ? empty : text)!;
            }
            catch (JsonException failure)
            {
                Check.That(false, $"Damaged text in game data: {text} ({failure.Message})");
                return JsonText.Read<T>(empty)!;
            }
        }

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
            writer.WriteStringValue(JsonText.Write(value));
    }
}

/// <summary>Reads and writes the single values of packed texts.</summary>
static class TextForms
{
    /// <summary>The value of a piece of text, or none when it has none.</summary>
    public static object? Parse<T>(string text) =>
        typeof(T) == typeof(string) ? text
        : typeof(T) == typeof(FP) ? FP.Parse(text)
        : typeof(T) == typeof(int) ? int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null
        : typeof(T) == typeof(float) ? float.TryParse(text, CultureInfo.InvariantCulture, out var real) ? real : null
        : typeof(T) == typeof(ExtraCard) ? ExtraCard.Parse(text)
        : QVStringEnum.FromString(typeof(T), text);

    public static string Write<T>(T value) =>
        value is QVStringEnum member ? member.Value : string.Create(CultureInfo.InvariantCulture, $"{value}");
}
