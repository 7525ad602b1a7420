using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>Renders pieces of music: the notes of every part, the reverb of each stem, and seamless loops.</summary>
sealed class MusicMaker(MusicBook book)
{
    const int Versions = 3;
    const float Latest = .006f, Ceiling = -1.6f;

    // Most processors are left to the rest of the first start.
    static readonly int Helpers = Math.Max(1, Environment.ProcessorCount / 4);

    /// <summary>Renders a piece. A second, intense stem becomes the third and fourth channel.</summary>
    public SoundData Make(string name) => StereoMix.Pack(MakeStems(name));

    public StereoMix[] MakeStems(string name)
    {
        var piece = book.Pieces[name];
        var score = new Score(piece, piece.Themes == null ? piece.Sections : book.Pieces[piece.Themes].Sections);
        var arranger = new Arranger(score, piece.Meter);
        var beat = 60 / piece.Tempo;
        var length = (int)(score.Length * beat * Synth.Rate);
        var tail = (int)((piece.T60 + 3) * Synth.Rate);

        var stems = piece.Parts.GroupBy(part => part.Value.Stem).Select(parts =>
        {
            var mix = new StereoMix(length + tail);
            foreach (var (partName, part) in parts)
                Play(mix, arranger.Write(partName, part), part, part.Plays ?? partName, beat, piece.Meter, new($"{name}/{partName}"));
            Reverb.Add(mix, new() { Size = 1.3f, Damp = 4200, Pre = .02f, T60 = piece.T60, Wet = piece.Wet });
            mix.CutBelow(30);
            return piece.Loop ? Close(mix, length) : mix.Part(0, mix.GetAudibleLength(.002f));
        }).ToArray();
        Level(stems, piece.Loud);
        return stems;
    }

    void Play(StereoMix mix, IEnumerable<PlayedNote> notes, Part part, string instrument, float beat, int meter, SoundDice dice)
    {
        var groups = notes.Select((note, index) => (Note: note, Dice: dice.Child(index)))
            .GroupBy(note => (note.Note.Pitch, Length: Math.Round(note.Note.Length, 3), Version: (int)(note.Dice.U() * Versions)));
        // Each sound is released as soon as its notes are mixed: all sounds of a part would take a hundred megabytes.
        var sounds = groups.AsParallel().AsOrdered().WithDegreeOfParallelism(Helpers).WithMergeOptions(ParallelMergeOptions.NotBuffered)
            .Select(group => (Notes: group, Sound: Sound(
                book.Instruments[instrument], group.Key.Pitch, (float)group.Key.Length * beat, new($"{instrument}{group.Key}"))));
        foreach (var (group, sound) in sounds)
            foreach (var (note, own) in group)
            {
                // Phrases of four bars get louder and quieter again; drums do not.
                var arch = note.Pitch == null ? 0 : 1.5f * MathF.Sin(MathF.PI * (float)(note.Start / (4 * meter) % 1)) - .75f;
                var level = book.Instruments[instrument].Gain + part.Gain + note.Accent + arch + .7f * own.N();
                mix.Add(sound, (int)((note.Start * beat + Latest * own.U()) * Synth.Rate), Synth.Gain(level), part.Pan);
            }
    }

    static StereoMix Sound(Instrument instrument, int? pitch, float length, SoundDice dice)
    {
        var layers = instrument.Layers.Select((layer, index) =>
        {
            var own = dice.Child(index);
            var fields = new LayerFields(layer, own) { Note = pitch == null ? 0 : LayerFields.Frequency(pitch.Value), Held = length };
            return (Sound: Synth.Render(fields, own), Gain: fields["gain", 0], Pan: fields["pan", 0]);
        }).ToArray();
        var mix = new StereoMix(layers.Max(layer => layer.Sound.Length));
        foreach (var layer in layers)
            mix.Add(layer.Sound, 0, Synth.Gain(layer.Gain) / Math.Max(StereoMix.PeakOf(layer.Sound), 1e-6f), layer.Pan);
        return mix;
    }

    /// <summary>Adds the reverb after the end to the beginning, so that the loop has no audible seam.</summary>
    static StereoMix Close(StereoMix mix, int length)
    {
        var ring = mix.Part(0, length);
        foreach (var (side, whole) in (ReadOnlySpan<(float[], float[])>)[(ring.Left, mix.Left), (ring.Right, mix.Right)])
            for (var i = length; i < whole.Length; i++)
                side[(i - length) % length] += whole[i];
        return ring;
    }

    /// <summary>One gain for all stems, so that they stay in balance.</summary>
    static void Level(StereoMix[] stems, float target)
    {
        var gain = Synth.Gain(target - Loudness.Whole(stems));
        foreach (var stem in stems)
            stem.Scale(gain);
        if (stems is [var only] && Synth.Decibels(only.Peak) > Ceiling)
            only.Limit(Ceiling);
    }
}
