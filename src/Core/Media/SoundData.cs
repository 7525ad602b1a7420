namespace Quenvar.Media;

/// <summary>A sound that can be played: samples of 16 bits, left and right in turn when there are two channels.</summary>
public interface ISound
{
    double Seconds { get; }
}

/// <summary>A sound in memory.</summary>
public sealed record SoundData(int Rate, int Channels, short[] Samples) : ISound
{
    public double Seconds => Samples.Length / (double)(Rate * Channels);
}

/// <summary>A long sound, which is read from its file while it plays.</summary>
/// <param name="Start">The position of the first sample in the file.</param>
/// <param name="Length">The number of samples of each channel.</param>
public sealed record SoundFile(string Path, long Start, int Rate, int Channels, int Length) : ISound
{
    public double Seconds => Length / (double)Rate;
}
