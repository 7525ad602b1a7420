using System.Text;
using System.Text.RegularExpressions;
using Quenvar.Json;

namespace Quenvar.Localization;

/// <summary>Reads the table of texts: a line for each key, a column for each language.</summary>
public static partial class ShippedTexts
{
    const string KeyColumn = "localization_key";

    /// <summary>Every text of the interface that ships with the program.</summary>
    public static string Table => Read(ContentFiles.Folder);

    /// <summary>Joins the files "text/FEATURE.csv" of a content folder into one table. All of them have the same heading.</summary>
    public static string Read(string contentFolder)
    {
        var files = Directory.GetFiles(Path.Combine(contentFolder, "text"), "*.csv").Order(StringComparer.Ordinal);
        return string.Join('\n', files.SelectMany((file, index) => File.ReadLines(file).Skip(index == 0 ? 0 : 1)));
    }

    /// <summary>The texts of one language by their keys. Line ends are written as "\n".</summary>
    public static IEnumerable<KeyValuePair<string, string>> Of(string languageCode, string lines) =>
        from record in CSVParser.ParseCSV(lines.ReadLines())
        where record.ContainsKey(KeyColumn) && record.ContainsKey(languageCode)
        select KeyValuePair.Create(record[KeyColumn], record[languageCode]);

    /// <summary>Every text stands once, and in every language with the same places to fill.</summary>
    public static IEnumerable<string> Findings(string contentFolder)
    {
        var config = AuthoredFile.Read<LocalizationConfig>(Path.Combine(contentFolder, "text", "localization.json"));
        var texts = CSVParser.ParseCSV(Read(contentFolder).ReadLines()).ToArray();
        foreach (var (key, count) in texts.CountBy(text => text[KeyColumn]).Where(key => key.Value > 1))
            yield return $"text/*.csv: {key} stands {count} times";
        foreach (var text in texts)
            foreach (var language in config.SupportedLanguages.Select(language => language.LanguageCode))
                if (string.IsNullOrWhiteSpace(text.GetValueOrDefault(language)))
                    yield return $"text/*.csv: {text[KeyColumn]} has no text in {language}";
                else if (!CanBeFilled(text[language]))
                    yield return $"text/*.csv: {text[KeyColumn]} has a stray brace in {language}";
                else if (!Places(text[language]).SetEquals(Places(text.GetValueOrDefault(config.DefaultLanguageCode, ""))))
                    yield return $"text/*.csv: {text[KeyColumn]} has other places to fill in {language}";
    }

    static bool CanBeFilled(string text)
    {
        try
        {
            _ = CompositeFormat.Parse(text);
            return true;
        }
        catch (FormatException)
        {
            return false;
        }
    }

    static HashSet<string> Places(string text) => [.. Place.Matches(text).Select(place => place.Value)];

    [GeneratedRegex(@"\{\d+")] private static partial Regex Place { get; }
}
