/*
 * Compares the shipped translations with each other, and the text keys in the source code with the
 * English table. The second test reads the C# files under src as plain text, so it needs the
 * source tree where it was compiled.
 */
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Quenvar.Localization;

namespace Quenvar.Tests;

/// <summary>Checks the shipped texts, and the keys in the code.</summary>
public partial class TextTests
{
    [Fact]
    public void Every_text_stands_in_every_language_with_the_same_places_to_fill() =>
        Assert.Empty(ShippedTexts.Findings(ContentFiles.Folder));

    [Fact]
    public void Every_key_that_the_code_names_has_a_text()
    {
        var keys = ShippedTexts.Of("en", ShippedTexts.Table).Select(text => text.Key).ToHashSet();
        // A quoted string is suspected only if its first part, such as "common", begins a known
        // key. Other strings with slashes pass.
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

    /// <summary>
    /// The compiler fills in the path of the calling file, so the search doesn't depend on the
    /// working directory.
    /// </summary>
    static string SourceFolder([CallerFilePath] string file = "") =>
        Path.GetFullPath(Path.Combine(Path.GetDirectoryName(file)!, "../../src"));

    [GeneratedRegex("\"([a-z0-9-]+(?:/[a-z0-9-]+)+)\"")]
    private static partial Regex KeyLike();
}
