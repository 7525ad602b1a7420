using System.Text.Json;
using System.Text.Json.Serialization;

namespace Quenvar.Json;

/// <summary>Marks a record that refers to hundreds of other types.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class LargeRecordAttribute : Attribute;

/// <summary>
/// Reads a large record with options of its own. The serializer needs half a second to prepare its types, and blocks other threads that
/// need a new type with the same options.
/// </summary>
sealed class LargeRecordConverter : JsonConverterFactory
{
    public override bool CanConvert(Type type) => type.IsDefined(typeof(LargeRecordAttribute), inherit: false);

    public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options)
    {
        var own = new JsonSerializerOptions(options);
        own.Converters.Remove(this);
        return (JsonConverter)Activator.CreateInstance(typeof(Converter<>).MakeGenericType(type), own)!;
    }

    sealed class Converter<T>(JsonSerializerOptions own) : JsonConverter<T>
    {
        public override T? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            JsonSerializer.Deserialize<T>(ref reader, own);
        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
            JsonSerializer.Serialize(writer, value, own);
    }
}
