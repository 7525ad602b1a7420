using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Quenvar.Lirra.Data.Authoring;

/// <summary>Makes the game-data document and its texts from authored content.</summary>
public sealed partial class GameDataDocument
{
    readonly Dictionary<string, Dictionary<string, string>> translations;
    readonly DateTime firstDay;
    readonly Dictionary<string, string> texts = [];
    readonly Dictionary<string, AuthoredRow[]> rows;

    /// <param name="firstDay">The server's first day: events count from it.</param>
    public GameDataDocument(AuthoredContent content, DateTime firstDay)
    {
        translations = content.Translations;
        this.firstDay = DateTime.SpecifyKind(firstDay.Date, DateTimeKind.Utc);
        rows = RecordForm.Tables.Keys.ToDictionary(table => table, table => content[table].Select(WithKeys).ToArray());
    }

    /// <summary>The English texts by their keys, "table/id/member".</summary>
    public IReadOnlyDictionary<string, string> Texts => texts;

    /// <summary>The keys of the interface's texts that rows name in place of a text.</summary>
    public HashSet<string> InterfaceKeys { get; } = [];

    /// <summary>The texts in a language, in English where it has none.</summary>
    public IReadOnlyDictionary<string, string> TextsIn(string language) => translations.TryGetValue(language, out var translated)
        ? texts.ToDictionary(text => text.Key, text => translated.GetValueOrDefault(text.Value, text.Value))
        : texts;

    /// <summary>Missing and unused translations, and those with other placeholders than the English text.</summary>
    public IEnumerable<string> CheckTranslations()
    {
        var englishTexts = texts.Values.ToHashSet();
        foreach (var (language, translated) in translations)
            foreach (var english in englishTexts.Union(translated.Keys))
                if (!translated.TryGetValue(english, out var text))
                    yield return $"data/{language} lacks \"{english}\"";
                else if (!englishTexts.Contains(english))
                    yield return $"data/{language}: no text says \"{english}\" any more";
                else if (!Placeholders(text).SequenceEqual(Placeholders(english)))
                    yield return $"data/{language}: other placeholders than in \"{english}\"";

        static IEnumerable<string> Placeholders(string text) => Placeholder.Matches(text).Select(match => match.Value).Order();
    }

    [GeneratedRegex(@"\{[^}]*\}|<[^>]*>")] private static partial Regex Placeholder { get; }
    [GeneratedRegex("^[a-z0-9-]+(/[a-z0-9-]+)+$")] private static partial Regex InterfaceKey { get; }

    /// <summary>The document with the events around a moment. Its version is a hash of its contents.</summary>
    public byte[] Build(DateTime now)
    {
        var document = new JsonObject();
        foreach (var (table, (_, isSingle)) in RecordForm.Tables)
        {
            var records = rows[table].SelectMany(row => Rows(row, now)).ToArray<JsonNode?>();
            if (!isSingle)
                document[table] = new JsonArray(records);
            else if (records.Length > 0)
                document[table] = records[0];
        }
        document["version"] = Convert.ToHexStringLower(SHA256.HashData(JsonSerializer.SerializeToUtf8Bytes(document)))[..16];
        return JsonSerializer.SerializeToUtf8Bytes(document, JsonText.Options);
    }

    /// <summary>The rows of a table, with keys where players read texts.</summary>
    public IReadOnlyList<AuthoredRow> this[string table] => rows[table];

    /// <summary>The records that a row stands for: one, or one for each time around a moment.</summary>
    public IEnumerable<JsonNode> Rows(AuthoredRow row, DateTime now)
    {
        var record = RecordForm.Tables[row.Table].Record;
        if (record.IsAssignableTo(typeof(QVStringEnum)))
            return [row.Values["value"]!.DeepClone()];

        var form = RecordForm.Of(record);
        var values = Packed(row, form);
        var times = row.Values["every"]?.ToString() == "month"
            ? Schedule.Months(now)
            : Schedule.Of(row, rows[row.Table], firstDay)?.Around(now);
        if (times != null && record == typeof(GameProduct))
            return [WithPeriods(values, times)];
        return times?.Select(time => At(time.Turn, time.Start, time.End)) ?? [values];

        JsonObject At(int turn, DateTime start, DateTime end)
        {
            var repeated = (JsonObject)values.DeepClone();
            if (turn > 0)
                repeated[row.Values.First().Key] = $"{row.ID}-{turn + 1}";
            foreach (var member in form.Starts)
                repeated[member] = start;
            foreach (var member in form.Ends)
                repeated[member] = end;
            // A list of lists holds one list for each repetition.
            foreach (var (member, value) in row.Values)
                if (value is JsonArray { Count: > 0 } lists && lists.All(item => item is JsonArray))
                    repeated[member] = form.Pack(member, lists[turn % lists.Count]);
            return repeated;
        }
    }

    /// <summary>A repeated product keeps its id; each repetition is one of its periods.</summary>
    static JsonObject WithPeriods(JsonObject product, IEnumerable<(int Turn, DateTime Start, DateTime End)> times)
    {
        product["periods"] = JsonSerializer.SerializeToNode(times.Select(time => Period.Of(time.Start, time.End)), JsonText.Options);
        return product;
    }

    static JsonObject Packed(AuthoredRow row, RecordForm form)
    {
        var values = new JsonObject();
        foreach (var (member, value) in row.Values)
            if (form.Properties.ContainsKey(member) || form.IsOpen)
                values[member] = form.Pack(member, value);

        // A picture without a name gets the name of the row's other picture, or the row's id.
        var picture = form.Pictures.Select(member => values[member]?.ToString())
            .FirstOrDefault(name => !string.IsNullOrEmpty(name)) ?? row.ID;
        foreach (var member in form.Pictures)
            values[member] ??= picture;
        foreach (var member in form.TrueByDefault)
            values[member] ??= true;
        return values;
    }

    /// <summary>The row with keys in the place of the texts that players read.</summary>
    AuthoredRow WithKeys(AuthoredRow row)
    {
        var values = (JsonObject)row.Values.DeepClone();
        MoveTexts(row, values, RecordForm.Of(RecordForm.Tables[row.Table].Record));
        return row with { Values = values };
    }

    void MoveTexts(AuthoredRow row, JsonObject values, params RecordForm[] forms)
    {
        foreach (var (member, value) in values.ToArray())
        {
            if (value is JsonObject payload && forms.Select(form => form.FindPayload(member)).FirstOrDefault() is { } parts)
                MoveTexts(row, payload, parts);
            if (!forms.Any(form => form.Texts.Contains(member)) || value?.GetValueKind() != JsonValueKind.String
                || value.ToString() is not { Length: > 0 } text)
                continue;
            if (InterfaceKey.IsMatch(text))
            {
                InterfaceKeys.Add(text);
                continue;
            }
            var key = $"{row.Table}/{row.ID}/{member}";
            for (var copy = 2; texts.ContainsKey(key); copy++)
                key = $"{row.Table}/{row.ID}-{copy}/{member}";
            texts[key] = text;
            values[member] = key;
        }
    }
}
