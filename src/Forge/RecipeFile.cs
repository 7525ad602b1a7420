/*
 * Loads a JSON file from a folder into a record of the requested type. Read passes the path to
 * AuthoredFile with options that add enums written by name and compact vectors to the shared JSON
 * settings. The two converters handle the vectors by way of plain float lists.
 */
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;
using Quenvar.Json;

namespace Quenvar.Forge;

/// <summary>Reads authored records, whose member names are in lower camel case.</summary>
public static class RecipeFile
{
    /// <summary>
    /// A copy, so that the added converters do not reach other users of the shared options.
    /// </summary>
    static readonly JsonSerializerOptions options = new(JsonText.Options)
    {
        PropertyNameCaseInsensitive = true, Converters = { new JsonStringEnumConverter(), new Vector2Converter(), new Vector3Converter() },
    };

    public static T Read<T>(string folder, string file) => AuthoredFile.Read<T>(Path.Combine(folder, file), options);

    /// <summary>Vectors are written as lists of numbers; a single number sets all components.</summary>
    sealed class Vector3Converter : JsonConverter<Vector3>
    {
        /// <summary>
        /// The number 2 becomes (2, 2, 2). A list must have exactly three entries, or the pattern
        /// fails and the exception follows.
        /// </summary>
        public override Vector3 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.TokenType == JsonTokenType.Number ? new(reader.GetSingle())
            : JsonSerializer.Deserialize<float[]>(ref reader, options) is [var x, var y, var z] ? new(x, y, z)
            : throw new JsonException("Three numbers belong here.");

        /// <summary>
        /// The short form is not restored: a vector read from 2 is written as [2,2,2].
        /// </summary>
        public override void Write(Utf8JsonWriter writer, Vector3 value, JsonSerializerOptions options) =>
            JsonSerializer.Serialize(writer, (float[])[value.X, value.Y, value.Z], options);
    }

    sealed class Vector2Converter : JsonConverter<Vector2>
    {
        public override Vector2 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.TokenType == JsonTokenType.Number ? new(reader.GetSingle())
            : JsonSerializer.Deserialize<float[]>(ref reader, options) is [var x, var y] ? new(x, y)
            : throw new JsonException("Two numbers belong here.");

        public override void Write(Utf8JsonWriter writer, Vector2 value, JsonSerializerOptions options) =>
            JsonSerializer.Serialize(writer, (float[])[value.X, value.Y], options);
    }
}
