namespace Quenvar.Forge;

/// <summary>A plucked string, as of a lute or a harp: noise that circulates in a delay line and loses its high frequencies.</summary>
static class PluckBlock
{
    public static void Render(LayerFields layer, SoundDice dice, SampleBuffer result)
    {
        var pitch = layer.Pitch(220);
        var ring = layer["ring", 1.5f];
        var bright = layer["bright", .6f];

        var soft = .45f * (1 - bright) + .02f;
        var period = Synth.Rate / pitch;
        var length = (int)(period - soft - .3f);
        var rest = period - soft - length;
        var tune = (1 - rest) / (1 + rest);
        var keep = MathF.Pow(10, -3 / (ring * pitch));

        var line = Excite(length, .15f + .8f * bright, dice);
        float before = 0, smoothBefore = 0, tuned = 0;
        var sound = result.Begin((int)(ring * 1.05f * Synth.Rate));
        for (int i = 0, at = 0; i < sound.Length; i++, at = at + 1 == length ? 0 : at + 1)
        {
            var value = sound[i] = line[at];
            var smooth = (1 - soft) * value + soft * before;
            tuned = tune * smooth + smoothBefore - tune * tuned;
            (before, smoothBefore, line[at]) = (value, smooth, tuned * keep);
        }
    }

    /// <summary>The initial state of the string, plucked at a fifth of its length.</summary>
    static float[] Excite(int length, float edge, SoundDice dice)
    {
        var noise = new float[length];
        var last = 0f;
        for (var i = 0; i < length; i++)
            noise[i] = last += edge * (dice.N() - last);
        var finger = (int)(.18f * length);
        var line = new float[length];
        for (var i = 0; i < length; i++)
            line[i] = noise[i] - noise[(i - finger + length) % length];
        var mean = line.Average();
        for (var i = 0; i < length; i++)
            line[i] -= mean;
        return line;
    }
}
