using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Quenvar.Json;

/// <summary>
/// Reads authored files strictly: every member that its record does not know is logged as an error, once, with its file and line.
/// Safe on every thread.
/// </summary>
public static class AuthoredFile
{
    static readonly ConcurrentDictionary<string, bool> files = [], problems = [];

    /// <summary>The files that have been read, by their paths from the content folder.</summary>
    public static ICollection<string> Files => files.Keys;
    public static ICollection<string> Problems => problems.Keys;

    public static T Read<T>(string path, JsonSerializerOptions? options = null) =>
        Parse<T>(File.ReadAllBytes(path), NameOf(path), options);

    /// <param name="name">The path from the content folder.</param>
    public static T Parse<T>(byte[] text, string name, JsonSerializerOptions? options = null)
    {
        options ??= JsonText.Options;
        try
        {
            Check(text, name, typeof(T), options);
            return JsonSerializer.Deserialize<T>(text, options) ?? throw new JsonException("It is empty.");
        }
        catch (JsonException failure)
        {
            throw new JsonException($"{name}({failure.LineNumber + 1}): {failure.Message}", failure);
        }
    }

    /// <summary>Logs the unknown members of a file that is read in another way.</summary>
    public static void Check(byte[] text, string name, Type type, JsonSerializerOptions options)
    {
        files.TryAdd(name, true);
        foreach (var (line, problem) in FindUnknown(text, type, options))
            if (problems.TryAdd($"{name}({line}): {problem}", true))
                EngineLog.Write(EngineLogType.Error, $"{name}({line}): {problem}", stackTrace: "");
    }

    /// <summary>The findings of a check. An exception is one more, and hides no other check's.</summary>
    public static IReadOnlyList<string> Try(Func<IEnumerable<string>> check)
    {
        var findings = new List<string>();
        try
        {
            foreach (var finding in check())
                findings.Add(finding);
        }
        catch (Exception failure)
        {
            // The outermost exception about a file names it; others may wrap it.
            var cause = failure;
            while (cause is not (JsonException or InvalidDataException) && cause.InnerException is { } inner)
                cause = inner;
            findings.Add(cause is JsonException or InvalidDataException ? cause.Message : $"A check fails with {cause}");
        }
        return findings;
    }

    public static string NameOf(string path) => Path.GetRelativePath(ContentFiles.Folder, path).Replace('\\', '/');

    /// <summary>Describes the members that the records of a type do not know.</summary>
    public static IReadOnlyList<(int Line, string Problem)> FindUnknown(byte[] text, Type type, JsonSerializerOptions? options = null)
    {
        var reader = new Utf8JsonReader(text, new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        var search = new Search(new(text), options ?? JsonText.Options);
        if (reader.Read())
            search.Visit(ref reader, type);
        return search.Problems;
    }

    sealed class Search(LineCounter lines, JsonSerializerOptions options)
    {
        public List<(int, string)> Problems { get; } = [];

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

        /// <summary>The type of a member; null for an unknown one and for a note.</summary>
        Type? FindMember(JsonTypeInfo info, string name, long place)
        {
            var comparison = options.PropertyNameCaseInsensitive ? StringComparison.OrdinalIgnoreCase : StringComparison.Ordinal;
            var known = info.Kind == JsonTypeInfoKind.Dictionary
                ? info.Type.GetCustomAttribute<KeysAttribute>()?.Names.Contains(name) == false ? null : info.ElementType
                : info.Properties.FirstOrDefault(property => property.Name.Equals(name, comparison)
                    && (property.Set != null || property.AssociatedParameter != null))?.PropertyType;
            if (known == null && info.Type.GetCustomAttribute<NotesAttribute>()?.Members.Contains(name) != true)
                Problems.Add((lines.At(place), $"{info.Type.Name} has no member \"{name}\""));
            return known;
        }
    }
}
