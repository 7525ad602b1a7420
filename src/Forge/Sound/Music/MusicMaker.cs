using System.Collections.Concurrent;

namespace Quenvar.Forge;

/// <summary>Renders pieces of music: the notes of every part, the reverb of each stem, and seamless loops.</summary>
sealed class MusicMaker(MusicBook book)
{
    const int Versions = 3;
    const float Latest = .006f;

    /// <summary>One of the layers of an instrument, which sound together.</summary>
    readonly record struct Layer(SampleBuffer Sound, float Gain, float Pan);

    // Most processors are left to the rest of the first start.
    static readonly int workers = Math.Max(1, Environment.ProcessorCount / 4);

    /// <summary>Buffers whose sounds are mixed.</summary>
    readonly ConcurrentBag<SampleBuffer> spare = [];

    /// <summary>Renders a piece, one stem after the other.</summary>
    public void Render(string name, RenderedPiece rendered)
    {
        var piece = book.Pieces[name];
        var score = new Score(piece, piece.Themes == null ? piece.Sections : book.Pieces[piece.Themes].Sections);
        var arranger = new Arranger(score, piece.Meter);
        var beat = 60 / piece.Tempo;
        var length = (int)(score.Length * beat * Synth.Rate);
        var tail = (int)((piece.T60 + 3) * Synth.Rate);

        foreach (var parts in piece.Parts.GroupBy(part => part.Value.Stem))
        {
            rendered.AddStem(length + tail);
            foreach (var (partName, part) in parts)
                Play(rendered, arranger.Write(partName, part), part, part.Plays ?? partName, beat, piece.Meter, new($"{name}/{partName}"));
            var reverb = new Reverb(new() { Size = 1.3f, Damp = 4200, Pre = .02f, T60 = piece.T60, Wet = piece.Wet });
            var lowCut = new LowCut(30);
            rendered.Process(reverb.Process, lowCut.Process);
            if (piece.Loop)
                rendered.CloseLoop(length);
            else
                rendered.CutSilence();
        }
        spare.Clear();
    }

    void Play(RenderedPiece rendered, IEnumerable<PlayedNote> notes, Part part, string instrument, float beat, int meter, SoundDice dice)
    {
        var groups = notes.Select((note, index) => (Note: note, Dice: dice.Child(index)))
            .GroupBy(note => (note.Note.Pitch, Length: Math.Round(note.Note.Length, 3), Version: (int)(note.Dice.U() * Versions)));
        // A few sounds at a time, because all sounds of a part would take a hundred megabytes.
        var sounds = groups.Chunk(2 * workers).SelectMany(batch => batch.AsParallel().AsOrdered().WithDegreeOfParallelism(workers)
            .Select(group => (Notes: group, Sound: Sound(
                book.Instruments[instrument], group.Key.Pitch, (float)group.Key.Length * beat, new($"{instrument}{group.Key}"))))
            .ToArray());
        foreach (var (group, sound) in sounds)
        {
            foreach (var (note, own) in group)
            {
                // Phrases of four bars get louder and quieter again; drums do not.
                var arch = note.Pitch == null ? 0 : 1.5f * MathF.Sin(MathF.PI * (float)(note.Start / (4 * meter) % 1)) - .75f;
                var level = book.Instruments[instrument].Gain + part.Gain + note.Accent + arch + .7f * own.N();
                var at = (int)((note.Start * beat + Latest * own.U()) * Synth.Rate);
                foreach (var layer in sound)
                    rendered.Add(layer.Sound.Samples, at, layer.Gain * Synth.Gain(level), layer.Pan, part.Pan);
            }
            foreach (var layer in sound)
                spare.Add(layer.Sound);
        }
    }

    Layer[] Sound(Instrument instrument, int? pitch, float length, SoundDice dice) => [.. instrument.Layers.Select((layer, index) =>
    {
        var own = dice.Child(index);
        var fields = new LayerFields(layer, own) { Note = pitch == null ? 0 : LayerFields.Frequency(pitch.Value), Held = length };
        var sound = spare.TryTake(out var free) ? free : new();
        Synth.Render(fields, own, sound);
        return new Layer(sound, Synth.Gain(fields["gain", 0]) / Math.Max(StereoMix.PeakOf(sound.Samples), 1e-6f), fields["pan", 0]);
    })];
}
