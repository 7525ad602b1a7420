using Quenvar.Collections;

namespace Quenvar.AssetBundle;

/// <summary>Guesses how long a download still takes, from the average of ten seconds on.</summary>
public sealed class AssetDownloadEstimatedTimeHelper
{
    const int sampleRequiredCount = 10;
    const long minAverageSpeed = 1;

    readonly RingBuffer<long> bytesPerSecSample = new(sampleRequiredCount);
    long previousDownloadedBytes;

    /// <summary>How much of each new average counts; so little that the guess does not jump.</summary>
    public float SmoothingFactor { get; set; } = .005f;

    /// <summary>Bytes in a second; 0 while there is no average.</summary>
    public long AverageDownloadSpeed { get; private set; }

    /// <summary>To be called every second. Returns the seconds that are left, or null as long as nobody can tell.</summary>
    public int? Sample(long downloadedBytes, long totalBytes)
    {
        bytesPerSecSample.Add(Math.Max(0, downloadedBytes - previousDownloadedBytes));
        previousDownloadedBytes = downloadedBytes;
        if (bytesPerSecSample.Count < sampleRequiredCount)
            return null;
        var average = (long)bytesPerSecSample.Average();
        AverageDownloadSpeed = AverageDownloadSpeed == 0 ? average : (long)float.Lerp(AverageDownloadSpeed, average, SmoothingFactor);
        return (int)((float)(totalBytes - downloadedBytes) / Math.Max(AverageDownloadSpeed, minAverageSpeed));
    }
}
