using System.Text.Json;
using System.Text.Json.Serialization;

namespace Quenvar.Json;

/// <summary>A flat record that keeps each of its members as text too, also those that have no property.</summary>
public abstract record TextRecord
{
    [JsonIgnore] public IReadOnlyDictionary<string, string> RawDataDict { get; internal set; } = new Dictionary<string, string>();
}

/// <summary>Reads a record's members as text first and then each property from its text; writes the texts.</summary>
sealed class TextRecordConverter : JsonConverterFactory
{
    static readonly Lazy<JsonSerializerOptions> plain = new(() =>
    {
        var options = new JsonSerializerOptions(JsonText.Options);
        options.Converters.Remove(options.Converters.First(converter => converter is TextRecordConverter));
        return options;
    });

    public override bool CanConvert(Type type) => type.IsAssignableTo(typeof(TextRecord));

    public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
        (JsonConverter)Activator.CreateInstance(typeof(Converter<>).MakeGenericType(type))!;

    sealed class Converter<T> : JsonConverter<T> where T : TextRecord
    {
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            var texts = new Dictionary<string, string>();
            while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
            {
                var name = reader.GetString()!;
                reader.Read();
                if (reader.TokenType is JsonTokenType.StartObject or JsonTokenType.StartArray)
                    throw new JsonException($"\"{name}\" must be a plain value");
                if (reader.TokenType != JsonTokenType.Null)
                    texts[name] = reader.TokenType == JsonTokenType.String
                        ? reader.GetString()!
                        : System.Text.Encoding.UTF8.GetString(reader.ValueSpan);
            }
            var record = JsonSerializer.Deserialize<T>(JsonSerializer.SerializeToUtf8Bytes(texts), plain.Value)!;
            record.RawDataDict = texts;
            return record;
        }

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
            JsonSerializer.Serialize(writer, value.RawDataDict, options);
    }
}
