namespace Quenvar.Media;

/// <summary>A sound in memory: samples of 16 bits, left and right in turn when there are two channels.</summary>
public sealed record SoundData(int Rate, int Channels, short[] Samples)
{
    public double Seconds => Samples.Length / (double)(Rate * Channels);
}
