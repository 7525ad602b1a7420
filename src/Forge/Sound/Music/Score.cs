using System.Globalization;

namespace Quenvar.Forge;

/// <summary>A word of a melody or pattern with its time, in beats.</summary>
readonly record struct Beat<T>(double Start, double Length, T What)
{
    public double End => Start + Length;
}

/// <summary>A piece written out from beginning to end: its bars, chords and tune.</summary>
sealed class Score
{
    public Score(MusicPiece piece, IReadOnlyDictionary<string, Section> sections)
    {
        Scale = new(LayerFields.NoteNumber(piece.Key), piece.Mode);
        foreach (var line in piece.Form)
        {
            var section = sections[line[..line.IndexOf(':')]];
            var chords = Split(section.Chords, '|');
            Passages.Add(new(Bars, chords.Length, [.. Split(line[(line.IndexOf(':') + 1)..], ' ')]));
            foreach (var (bar, names) in chords.Select((names, bar) => (bar, Split(names, ' '))))
                foreach (var (index, name) in names.Index())
                {
                    var length = (double)piece.Meter / names.Length;
                    Chords.Add(new((Bars + bar + (double)index / names.Length) * piece.Meter, length, Scale.Chord(name)));
                }
            foreach (var (bar, words) in ReadBars(section.Tune, piece.Meter).Index())
                Tune.AddRange(from word in words where word.What != "."
                              select new Beat<int>((Bars + bar) * piece.Meter + word.Start, word.Length, Scale.Note(word.What)));
            Bars += chords.Length;
        }
        Length = Bars * piece.Meter;
        IsLoop = piece.Loop;
    }

    public Scale Scale { get; }
    public int Bars { get; private set; }

    /// <summary>In beats.</summary>
    public double Length { get; }
    public bool IsLoop { get; }
    public List<Passage> Passages { get; } = [];
    public List<Beat<Chord>> Chords { get; } = [];
    public List<Beat<int>> Tune { get; } = [];

    public Beat<Chord> ChordAt(double beat) => Chords.FindLast(chord => chord.Start <= beat + 1e-6);

    /// <summary>The next chord; after the end of a loop the first one.</summary>
    public Beat<Chord> ChordAfter(Beat<Chord> chord) =>
        Chords.IndexOf(chord) + 1 is var next && next < Chords.Count ? Chords[next] : IsLoop ? Chords[0] : chord;

    public int? TuneAt(double beat) =>
        Tune.FindIndex(note => note.Start <= beat + 1e-6 && note.End > beat + 1e-6) is >= 0 and var found ? Tune[found].What : null;

    /// <summary>
    /// Reads "1:1.5 2:.5 3:1 5:1 | 4:4": words with their lengths in beats. A word without a length has that of the word before it.
    /// </summary>
    public static Beat<string>[][] ReadBars(string text, int meter)
    {
        var length = 1.0;
        return [.. Split(text, '|').Select(bar =>
        {
            var start = 0.0;
            var words = Split(bar, ' ').Select(word =>
            {
                var colon = word.IndexOf(':');
                if (colon >= 0)
                    length = double.Parse(word.AsSpan(colon + 1), CultureInfo.InvariantCulture);
                start += length;
                return new Beat<string>(start - length, length, colon >= 0 ? word[..colon] : word);
            }).ToArray();
            return Math.Abs(start - meter) < 1e-6 ? words : throw new FormatException($"The bar \"{bar}\" has {start} beats, not {meter}.");
        })];
    }

    public static string[] Split(string text, char at) =>
        text.Split(at, StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
}

/// <summary>A section in its place, and who plays it.</summary>
sealed record Passage(int FirstBar, int Bars, string[] Players);
