using System.Globalization;

namespace Quenvar.Lirra.Films;

/// <summary>A text of a film and the seconds between which it shows.</summary>
public readonly record struct SubtitleBlock(int SubtitleIndex, string SubTitleText, double TimeStart, double TimeEnd)
{
    /// <summary>
    /// Reads numbered blocks: the number, "00:00:01,5 --> 00:00:04", the lines, an empty line. What cannot be read is
    /// reported and left out.
    /// </summary>
    public static List<SubtitleBlock> ParseBlocks(string textData)
    {
        List<SubtitleBlock> blocks = [];
        List<string> text = [];
        int? index = null;
        (double Start, double End)? time = null;
        var lines = textData.ReplaceLineEndings("\n").Split('\n');
        for (var i = 0; i < lines.Length; i++)
        {
            var line = lines[i];
            if (index == null)
            {
                if (int.TryParse(line, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number))
                    index = number;
                else if (line.Length > 0 || i < lines.Length - 1)
                    EngineLog.Error("Invalid subtitle index format");
                continue;
            }
            if (time == null)
            {
                time = ReadTimes(line);
                continue;
            }
            if (line.Length > 0)
                text.Add(line);
            if (line.Length > 0 && i < lines.Length - 1)
                continue;
            blocks.Add(new(index.Value, string.Join('\n', text), time.Value.Start, time.Value.End));
            index = null;
            time = null;
            text.Clear();
        }
        return blocks;
    }

    static (double, double)? ReadTimes(string line)
    {
        if (line.Replace(',', '.').Split("-->", StringSplitOptions.RemoveEmptyEntries) is not [var from, var to])
            return null;
        if (!TimeSpan.TryParse(from, CultureInfo.InvariantCulture, out var start))
            EngineLog.Error("Invalid subtitle time start format");
        else if (!TimeSpan.TryParse(to, CultureInfo.InvariantCulture, out var end))
            EngineLog.Error("Invalid subtitle time end format");
        else
            return (start.TotalSeconds, end.TotalSeconds);
        return null;
    }

    /// <summary>The text at a moment of the film, from just after a block's start to its very end.</summary>
    public static string TextAt(IReadOnlyList<SubtitleBlock> blocks, double time) =>
        blocks.FirstOrDefault(block => time > block.TimeStart && time <= block.TimeEnd).SubTitleText ?? "";
}
