namespace Quenvar.Forge;

/// <summary>Converts the degrees of a key and mode to notes, which are numbered by semitones.</summary>
sealed class Scale(int key, string mode)
{
    readonly int[] steps = mode == "major" ? [0, 2, 4, 5, 7, 9, 11] : [0, 2, 3, 5, 7, 8, 10];

    public bool Has(int note) => steps.Contains(Mod12(note - key));

    /// <summary>Reads "b7", "#7," or "1'": a degree, with sharps or flats before it and octaves down or up behind it.</summary>
    public int Note(string text)
    {
        var degree = text.Trim('#', 'b', '\'', ',')[0] - '1';
        var octave = text.Count(letter => letter == '\'') - text.Count(letter => letter == ',');
        var bent = text.Count(letter => letter == '#') - text.Count(letter => letter == 'b');
        return key + steps[degree] + bent + 12 * octave;
    }

    /// <summary>Reads "5", "b6M" or "5s": the triad of the mode on a degree, or the kind that the letter names.</summary>
    public Chord Chord(string text)
    {
        var root = Note(text.TrimEnd('M', 'm', 's', 'd'));
        var degree = text.Trim('#', 'b', 'M', 'm', 's', 'd')[0] - '1';
        return text[^1] switch
        {
            'M' => new(root, 4, 7),
            'm' => new(root, 3, 7),
            's' => new(root, 5, 7),
            'd' => new(root, 3, 6),
            _ => new(root, Mod12(steps[(degree + 2) % 7] - steps[degree]), Mod12(steps[(degree + 4) % 7] - steps[degree])),
        };
    }

    public static int Mod12(int note) => (note % 12 + 12) % 12;
}

/// <summary>Three notes: the lowest, and how far above it the others lie.</summary>
readonly record struct Chord(int Root, int Third, int Fifth)
{
    public int[] Tones => [Root, Root + Third, Root + Fifth];
    public bool Has(int note) => Distances(note).Contains(0);

    /// <summary>The number of its notes that are a semitone away from this one.</summary>
    public int Rubs(int note) => Distances(note).Count(distance => distance is 1 or 11);

    IEnumerable<int> Distances(int note) => Tones.Select(tone => Scale.Mod12(note - tone));

    /// <summary>The note of this name in the octave above another.</summary>
    public static int Fold(int note, int above) => above + Scale.Mod12(note - above);
}
