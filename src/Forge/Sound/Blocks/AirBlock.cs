/*
 * Shapes noise with two filters in series, an optional flutter and an optional grain, then writes
 * it under the envelope. Render reads its settings once and runs one loop over the samples. Slow
 * controls change only every Synth.Step samples, while noise, grain and filtering run for each
 * sample.
 */
namespace Quenvar.Forge;

/// <summary>Filtered noise with a changing frequency, for whooshes, cloth, fire and sand.</summary>
static class AirBlock
{
    public static void Render(LayerFields layer, SoundDice dice, SampleBuffer result)
    {
        var envelope = layer.Envelope(.005f, 0, .2f);
        var rest = layer.Pitch(1000);
        var (from, to) = (layer.Pitch("from", rest), layer.Pitch("to", rest));
        var q = layer["q", 1];
        var pass = layer.Text("pass", "band");
        // Divided by the sample rate because the comparison below is made once per sample.
        var grain = layer["grain", 0] / Synth.Rate;
        var (flutter, depth) = (layer["flutter", 0], layer["depth", .6f]);

        Filter first = default, second = default;
        float spit = 0, gate = 1, phase = 2 * MathF.PI * dice.U(), speed = 0;
        var sound = result.Begin(envelope.Samples);
        for (var i = 0; i < sound.Length; i++)
        {
            var t = (float)i / Synth.Rate;
            // Must come before the control step, which already needs the speed at sample 0.
            if (i % 1024 == 0)
                speed = flutter * (.6f + .8f * dice.U());
            if (i % Synth.Step == 0)
            {
                var frequency = envelope.Path(t, from, rest, to);
                first.Tune(frequency, q);
                second.Tune(frequency, q);
                phase += 2 * MathF.PI * speed * Synth.Step / Synth.Rate;
                // Swings between 1 - depth and 1; a depth of .6 gives .4 to 1.
                gate = flutter > 0 ? 1 - depth * (.5f + .5f * MathF.Cos(phase)) : 1;
            }
            var x = dice.N();
            if (grain > 0)
            {
                if (dice.U() < grain)
                    spit = .3f + .7f * dice.U();
                x *= spit;
                // A grain fades to about 37% in 100 samples, so the noise is nearly silent between
                // sparse grains.
                spit *= .99f;
            }
            var y = pass switch
            {
                "low" => second.Low(first.Low(x)),
                "high" => second.High(first.High(x)),
                _ => second.Band(first.Band(x)),
            };
            sound[i] = y * envelope.At(t) * gate;
        }
    }
}
