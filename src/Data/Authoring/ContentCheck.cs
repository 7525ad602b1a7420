using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quenvar.Localization;

namespace Quenvar.Lirra.Data.Authoring;

/// <summary>Checks the game data of a content folder for unknown members, invalid values and broken references.</summary>
public static class ContentCheck
{
    /// <summary>All problems, each with its file and line. Other projects add their own checks of the finished data.</summary>
    public static IReadOnlyList<string> Run(string contentFolder, params IEnumerable<Func<GameData, IEnumerable<string>>> more)
    {
        try
        {
            var document = new GameDataDocument(AuthoredContent.Read(contentFolder), DateTime.UtcNow);
            string[] problems = [.. Rows(document), .. References.Check(document), .. document.CheckTranslations()];
            if (problems.Length > 0)
                return problems;
            var gameData = JsonText.Read<GameData>(document.Build(DateTime.UtcNow))!;
            var moves = Move.ReadAll(contentFolder);
            return [.. GameRules.Check(gameData, moves), .. InterfaceTexts(document, contentFolder), .. more.SelectMany(check => check(gameData))];
        }
        catch (JsonException failure)
        {
            return [failure.Message];
        }
    }

    /// <summary>Members that the records don't know, and values that they refuse or complain about.</summary>
    static IEnumerable<string> Rows(GameDataDocument document)
    {
        foreach (var (table, (record, _)) in RecordForm.Tables)
        {
            var form = RecordForm.Of(record);
            foreach (var row in document[table])
            {
                foreach (var member in row.Values.Select(member => member.Key))
                    if (!form.IsKnown(member))
                        yield return $"{row}: unknown member \"{member}\"";
                foreach (var complaint in document.Rows(row, DateTime.UtcNow).Take(1).SelectMany(values => Complaints(values, record)))
                    yield return $"{row}: {complaint}";
            }
        }
    }

    /// <summary>Text keys of game data and vocabularies that are missing.</summary>
    static IEnumerable<string> InterfaceTexts(GameDataDocument document, string contentFolder)
    {
        var keys = ShippedTexts.Read(contentFolder).ReadLines().Select(line => line.Split(',')[0]).ToHashSet();
        var ofWords = from vocabulary in typeof(GameData).Assembly.GetTypes()
                      where vocabulary.IsAssignableTo(typeof(QVStringEnum))
                      from word in vocabulary.GetFields(BindingFlags.Public | BindingFlags.Static)
                      where word.FieldType == vocabulary
                      from property in vocabulary.GetProperties()
                      where property.Name.Contains("Localization")
                          && property.GetValue(word.GetValue(null)) is string { Length: > 0 } key && !keys.Contains(key)
                      select $"text/*.csv lack {property.GetValue(word.GetValue(null))}, the {property.Name} of {vocabulary.Name}.{word.Name}";
        return document.InterfaceKeys.Except(keys).Select(key => $"text/*.csv lack {key}").Concat(ofWords);
    }

    static List<string> Complaints(JsonNode values, Type record)
    {
        using var reports = new ThreadReports();
        try
        {
            values.Deserialize(record, JsonText.Options);
            return [.. reports];
        }
        catch (JsonException failure)
        {
            return [.. reports, failure.Message];
        }
    }
}
