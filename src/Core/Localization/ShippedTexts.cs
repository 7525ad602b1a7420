namespace Quenvar.Localization;

/// <summary>Reads the table of texts: a line for each key, a column for each language.</summary>
public static class ShippedTexts
{
    const string keyColumn = "localization_key";

    /// <summary>The file that holds every text of the interface.</summary>
    public static string Table => ContentFiles.ReadText("text/texts.csv");

    /// <summary>The texts of one language by their keys. Line ends are written as "\n".</summary>
    public static IEnumerable<KeyValuePair<string, string>> Of(string languageCode, string lines) =>
        from record in CSVParser.ParseCSV(lines.ReadLines())
        where record.ContainsKey(keyColumn) && record.ContainsKey(languageCode)
        select KeyValuePair.Create(record[keyColumn], record[languageCode]);
}
