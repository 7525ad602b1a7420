/*
 * Builds a struck sound by adding one decaying sine, or a beating pair, for each ratio of the
 * chosen material. Render derives frequency, gain and fading time of each partial from the
 * material and the layer, and AddPartial adds it to the shared buffer. Partials that are too high
 * or too faint are skipped.
 */
namespace Quenvar.Forge;

/// <summary>Struck objects of steel, wood, leather or stone, bells and drums, as a sum of decaying partials.</summary>
static class StrikeBlock
{
    /// <summary>
    /// Ratios are multiples of the pitch. A larger Damp makes high partials fade sooner, a larger
    /// Tilt makes them quieter, and Spread scales their random detuning. The smallest ratio must
    /// come first, because it sets the length of the sound.
    /// </summary>
    sealed record Material(float Damp, float Tilt, float Spread, params float[] Ratios);

    static readonly Dictionary<string, Material> materials = new()
    {
        ["blade"] = new(.55f, 0, .012f, 1, 1.52f, 2.756f, 3.64f, 5.404f, 7.1f, 8.933f, 11.2f, 13.34f, 16.1f, 18.64f),
        ["plate"] = new(.75f, .25f, .03f, 1, 1.41f, 1.73f, 2.24f, 2.92f, 3.46f, 4.1f, 4.9f, 5.7f, 6.6f, 7.8f, 9.2f),
        ["disc"] = new(.45f, .1f, .01f, 1, 1.73f, 2.33f, 3.91f, 4.11f, 6.3f, 6.71f, 9.2f),
        ["bell"] = new(.8f, .3f, 0, .5f, 1, 1.19f, 1.5f, 2, 2.51f, 2.66f, 3.01f, 4.1f, 5.43f),
        ["bar"] = new(.7f, .75f, 0, 1, 2, 3.98f, 9.9f),
        ["wood"] = new(.9f, .5f, .04f, 1, 2.57f, 4.2f, 6.3f, 8.1f),
        ["leather"] = new(.8f, .6f, .05f, 1, 1.51f, 1.97f, 2.44f, 3.3f, 4.2f),
        ["skin"] = new(.9f, .9f, .01f, 1, 1.593f, 2.135f, 2.295f, 2.653f, 2.917f, 3.5f, 4.06f),
        ["stone"] = new(.5f, .2f, .06f, 1, 1.38f, 1.9f, 2.7f, 3.6f, 4.9f, 6.4f),
    };

    public static void Render(LayerFields layer, SoundDice dice, SampleBuffer result)
    {
        var name = layer.Text("of", "");
        if (!materials.TryGetValue(name, out var material))
            throw new FormatException($"Nobody can strike \"{name}\".");
        var pitch = layer.Pitch(440);
        var ring = layer["ring", .3f];
        var hard = layer["hard", 5000];
        var beat = layer["beat", 0];
        var bend = new Bend(layer["drop", 0], layer["fall", .03f]);

        // The first ratio fades slowest. For a bell it is .5, and .5^-.8 makes the sound about
        // 1.74 times as long as "ring".
        var sound = result.Begin((int)(ring * MathF.Pow(material.Ratios[0], -material.Damp) * 1.05f * Synth.Rate) + 1);
        foreach (var ratio in material.Ratios)
        {
            var frequency = pitch * ratio * (1 + material.Spread * dice.N());
            // The divisor softens partials above "hard"; a frequency equal to it is halved.
            var gain = MathF.Pow(ratio, -material.Tilt) * (.65f + .35f * dice.U()) / (1 + frequency / hard * (frequency / hard));
            var fades = ring * MathF.Pow(ratio, -material.Damp);
            var apart = beat * (.6f + .8f * dice.U());
            // Frequencies near half the sample rate are dropped, as beyond it they would fold back
            // as false tones. The dice are used before this check, so a skipped partial takes as
            // many draws as an audible one.
            if (frequency > .45f * Synth.Rate || gain < .001f)
                continue;
            if (beat <= 0)
                AddPartial(sound, frequency, gain, fades, bend);
            else
            {
                // Two halves a few hertz apart swell and fade together: 440 and 443 Hz beat three
                // times a second.
                AddPartial(sound, frequency, gain / 2, fades, bend);
                AddPartial(sound, frequency + apart, gain / 2, fades, bend);
            }
        }
    }

    /// <summary>The fall of the pitch after the strike, as of drum skins.</summary>
    readonly record struct Bend(float Drop, float Fall);

    static void AddPartial(Span<float> sound, float frequency, float gain, float fades, Bend bend)
    {
        var length = Math.Min(sound.Length, (int)(fades * 1.05f * Synth.Rate));
        // exp(-6.91) is about .001, so a partial is 60 dB down after "fades" seconds.
        var keep = Math.Exp(-6.91 / (fades * Synth.Rate));
        // A rotating vector that shrinks; its y coordinate is the sample.
        double x = gain, y = 0, turnX = 0, turnY = 0;
        for (var i = 0; i < length; i++)
        {
            // Without a drop the turn is computed just once, at the first sample.
            if (i == 0 || bend.Drop > 0 && i % Synth.Step == 0)
            {
                // A Drop of 1 starts an octave higher; after Fall seconds the factor is about
                // 1.37.
                var now = frequency * (bend.Drop > 0 ? 1 + bend.Drop * Math.Exp(-i / (bend.Fall * Synth.Rate)) : 1);
                var (sine, cosine) = Math.SinCos(2 * Math.PI * now / Synth.Rate);
                (turnX, turnY) = (cosine * keep, sine * keep);
            }
            sound[i] += (float)y;
            (x, y) = (x * turnX - y * turnY, x * turnY + y * turnX);
        }
    }
}
