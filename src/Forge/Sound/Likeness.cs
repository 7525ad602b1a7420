namespace Quenvar.Forge;

/// <summary>Features of a sound for comparison: length, pitch, spectrum, loudness over time, and how tonal it is.</summary>
sealed class Likeness
{
    /// <summary>Players confuse two sounds with a smaller difference than this.</summary>
    public const float TooAlike = .6f;

    const int Octaves = 10, Slices = 16, Strongest = 12;
    const float Faint = -40;

    readonly float length, centroid, ring;
    readonly float[] colour, course;

    public Likeness(StereoMix mix)
    {
        length = MathF.Log2(Spectrum.Length(mix));
        var power = Spectrum.Power(mix, 1 << 16);
        var total = power.Sum();
        centroid = MathF.Log2(power.Index().Sum(bin => bin.Item * bin.Index) / total);
        colour = [.. Enumerable.Range(0, Octaves)
            .Select(octave => Decibels(power.Index().Where(bin => Octave(bin.Index) == octave).Sum(bin => bin.Item) / total))];
        // Tones stand out in a few narrow bands, noise fills them all.
        ring = power.Chunk(16).Select(band => band.Sum()).OrderDescending().Take(Strongest).Sum() / total;
        var end = mix.GetAudibleLength(.01f);
        var slices = Enumerable.Range(0, Slices).Select(slice => Strength(mix, end * slice / Slices, end * (slice + 1) / Slices)).ToArray();
        course = [.. slices.Select(slice => Decibels(slice / slices.Max()))];
    }

    /// <summary>The difference to another sound: 0 for the same one. All five features have equal weight.</summary>
    public float To(Likeness other)
    {
        float[] parts = [(length - other.length) / .6f, (centroid - other.centroid) / .5f, Apart(colour, other.colour) / 5,
            Apart(course, other.course) / 5, (ring - other.ring) / .2f];
        return MathF.Sqrt(parts.Average(part => part * part));
    }

    static int Octave(int bin) => Math.Clamp((int)MathF.Log2(Math.Max(1, bin) * (float)Synth.Rate / (1 << 16) / 22), 0, Octaves - 1);

    static float Strength(StereoMix mix, int from, int to)
    {
        var sum = 0f;
        for (var i = from; i < to; i++)
            sum += mix.Left[i] * mix.Left[i] + mix.Right[i] * mix.Right[i];
        return sum / Math.Max(1, to - from);
    }

    static float Decibels(float power) => Math.Max(Faint, 10 * MathF.Log10(power + 1e-9f));

    static float Apart(float[] one, float[] other) => MathF.Sqrt(one.Zip(other, (a, b) => (a - b) * (a - b)).Average());
}
