/*
 * Gathers the problems of a content folder as lines of text, in two stages. The first looks at the
 * authored rows, which still know their file and line: unknown tables, unknown members, refused
 * values, broken references and translations. The second builds the document, reads it back as
 * GameData and runs checks that need finished data, such as GameRules and those that callers add.
 * Run drives both stages, and the other methods are single checks that return their findings.
 */
using System.Globalization;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quenvar.Localization;

namespace Quenvar.Lirra.Data.Authoring;

/// <summary>Checks the game data of a content folder for unknown members, invalid values and broken references.</summary>
public static class ContentCheck
{
    /// <summary>Tables of the same files that only the server reads.</summary>
    static readonly string[] serverTables = ["players", "clans", "rating_change"];

    /// <summary>All problems, each with its file and line. Other projects add their own checks of the finished data.</summary>
    public static IReadOnlyList<string> Run(string contentFolder, params IEnumerable<Func<GameData, IEnumerable<string>>> more)
    {
        List<string> problems = [];
        problems.AddRange(AuthoredFile.Try(() =>
        {
            var content = AuthoredContent.Read(contentFolder);
            var document = new GameDataDocument(content, DateTime.UtcNow);
            // These findings go into the list at once instead of being returned, so they are
            // already there if building or reading the document below throws.
            problems.AddRange([.. Tables(content), .. Rows(document), .. References.Check(document), .. document.CheckTranslations()]);
            var gameData = JsonText.Read<GameData>(document.Build(DateTime.UtcNow))!;
            IEnumerable<Func<GameData, IEnumerable<string>>> checks =
            [
                data => GameRules.Check(data, Move.ReadAll(contentFolder)), _ => InterfaceTexts(document, contentFolder),
                data => Upgrades(data, document.TextsIn(GameData.DefaultLanguageCode)), _ => ShippedTexts.Findings(contentFolder), .. more,
            ];
            // Each check gets a Try of its own, apart from the one around the whole run, so that
            // checks are guarded one by one.
            return checks.SelectMany(check => AuthoredFile.Try(() => check(gameData)));
        }));
        return problems;
    }

    /// <summary>
    /// The document takes up just the tables that RecordForm knows, so without this check a
    /// misspelt table name would drop its rows without a word.
    /// </summary>
    static IEnumerable<string> Tables(AuthoredContent content) =>
        from table in content.Tables
        where !RecordForm.Tables.ContainsKey(table.Key) && !serverTables.Contains(table.Key)
        select $"{table.Value.FirstOrDefault()}: there is no table \"{table.Key}\"";

    /// <summary>Members that the records don't know, and values that they refuse or complain about.</summary>
    static IEnumerable<string> Rows(GameDataDocument document) =>
        from table in RecordForm.Tables
        let record = table.Value.Record
        from row in document[table.Key]
        from problem in RecordForm.Of(record).FindUnknown(row.Values)
            .Concat(document.Rows(row, DateTime.UtcNow).Take(1).SelectMany(values => Complaints(values, record)))
        select $"{row}: {problem}";

    /// <summary>Text keys of game data and vocabularies that are missing.</summary>
    static IEnumerable<string> InterfaceTexts(GameDataDocument document, string contentFolder)
    {
        // A key is what stands before a line's first comma: "a/b,Hello" gives "a/b".
        var keys = ShippedTexts.Read(contentFolder).ReadLines().Select(line => line.Split(',')[0]).ToHashSet();
        // The words of a vocabulary are its public static fields of its own type. Fields of other
        // types are skipped, and so are text properties that are null or empty.
        var ofWords = from vocabulary in typeof(GameData).Assembly.GetTypes()
                      where vocabulary.IsAssignableTo(typeof(QVStringEnum))
                      from word in vocabulary.GetFields(BindingFlags.Public | BindingFlags.Static)
                      where word.FieldType == vocabulary
                      from property in vocabulary.GetProperties()
                      where property.IsDefined(typeof(TextAttribute))
                          && property.GetValue(word.GetValue(null)) is string { Length: > 0 } key && !keys.Contains(key)
                      select $"text/*.csv lack {property.GetValue(word.GetValue(null))}, "
                          + $"the {property.Name} of {vocabulary.Name}.{word.Name}";
        // InterfaceKeys is complete by now, because the document's constructor fills it while it
        // replaces texts with keys.
        return document.InterfaceKeys.Except(keys).Select(key => $"text/*.csv lack {key}").Concat(ofWords);
    }

    /// <summary>Cards whose text has the same numbers at every level, so that an upgrade promises nothing.</summary>
    static IEnumerable<string> Upgrades(GameData data, IReadOnlyDictionary<string, string> texts)
    {
        string Describe(GameDataCard card, int level) => DescriptionProcessor.GetCardDescriptionAtLevel(
            card, level, texts.GetValueOrDefault(card.LocalizationDesc, ""), CultureInfo.InvariantCulture);
        // The number of rows serves as the highest level, which holds as long as levels count from
        // 1 without gaps, a rule that GameRules checks. With a single row, level 1 would be
        // compared with itself.
        return from card in data.Cards
               let last = data.CardsLevels.Length
               where Describe(card, 1) == Describe(card, last)
               select $"Card {card.ID}: its text says the same at level {last} as at level 1";
    }

    /// <summary>
    /// Deserializes only for the side effects: the record itself is dropped, and what counts are
    /// the reports made meanwhile and the exception.
    /// </summary>
    static List<string> Complaints(JsonNode values, Type record)
    {
        using var reports = new ThreadReports();
        try
        {
            values.Deserialize(record, JsonText.Options);
            // The reports are copied into a new list before the using statement disposes of their
            // collector.
            return [.. reports];
        }
        catch (JsonException failure)
        {
            // Reports made before the failure are kept, and the message of the exception comes
            // last.
            return [.. reports, failure.Message];
        }
    }
}
