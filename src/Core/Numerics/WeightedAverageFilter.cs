namespace Quenvar.Numerics;

/// <summary>The average of the last samples, where each older one counts less by a factor; the oldest does not count.</summary>
public sealed class WeightedAverageFilter(int samplesNum, float coef)
{
    readonly float[] samples = new float[samplesNum];
    float value;

    public void AddSample(float sample)
    {
        Array.Copy(samples, 0, samples, 1, samples.Length - 1);
        samples[0] = sample;
        var weight = 1f;
        var sum = 0f;
        var total = 0f;
        foreach (var counted in samples.AsSpan(..^1))
        {
            sum += weight * counted;
            total += weight;
            weight *= coef;
        }
        value = sum / total;
    }

    public float GetValue() => value;

    /// <summary>Fills the memory with one value; the average follows with the next sample.</summary>
    public void Reset(float resetVal) => Array.Fill(samples, resetVal);
}
