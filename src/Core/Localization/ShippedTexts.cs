namespace Quenvar.Localization;

/// <summary>Reads the table of texts: a line for each key, a column for each language.</summary>
public static class ShippedTexts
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
}
