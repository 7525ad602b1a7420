/*
 * Turns a recipe into a finished stereo mix. Make lets Sum render and place all layers, then
 * normalizes or distorts the mix, adds the room and removes the low end. Next it cuts the result
 * with Close for loops or Trim for other sounds. Level comes last, because each earlier step
 * changes the loudness it measures.
 */
namespace Quenvar.Forge;

/// <summary>Renders sound effects from their recipes: mixes the layers, adds reverb, and sets the loudness.</summary>
sealed class EffectMaker(EffectBook book)
{
    /// <summary>
    /// Both are in decibels. The limiter works on samples, but the wave between them can rise
    /// higher, so its ceiling lies below the final bound.
    /// </summary>
    const float Ceiling = -1.6f, HighestPeak = -1;

    public StereoMix Make(string name, int variant)
    {
        var recipe = book.Effects[name];
        var group = book.Groups[recipe.Group];
        var room = recipe.Room == null ? null : book.Rooms[recipe.Room];
        var mix = Sum(recipe, new($"{name}#{variant}"), room == null ? 0 : room.T60 + room.Pre);

        // Read before Apply changes the samples, so that the loudest one maps to 1. With a Drive
        // of .5 the factor is 3, and a sample at half the peak becomes tanh(1.5) / tanh(3), about
        // .91.
        var peak = mix.Peak;
        var drive = 1 + 4 * recipe.Drive;
        mix.Apply(recipe.Drive > 0 ? x => MathF.Tanh(drive * x / peak) / MathF.Tanh(drive) : x => x / peak);
        if (room != null)
            new Reverb(room).Process(mix.Left, mix.Right);
        new LowCut(35).Process(mix.Left, mix.Right);
        if (group.Mono)
            for (var i = 0; i < mix.Length; i++)
                mix.Left[i] = mix.Right[i] = (mix.Left[i] + mix.Right[i]) / 2;
        mix = recipe.Loop > 0 ? Close(mix, recipe.Loop) : Trim(mix);
        Level(mix, group.Loud + recipe.Trim);
        return mix;
    }

    static StereoMix Sum(EffectRecipe recipe, SoundDice dice, float tail)
    {
        var parts = new List<(SampleBuffer Sound, int At, float Gain, float Pan)>();
        foreach (var (index, layer) in recipe.Layers.Index())
        {
            var layerDice = dice.Child(index);
            var fields = new LayerFields(layer, layerDice);
            var at = fields["at", 0];
            var times = (int)MathF.Round(fields["times", 1]);
            for (var k = 0; k < times; k++)
            {
                var own = layerDice.Child(k);
                // "step" counts semitones per repeat: a step of 12 doubles the pitch each time.
                var repeat = new LayerFields(layer, own) { Transpose = MathF.Pow(2, fields["step", 0] * k / 12) };
                var sound = new SampleBuffer();
                Synth.Render(repeat, own, sound);
                // Dividing by the peak makes "gain" independent of how loud a block renders; the
                // floor avoids dividing by zero for silence. With gain -6 and fade -3 the third
                // repeat is at -12 dB.
                var gain = Synth.Gain(repeat["gain", 0] + k * fields["fade", 0]) / Math.Max(StereoMix.PeakOf(sound.Samples), 1e-6f);
                parts.Add((sound, (int)(at * Synth.Rate), gain, repeat["pan", 0]));
                at += repeat["every", 0];
            }
        }
        // The tail leaves room for the reverb to ring out. Max throws on an empty list, so a
        // recipe must yield at least one sound.
        var mix = new StereoMix(parts.Max(part => part.At + part.Sound.Samples.Length) + (int)(tail * Synth.Rate));
        foreach (var (sound, at, gain, pan) in parts)
            mix.Add(sound.Samples, at, gain, pan);
        return mix;
    }

    /// <summary>Cuts off the inaudible end of a sound, with a short fade.</summary>
    static StereoMix Trim(StereoMix mix)
    {
        mix = mix.Part(0, Math.Min(mix.Length, mix.GetAudibleLength(.0016f) + Synth.Rate / 100));
        // At most 30 ms, and never more than a quarter of the sound. The last sample is multiplied
        // by 0.
        var fade = Math.Min(Synth.Rate * 3 / 100, mix.Length / 4);
        foreach (var side in (float[][])[mix.Left, mix.Right])
        {
            for (var i = 0; i < fade; i++)
                side[^(i + 1)] *= .5f - .5f * MathF.Cos(MathF.PI * i / fade);
            // More than these four samples would blunt every blow.
            for (var i = 0; i < 4; i++)
                side[i] *= i / 4f;
        }
        return mix;
    }

    /// <summary>Cuts out a loop without a seam: its first half second is cross-faded with what follows its end.</summary>
    static StereoMix Close(StereoMix mix, float seconds)
    {
        // A 4 second loop takes .3 to 4.3 s and blends in 4.3 to 4.8 s, so the mix should run that
        // long.
        var (start, length, cross) = ((int)(.3f * Synth.Rate), (int)(seconds * Synth.Rate), Synth.Rate / 2);
        var ring = mix.Part(start, length);
        foreach (var (side, whole) in (ReadOnlySpan<(float[], float[])>)[(ring.Left, mix.Left), (ring.Right, mix.Right)])
            for (var i = 0; i < cross && start + length + i < whole.Length; i++)
            {
                // At i = 0 only the material after the end is heard, so the jump back continues
                // the wave. Sine and cosine keep the summed power constant.
                var (rise, fall) = MathF.SinCos(MathF.PI / 2 * i / cross);
                side[i] = side[i] * rise + whole[start + length + i] * fall;
            }
        return ring;
    }

    /// <summary>Sets the loudness. Limiting the peaks lowers it again, so a few rounds are needed.</summary>
    static void Level(StereoMix mix, float target)
    {
        // Stops within .05 dB of the target, or after four rounds.
        for (var turn = 0; turn < 4 && target - Loudness.Loudest(mix) is var missing && Math.Abs(missing) > .05f; turn++)
        {
            mix.Scale(Synth.Gain(missing));
            if (Synth.Decibels(mix.Peak) > Ceiling)
                mix.Limit(Ceiling);
        }
        // The peak bound wins over the loudness target, so a sound with sharp peaks may end up
        // quieter.
        if (Loudness.TruePeak(mix) is var peak && peak > HighestPeak)
            mix.Scale(Synth.Gain(HighestPeak - peak - .01f));
    }
}
