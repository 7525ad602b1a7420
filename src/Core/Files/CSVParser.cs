using System.Text;

namespace Quenvar.Utilities;

/// <summary>Reads comma-separated lines into records by column name. A field never spans lines.</summary>
public static class CSVParser
{
    /// <summary>
    /// The first line names the columns; every further one that is not empty is a record without its missing last fields.
    /// </summary>
    public static IEnumerable<Dictionary<string, string>> ParseCSV(IEnumerable<string> lines)
    {
        List<string>? columns = null;
        foreach (var line in lines)
        {
            if (columns == null)
            {
                columns = SplitLine(line);
                if (columns.Count != columns.Distinct().Count())
                    throw new FormatException("A column name is repeated: " + line);
            }
            else if (line.Length > 0)
            {
                yield return ParseLine(columns, line);
            }
        }
    }

    public static Dictionary<string, string> ParseLine(IReadOnlyList<string> columns, string line) =>
        columns.Zip(SplitLine(line)).ToDictionary(field => field.First, field => field.Second);

    /// <summary>The fields of a line. Quotes may hold commas, two quotes stand for one, and a comma at the end starts no field.</summary>
    public static List<string> SplitLine(string line)
    {
        List<string> fields = [];
        var field = new StringBuilder();
        var isInQuotes = false;
        var isQuoted = false;
        for (var i = 0; i < line.Length; i++)
        {
            var letter = line[i];
            // Of three quotes at the beginning, the first one opens the field.
            var isOpening = field.Length == 0 && line.AsSpan(i).StartsWith("\"\"\"");
            if (letter == '"' && !isOpening && i + 1 < line.Length && line[i + 1] == '"')
            {
                field.Append(EscapedQuote);
                i++;
            }
            else if (letter == ',' && !isInQuotes)
            {
                EndField();
                continue;
            }
            else
            {
                if (letter == '"')
                {
                    isInQuotes = !isInQuotes;
                    isQuoted = true;
                }
                field.Append(letter);
            }
            if (i == line.Length - 1)
                EndField();
        }
        return fields;

        void EndField()
        {
            var text = field.ToString();
            fields.Add((isQuoted ? RemoveQuote(text) : text).Replace(EscapedQuote, '"'));
            field.Clear();
            isQuoted = false;
        }
    }

    // Holds the place of a doubled quote until the surrounding quotes are gone; not a character of any text.
    const char EscapedQuote = '\uFFFF';

    static string RemoveQuote(string value)
    {
        var trimmed = value.Trim();
        var isSurrounded = trimmed.Length >= 2 && trimmed[0] == '"' && trimmed[^1] == '"';
        return Check.That(isSurrounded, "Removing surronding quote from unquoted string") ? trimmed[1..^1] : value;
    }
}
