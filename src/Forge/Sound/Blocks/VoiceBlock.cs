/*
 * Sends a pulse wave mixed with breath noise through a low-pass chest and four parallel band
 * filters, one for each formant. Render moves the formants from the first to the last letter of
 * the vowel text. Pitch and filters change every Synth.Step samples, but irregularities of length
 * and loudness are chosen once per cycle, when the phase wraps.
 */
namespace Quenvar.Forge;

/// <summary>Shouts, choirs, beasts and crowds: a pulse wave through the formants of vowels.</summary>
static class VoiceBlock
{
    /// <summary>
    /// Index j means the same formant here, in the vowel table and in the throat filters, so all
    /// need four entries.
    /// </summary>
    static readonly float[] widths = [120, 160, 240, 340], gains = [1, -.55f, .28f, -.14f];

    static readonly Dictionary<char, float[]> vowels = new()
    {
        ['a'] = [730, 1090, 2440, 3400],
        ['e'] = [530, 1840, 2480, 3500],
        ['i'] = [270, 2290, 3010, 3600],
        ['o'] = [570, 840, 2410, 3300],
        ['u'] = [300, 870, 2240, 3200],
        ['h'] = [640, 1190, 2390, 3400],
    };

    public static void Render(LayerFields layer, SoundDice dice, SampleBuffer result)
    {
        var envelope = layer.Envelope(.03f, .1f, .15f);
        var rest = layer.Pitch(120);
        var (from, to) = (layer.Pitch("from", rest), layer.Pitch("to", rest));
        var (size, breath, rough, vibrato) = (layer["size", 1], layer["breath", .15f], layer["rough", .02f], layer["vib", 0]);
        var word = layer.Text("vowel", "a");
        // "ao" glides from a to o, and a single letter stays put. Letters in between are ignored;
        // one outside the table throws.
        var (first, last) = (vowels[word[0]], vowels[word[^1]]);

        var throat = new Filter[4];
        Filter chest = default;
        chest.Tune(5000 * size, .7f);
        float drift = 0, goal = 0, speed = 0, phase = 0, longer = 1, loud = 1;
        var isSecond = false;
        var sound = result.Begin(envelope.Samples);
        for (var i = 0; i < sound.Length; i++)
        {
            var t = (float)i / Synth.Rate;
            if (i % 2048 == 0)
                goal = dice.N() * rough / 2;
            if (i % Synth.Step == 0)
            {
                // Creeps towards the goal by .6% per step, so the pitch wanders instead of
                // jumping.
                drift += (goal - drift) * .006f;
                speed = envelope.Path(t, from, rest, to) * (1 + drift)
                    * Synth.Cents(vibrato * MathF.Sin(2 * MathF.PI * 5.1f * t)) / Synth.Rate;
                // The glide ends after about 77% of the sound, since t is multiplied by 1.3.
                // Sharpness is centre over width, and breath widens the bands.
                for (var j = 0; j < throat.Length; j++)
                    throat[j].Tune(float.Lerp(first[j], last[j], Math.Min(1, 1.3f * t / envelope.Seconds)) * size,
                        first[j] * size / (widths[j] * (1 + breath)));
            }
            var step = speed / longer;
            phase += step;
            if (phase >= 1)
            {
                phase -= 1;
                longer = 1 + rough / 2 * dice.N();
                // Every second cycle is weaker, which makes a rough voice growl.
                isSecond = !isSecond;
                // With a "rough" of .1 every second cycle has .7 of the loudness; the limit keeps
                // it from going below .3.
                loud = (1 + 3 * rough * dice.N()) * (isSecond ? 1 - Math.Min(.7f, 3 * rough) : 1);
            }
            // Breath is strongest as a cycle starts and falls to .4 at its end, so the noise
            // pulses with the voice.
            var x = loud * Synth.Saw(phase, step) * (1 - breath / 2) + 2 * breath * dice.N() * (.4f + .6f * (1 - phase));
            var y = .07f * chest.Low(x);
            for (var j = 0; j < throat.Length; j++)
                y += gains[j] * throat[j].Band(x);
            sound[i] = y * envelope.At(t);
        }
    }
}
