/*
 * Mixes one or more detuned oscillators with optional breath noise and sends them through one
 * low-pass filter. Voices sets up their phases and detuning; Render advances the phases at each
 * sample and renews pitch and cutoff every Synth.Step samples. The level drives both loudness and
 * cutoff, so it is computed before the filter is tuned.
 */
namespace Quenvar.Forge;

/// <summary>Sustained tones, as of horns, strings and flutes. With "open" louder tones are also brighter, as of brass.</summary>
static class ToneBlock
{
    public static void Render(LayerFields layer, SoundDice dice, SampleBuffer result)
    {
        var envelope = layer.Envelope(.02f, .1f, .2f);
        var wave = layer.Text("wave", "saw");
        var pitch = layer.Pitch(220);
        var from = layer.Pitch("from", pitch);
        var glide = layer["glide", envelope.Rise + envelope.Hold];
        var (vibrato, sag, breath) = (layer["vib", 0], layer["sag", 0], layer["breath", 0]);
        var (cut, open) = (layer["cut", 2000], layer["open", 0]);
        var voices = Voices((int)layer["voices", 1], layer["detune", 8], wave, dice);

        Filter filter = default;
        var speed = 0f;
        var sound = result.Begin(envelope.Samples);
        for (var i = 0; i < sound.Length; i++)
        {
            var t = (float)i / Synth.Rate;
            // The extra decay starts only once the rise is over, so it does not dull the attack.
            var level = envelope.At(t) * (sag > 0 && t > envelope.Rise ? MathF.Exp(-sag * (t - envelope.Rise)) : 1);
            if (i % Synth.Step == 0)
            {
                var sway = vibrato * Math.Min(1, t / .35f) * MathF.Sin(2 * MathF.PI * 5.3f * t);
                // Glides by equal ratios, not equal hertz: from 110 to 440 the middle is 220. The
                // result is in cycles per sample, as the phases run from 0 to 1.
                speed = from * MathF.Pow(pitch / from, glide > 0 ? Math.Min(1, t / glide) : 1) * Synth.Cents(sway) / Synth.Rate;
                // The square makes brightness follow loudness closely: at half level only a
                // quarter of "open" is added.
                filter.Tune(Math.Max(60, cut + open * level * level), .75f);
            }
            var x = 0f;
            foreach (ref var voice in voices.AsSpan())
            {
                var step = speed * voice.Detune;
                x += wave switch
                {
                    "sine" => MathF.Sin(2 * MathF.PI * voice.Phase),
                    "tri" => 1 - 4 * Math.Abs(voice.Phase - .5f),
                    _ => Synth.Saw(voice.Phase, step),
                };
                voice.Phase += step;
                voice.Phase -= (int)voice.Phase;
            }
            // Averaging keeps the level from growing with the number of voices.
            x = x / voices.Length + (breath > 0 ? breath * dice.N() : 0);
            sound[i] = filter.Low(x) * level;
        }
    }

    static (float Phase, float Detune)[] Voices(int count, float detune, string wave, SoundDice dice)
    {
        var voices = new (float Phase, float Detune)[Math.Max(1, count)];
        // Spreads the voices evenly: three voices with a detune of 8 get -8, 0 and 8 cents.
        for (var i = 0; i < voices.Length; i++)
            voices[i] = (dice.U(), voices.Length > 1 ? Synth.Cents(detune * (2f * i / (voices.Length - 1) - 1)) : 1);
        // A lone sine or triangle starts at its zero crossing, which avoids a click.
        if (voices.Length == 1 && wave != "saw")
            voices[0].Phase = wave == "tri" ? .25f : 0;
        return voices;
    }
}
