using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Quenvar.Json;

/// <summary>
/// Reads authored files strictly: every member that its record does not know is logged as an error with its file and line.
/// Safe on every thread.
/// </summary>
public static class AuthoredFile
{
    public static T Read<T>(string path, JsonSerializerOptions? options = null) => Parse<T>(File.ReadAllBytes(path), NameOf(path), options);

    /// <param name="name">Stands for the file in errors.</param>
    public static T Parse<T>(byte[] text, string name, JsonSerializerOptions? options = null)
    {
        options ??= JsonText.Options;
        try
        {
            foreach (var problem in FindUnknown(text, name, typeof(T), options))
                EngineLog.Error(problem);
            return JsonSerializer.Deserialize<T>(text, options) ?? throw new JsonException("The file is empty.");
        }
        catch (JsonException failure)
        {
            throw new JsonException($"{name}({failure.LineNumber + 1}): {failure.Message}", failure);
        }
    }

    /// <summary>The path from the content folder.</summary>
    public static string NameOf(string path) => Path.GetRelativePath(ContentFiles.Folder, path) is var inside && inside.StartsWith("..")
        ? path : inside.Replace('\\', '/');

    /// <summary>Describes the members that the records of a type do not know.</summary>
    public static List<string> FindUnknown(byte[] text, string name, Type type, JsonSerializerOptions options)
    {
        var reader = new Utf8JsonReader(text, new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        var search = new Search(name, new(text), options);
        if (reader.Read())
            search.Visit(ref reader, type);
        return search.Problems;
    }

    sealed class Search(string file, LineCounter lines, JsonSerializerOptions options)
    {
        public List<string> Problems { get; } = [];

        /// <summary>Reads one value, up to its last token.</summary>
        public void Visit(ref Utf8JsonReader reader, Type type)
        {
            var info = options.GetTypeInfo(Nullable.GetUnderlyingType(type) ?? type);
            if (reader.TokenType == JsonTokenType.StartArray && info.Kind == JsonTypeInfoKind.Enumerable)
                while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
                    Visit(ref reader, info.ElementType!);
            else if (reader.TokenType == JsonTokenType.StartObject && info.Kind is JsonTypeInfoKind.Object or JsonTypeInfoKind.Dictionary)
                while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
                {
                    var member = FindMember(info, reader.GetString()!, reader.TokenStartIndex);
                    reader.Read();
                    if (member != null)
                        Visit(ref reader, member);
                    else
                        reader.Skip();
                }
            else
                reader.Skip();
        }

        Type? FindMember(JsonTypeInfo info, string name, long place)
        {
            if (info.Kind == JsonTypeInfoKind.Dictionary)
                return info.ElementType;
            var comparison = options.PropertyNameCaseInsensitive ? StringComparison.OrdinalIgnoreCase : StringComparison.Ordinal;
            var known = info.Properties.FirstOrDefault(property => property.Name.Equals(name, comparison)
                && (property.Set != null || property.AssociatedParameter != null));
            if (known == null && info.Type.GetCustomAttribute<NotesAttribute>()?.Members.Contains(name) != true)
                Problems.Add($"{file}({lines.At(place)}): {info.Type.Name} has no member \"{name}\"");
            return known?.PropertyType;
        }
    }
}
