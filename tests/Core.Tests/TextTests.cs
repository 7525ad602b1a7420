using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Quenvar.Localization;

namespace Quenvar.Tests;

/// <summary>Compares the shipped texts with each other and with the keys in the code.</summary>
public partial class TextTests
{
    static readonly List<Dictionary<string, string>> texts = [.. CSVParser.ParseCSV(ShippedTexts.Table.ReadLines())];

    [Fact]
    public void Every_text_stands_in_every_language_with_the_same_places_to_fill()
    {
        List<string> faults = [.. texts.GroupBy(text => text["localization_key"]).Where(rows => rows.Count() > 1)
            .Select(rows => rows.Key + " stands twice")];
        foreach (var text in texts)
        {
            var key = text["localization_key"];
            foreach (var language in new[] { "en", "de" })
                if (!text.TryGetValue(language, out var words) || string.IsNullOrWhiteSpace(words) || !CanBeFilled(words))
                    faults.Add($"{key} is empty or has a stray brace in {language}");
                else if (!Places(words).SetEquals(Places(text["en"])))
                    faults.Add($"{key} has other places to fill in {language}");
        }
        Assert.Empty(faults);
    }

    [Fact]
    public void Every_key_that_the_code_names_has_a_text()
    {
        var keys = texts.Select(text => text["localization_key"]).ToHashSet();
        var areas = keys.Select(key => key.Split('/')[0]).ToHashSet();
        var unknown =
            from file in Directory.EnumerateFiles(SourceFolder(), "*.cs", SearchOption.AllDirectories)
            where !file.Contains("/obj/")
            from Match match in KeyLike().Matches(File.ReadAllText(file))
            let key = match.Groups[1].Value
            where areas.Contains(key.Split('/')[0]) && !keys.Contains(key)
            // Code may name the common stem of a title and its message.
            where !keys.Any(known => Regex.IsMatch(known, $"^{key.TrimEnd('-')}[/-]"))
            select $"{Path.GetFileName(file)}: {key}";
        Assert.Empty(unknown);
    }

    static bool CanBeFilled(string text)
    {
        try
        {
            return string.Format(text, new object[10]).Length > 0 || Places(text).Count > 0;
        }
        catch (FormatException)
        {
            return false;
        }
    }

    static HashSet<string> Places(string text) => [.. Place().Matches(text).Select(place => place.Value)];
    static string SourceFolder([CallerFilePath] string file = "") =>
        Path.GetFullPath(Path.Combine(Path.GetDirectoryName(file)!, "../../src"));

    [GeneratedRegex(@"\{\d+")]
    private static partial Regex Place();

    [GeneratedRegex("\"([a-z0-9-]+(?:/[a-z0-9-]+)+)\"")]
    private static partial Regex KeyLike();
}
