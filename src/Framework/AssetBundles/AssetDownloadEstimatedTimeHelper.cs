using Quenvar.Collections;

namespace Quenvar.AssetBundle;

/// <summary>Estimates how long a download still takes, from its average speed over ten seconds.</summary>
public sealed class AssetDownloadEstimatedTimeHelper
{
    const int SampleRequiredCount = 10;
    const long MinAverageSpeed = 1;

    /// <summary>The weight of each new average; small, so that the estimate does not jump.</summary>
    const float EstimateTimeSmoothingFactor = .005f;

    readonly RingBuffer<long> bytesPerSecSample = new(SampleRequiredCount);
    long previousDownloadedBytes;

    /// <summary>Bytes per second; 0 while there is no average.</summary>
    public long AverageDownloadSpeed { get; private set; }

    /// <summary>Called every second. Returns the remaining seconds, or null while there is no average.</summary>
    public int? Sample(long downloadedBytes, long totalBytes)
    {
        bytesPerSecSample.Add(Math.Max(0, downloadedBytes - previousDownloadedBytes));
        previousDownloadedBytes = downloadedBytes;
        if (bytesPerSecSample.Count < SampleRequiredCount)
            return null;
        var average = (long)bytesPerSecSample.Average();
        AverageDownloadSpeed = AverageDownloadSpeed == 0
            ? average : (long)float.Lerp(AverageDownloadSpeed, average, EstimateTimeSmoothingFactor);
        return (int)((float)(totalBytes - downloadedBytes) / Math.Max(AverageDownloadSpeed, MinAverageSpeed));
    }
}
