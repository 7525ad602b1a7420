using System.Diagnostics;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// Returns the memory of unused objects to the system. The runtime itself would keep more than a hundred megabytes after figures,
/// sounds and pictures have been built.
/// </summary>
static class ManagedHeap
{
    /// <summary>The growth since the last compaction after which the next one is worthwhile.</summary>
    const long MaxGrowth = 32 << 20;

    /// <summary>The number of frames that a compaction waits for a short one. On a slow computer all frames may be long.</summary>
    const int MaxDelay = 10;

    /// <summary>What a frame and a compaction may take together, without the time for showing the frame.</summary>
    static readonly TimeSpan longest = 1.3 * GameWindow.LongFrame;

    static bool isRequested;
    static long size;
    static int delay;
    static TimeSpan pause;

    /// <summary>Requests a compaction, however little the heap has grown.</summary>
    public static void Release() => isRequested = true;

    /// <summary>Compacts the heap if that is worthwhile, and if the game does not stop noticeably for it.</summary>
    /// <param name="frame">What the present frame has taken so far.</param>
    public static void EndFrame(TimeSpan frame)
    {
        if (!isRequested && GC.GetGCMemoryInfo(GCKind.Any).TotalCommittedBytes < size + MaxGrowth)
            return;
        if (frame + pause > longest && ++delay < MaxDelay)
            return;
        var start = Stopwatch.GetTimestamp();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        pause = Stopwatch.GetElapsedTime(start);
        size = GC.GetGCMemoryInfo(GCKind.Any).TotalCommittedBytes;
        (isRequested, delay) = (false, 0);
        // Later, because this frame is long enough.
        _ = Task.Delay(200).ContinueWith(static _ => NativeHeap.ReturnGaps(), TaskScheduler.Default);
    }
}
