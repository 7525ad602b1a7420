using System.Numerics;

namespace Quenvar.Forge;

/// <summary>Measures the audible length and the spectrum of sounds.</summary>
static class Spectrum
{
    /// <summary>Seconds until a sound stays 40 dB below its peak.</summary>
    public static float Length(StereoMix mix) => (float)mix.GetAudibleLength(.01f) / Synth.Rate;

    /// <summary>The spectral centroid in Hz.</summary>
    public static float Centroid(StereoMix mix)
    {
        var power = Power(mix, (int)BitOperations.RoundUpToPowerOf2((uint)mix.Length));
        double sum = 0, weighted = 0;
        foreach (var (bin, strength) in power.Index())
        {
            sum += strength;
            weighted += (double)strength * bin;
        }
        return (float)(weighted / sum * Synth.Rate / 2 / power.Length);
    }

    /// <summary>The power spectrum of the first samples, up to half the sample rate.</summary>
    public static float[] Power(StereoMix mix, int window)
    {
        var line = new Complex[window];
        for (var i = 0; i < Math.Min(window, mix.Length); i++)
            line[i] = (mix.Left[i] + mix.Right[i]) / 2;
        Transform(line);
        line[0] = 0;
        return [.. line.Take(window / 2).Select(bin => (float)(bin.Magnitude * bin.Magnitude))];
    }

    /// <summary>The fast Fourier transform, in place.</summary>
    static void Transform(Complex[] line)
    {
        for (int i = 1, j = 0; i < line.Length; i++)
        {
            var bit = line.Length >> 1;
            for (; (j & bit) != 0; bit >>= 1)
                j ^= bit;
            j ^= bit;
            if (i < j)
                (line[i], line[j]) = (line[j], line[i]);
        }
        for (var length = 2; length <= line.Length; length *= 2)
        {
            var turn = Complex.FromPolarCoordinates(1, -2 * Math.PI / length);
            for (var start = 0; start < line.Length; start += length)
            {
                var factor = Complex.One;
                for (var i = start; i < start + length / 2; i++, factor *= turn)
                {
                    var (even, odd) = (line[i], line[i + length / 2] * factor);
                    (line[i], line[i + length / 2]) = (even + odd, even - odd);
                }
            }
        }
    }
}
