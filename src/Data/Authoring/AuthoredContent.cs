using System.Text.Json;
using System.Text.Json.Nodes;

namespace Quenvar.Lirra.Data.Authoring;

/// <summary>An authored row, with its file and line.</summary>
public sealed record AuthoredRow(string Table, string File, int Line, JsonObject Values)
{
    /// <summary>The row's id: its first member.</summary>
    public string ID => Values.FirstOrDefault().Value?.ToString() ?? "";

    /// <summary>The row of a table that only the server reads.</summary>
    public T Read<T>()
    {
        foreach (var (_, problem) in AuthoredFile.FindUnknown(JsonSerializer.SerializeToUtf8Bytes(Values), typeof(T)))
            EngineLog.Error($"{this}: {problem}");
        return Values.Deserialize<T>(JsonText.Options)!;
    }

    public override string ToString() => $"{File}({Line}): {Table} {ID}";
}

/// <summary>
/// The game data of a content folder: each file of data/ holds some tables, as "table": [rows], and look/arenas.json the arenas.
/// Each data/LANGUAGE/*.json holds the texts of one more language, as "English": "translated".
/// </summary>
public sealed class AuthoredContent
{
    readonly Dictionary<string, List<AuthoredRow>> tables = [];

    public IReadOnlyDictionary<string, List<AuthoredRow>> Tables => tables;

    /// <summary>By language and English text.</summary>
    public Dictionary<string, Dictionary<string, string>> Translations { get; } = [];

    public IReadOnlyList<AuthoredRow> this[string table] => tables.GetValueOrDefault(table) ?? [];

    /// <summary>Reads all files. An exception names the file and line of invalid JSON.</summary>
    public static AuthoredContent Read(string contentFolder)
    {
        var content = new AuthoredContent();
        foreach (var path in Directory.GetFiles(Path.Combine(contentFolder, "data"), "*.json").Order()
            .Append(Path.Combine(contentFolder, "look", "arenas.json")))
            content.ReadFile(path);
        foreach (var language in new DirectoryInfo(Path.Combine(contentFolder, "data")).GetDirectories("??"))
            content.Translations[language.Name] = language.GetFiles("*.json").OrderBy(file => file.Name, StringComparer.Ordinal)
                .SelectMany(file => JsonText.Read<Dictionary<string, string>>(File.ReadAllBytes(file.FullName))!)
                .DistinctBy(text => text.Key).ToDictionary();
        return content;
    }

    void ReadFile(string path)
    {
        var text = File.ReadAllBytes(path);
        var reader = new Utf8JsonReader(text, new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        var file = Path.GetFileName(path);
        var lines = new LineCounter(text);
        try
        {
            reader.Read();
            // A file that holds a list has no tables. Its own reader opens it by name.
            if (reader.TokenType != JsonTokenType.StartObject)
                return;
            while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
            {
                var table = reader.GetString()!;
                reader.Read();
                var rows = tables[table] = [];
                if (reader.TokenType == JsonTokenType.StartObject)
                    rows.Add(new(table, file, lines.At(reader.TokenStartIndex), Row(ref reader)));
                else if (reader.TokenType == JsonTokenType.StartArray)
                    while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
                        rows.Add(new(table, file, lines.At(reader.TokenStartIndex), Row(ref reader)));
            }
        }
        catch (JsonException failure)
        {
            throw new JsonException($"{file}({failure.LineNumber + 1}): {failure.Message}", failure);
        }
    }

    static JsonObject Row(ref Utf8JsonReader reader)
    {
        var value = JsonNode.Parse(ref reader);
        return value as JsonObject ?? new() { ["value"] = value };
    }
}
