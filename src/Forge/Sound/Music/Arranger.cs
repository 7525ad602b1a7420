/*
 * Turns a score into timed notes, one part at a time. Write takes the first word of a part's
 * instruction, picks the passages in which the part plays, and hands them to the method for that
 * word. Starts count in beats from the beginning of the piece. The sequences are lazy, so the
 * score is read, and bad pattern letters throw, only while the caller enumerates them.
 */
namespace Quenvar.Forge;

/// <summary>One note of one player; drums have no pitch. Start and length are in beats, the accent in dB.</summary>
readonly record struct PlayedNote(double Start, double Length, int? Pitch, float Accent);

/// <summary>Writes the notes of each part of a piece.</summary>
sealed class Arranger(Score score, int meter)
{
    /// <summary>
    /// MusicMaker picks the dice of a note by its index in this sequence, so inserting or
    /// reordering notes changes the random variation of others. An unknown first word throws at
    /// once.
    /// </summary>
    public IEnumerable<PlayedNote> Write(string name, Part part)
    {
        var (does, how) = part.Does.IndexOf(' ') is > 0 and var space ? (part.Does[..space], part.Does[space..]) : (part.Does, "");
        var passages = score.Passages.Where(passage => passage.Players.Contains(name)).ToArray();
        var from = LayerFields.NoteNumber(part.From);
        return does switch
        {
            "tune" => passages.SelectMany(TuneOf).Select(note => Sing(note, note.What + 12 * part.Octave)),
            "under" => passages.SelectMany(TuneOf).Select(note => Sing(note, Under(note) + 12 * part.Octave)),
            "chord" => passages.SelectMany(passage => Pattern(passage, Score.ReadBars(how, meter), from)),
            "pad" => Pad(passages, from),
            "hits" => passages.SelectMany(passage => Hits(passage, Score.Split(how, '|'), part.Fill)),
            _ => throw new FormatException($"Nobody can play \"{does}\"."),
        };
    }

    IEnumerable<Beat<int>> TuneOf(Passage passage) => score.Tune.Where(note => IsIn(passage, note.Start));

    /// <summary>
    /// The end is exclusive, so a note on the border of two passages belongs to the later one and
    /// is not played twice.
    /// </summary>
    bool IsIn(Passage passage, double beat) => beat >= passage.FirstBar * meter && beat < (passage.FirstBar + passage.Bars) * meter;

    PlayedNote Sing(Beat<int> note, int pitch) => new(note.Start, note.Length * .96, pitch, Accent(note.Start));

    /// <summary>The second voice: the nearest note of the chord that is at least three semitones below the tune.</summary>
    int Under(Beat<int> note)
    {
        var chord = score.ChordAt(note.Start).What;
        // The distances 3 to 14 cover all twelve note names, so First finds a match. With the tune
        // at 72 over C major, 69 and 68 fail and 67 is taken.
        return Enumerable.Range(3, 12).Select(below => note.What - below).First(chord.Has);
    }

    IEnumerable<PlayedNote> Pattern(Passage passage, Beat<string>[][] patterns, int from)
    {
        for (var bar = 0; bar < passage.Bars; bar++)
            foreach (var word in patterns[bar % patterns.Length])
            {
                if (word.What == ".")
                    continue;
                var start = (passage.FirstBar + bar) * meter + word.Start;
                var chord = score.ChordAt(start);
                // The root lands in the twelve semitones from the part's lowest note: with A1,
                // which is 33, a C becomes 36.
                var root = Chord.Fold(chord.What.Root, from);
                var pitch = word.What[0] switch
                {
                    'r' => root,
                    't' => root + chord.What.Third,
                    'f' => root + chord.What.Fifth,
                    'o' => root + 12,
                    'n' => Walk(start, chord, from),
                    _ => throw new FormatException($"A chord has no \"{word.What}\"."),
                };
                pitch += 12 * (word.What.Count(letter => letter == '\'') - word.What.Count(letter => letter == ','));
                yield return new(start, word.Length * .95, pitch, Accent(start));
            }
    }

    /// <summary>The note of a bass that leads to the next chord.</summary>
    int Walk(double start, Beat<Chord> now, int from)
    {
        var next = score.ChordAfter(now);
        var (root, goal) = (Chord.Fold(now.What.Root, from), Chord.Fold(next.What.Root, from));
        var (tune, tuneNext) = (score.TuneAt(start), score.TuneAt(next.Start));
        int[] steps = [.. from step in (int[])[-2, -1, 1, 2] where score.Scale.Has(goal + step) select goal + step];
        int[] tones = [root + now.What.Third, root + now.What.Fifth, root + now.What.Fifth - 12];
        return steps.Concat(tones).Where(note => note != goal && note >= from - 3).DefaultIfEmpty(root).MinBy(Cost);

        // From C to F in C major, with roots 36 and 41, E at 40 costs .5 + .6 - .5 = .6 and G at
        // 43 costs 1 + 1.05 - .5 = 1.55, so E leads. If E runs parallel to the tune, it costs 2.6
        // and G wins.
        double Cost(int note) => .5 * Math.Abs(note - goal) + .15 * Math.Abs(note - root) + (note == root ? 2.5 : 0)
            - (now.What.Has(note) ? .5 : 0) + 6 * now.What.Rubs(note) + (IsParallel(note) ? 2 : 0);

        // Octaves or fifths in a row between tune and bass count, but not under a tune that stays
        // on its note.
        bool IsParallel(int note) => tune != null && tuneNext != null && tune != tuneNext
            && Scale.Mod12(tune.Value - note) is 0 or 7 && Scale.Mod12(tune.Value - note) == Scale.Mod12(tuneNext.Value - goal);
    }

    /// <summary>Sustained chords of three voices that move as little as possible.</summary>
    IEnumerable<PlayedNote> Pad(Passage[] passages, int from)
    {
        int[]? last = null;
        foreach (var passage in passages)
            foreach (var chord in score.Chords.Where(chord => IsIn(passage, chord.Start)))
            {
                var places = chord.What.Tones
                    .Select(tone => Enumerable.Range(from, 20).Where(note => Scale.Mod12(note - tone) == 0).ToArray()).ToArray();
                var voicings = from a in places[0] from b in places[1] from c in places[2] select (int[])[.. ((int[])[a, b, c]).Order()];
                // The first chord takes the lowest voicing. Later ones move least, voice by voice
                // from the bottom, which needs the sorted order. From 48, C major gives 48 52 55,
                // then F major 48 53 57.
                last = voicings.MinBy(voices => last == null ? voices.Sum() : voices.Zip(last, (to, was) => Math.Abs(to - was)).Sum())!;
                foreach (var voice in last)
                    yield return new(chord.Start, chord.Length * .95, voice, Accent(chord.Start));
            }
    }

    IEnumerable<PlayedNote> Hits(Passage passage, string[] patterns, string? fill)
    {
        for (var bar = 0; bar < passage.Bars; bar++)
        {
            var strokes = fill != null && bar == passage.Bars - 1 ? fill : patterns[bar % patterns.Length];
            foreach (var (index, stroke) in strokes.Index())
                if (stroke != '.')
                {
                    // The characters share the bar evenly, whatever their number; without the
                    // cast, the integer division would put each stroke on the bar's start.
                    var start = (passage.FirstBar + bar + (double)index / strokes.Length) * meter;
                    yield return new(start, 0, null, Accent(start) + stroke switch { 'X' => 3, 'o' => -6, _ => 0 });
                }
        }
    }

    /// <summary>
    /// The tolerance absorbs starts that rounding leaves slightly late. With a meter of 4, beat 8
    /// gets 1, 9 gets 0 and 9.5 gets -1.5.
    /// </summary>
    float Accent(double beat) => beat % meter < 1e-6 ? 1 : beat % 1 < 1e-6 ? 0 : -1.5f;
}
