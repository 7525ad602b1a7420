using System.Diagnostics;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// Returns the memory of unused objects to the system. The runtime itself would keep more than a hundred megabytes after figures,
/// sounds and pictures have been built.
/// </summary>
static class ManagedHeap
{
    /// <summary>The growth since the last compaction after which the next one is worthwhile.</summary>
    const long MaxGrowth = 16 << 20;

    /// <summary>Long frames come in groups, so a compaction waits for so many short ones in a row.</summary>
    const int MinShortFrames = 5;

    /// <summary>The number of frames for which it waits at most when the heap has grown by twice <see cref="MaxGrowth"/>.</summary>
    const int MaxDelay = 4;

    /// <summary>A frame that takes longer and is followed by a compaction would be seen as a jerk.</summary>
    static readonly TimeSpan longFrame = TimeSpan.FromMilliseconds(30);

    /// <summary>After a frame that takes longer, only a heap that has grown by three times <see cref="MaxGrowth"/> is compacted.</summary>
    static readonly TimeSpan tooLongFrame = TimeSpan.FromMilliseconds(45);

    /// <summary>The shortest time between two calls of <see cref="NativeHeap.ReturnGaps"/>, which hold up frames.</summary>
    static readonly TimeSpan gapInterval = TimeSpan.FromMinutes(3);

    /// <summary>How long after a compaction the native heap's gaps follow.</summary>
    static readonly TimeSpan gapDelay = TimeSpan.FromMilliseconds(300);

    /// <summary>
    /// When a compaction leaves a much larger heap than the last one, something is probably being loaded, and another one after so long
    /// finds its garbage.
    /// </summary>
    static readonly TimeSpan loadingTime = TimeSpan.FromSeconds(8);

    static Task compaction = Task.CompletedTask;
    static bool isRequested;
    static int delay, shortFrames;
    static long size, gapsReturned, loadingEnd = long.MaxValue;

    /// <summary>Requests a compaction, however little the heap has grown.</summary>
    public static void Release() => isRequested = true;

    /// <summary>Compacts the heap and returns the native heap's gaps at once. Only for moments in which no frame is due.</summary>
    public static void ReleaseAll()
    {
        compaction.Wait();
        Compact(GCCollectionMode.Aggressive, returnsGaps: false).Wait();
        ReturnGaps();
    }

    /// <summary>
    /// Compacts the heap if that is worthwhile. The game stops meanwhile, so this waits while frames take long anyway, but only for a
    /// few. Call it before the frame is shown: the graphics driver works on during the stop.
    /// </summary>
    /// <param name="frame">What the present frame has taken so far.</param>
    public static void EndFrame(TimeSpan frame)
    {
        shortFrames = frame > longFrame ? 0 : shortFrames + 1;
        if (!compaction.IsCompleted)
            return;
        var isBusy = shortFrames < MinShortFrames;
        isRequested |= Environment.TickCount64 > loadingEnd;
        var growth = GC.GetGCMemoryInfo(GCKind.Any).TotalCommittedBytes - size;
        var least = frame > tooLongFrame ? 3 * MaxGrowth : isBusy ? 2 * MaxGrowth : isRequested ? long.MinValue : MaxGrowth;
        if (growth < least || isBusy && ++delay < MaxDelay)
            return;
        delay = 0;
        // The aggressive mode returns all free memory at once. Its pause is longer, and new objects need new memory.
        var mode = isRequested ? GCCollectionMode.Aggressive : GCCollectionMode.Forced;
        var returnsGaps = isRequested && Stopwatch.GetElapsedTime(gapsReturned) > gapInterval;
        isRequested = false;
        compaction = Task.Run(() => Compact(mode, returnsGaps));
    }

    static async Task Compact(GCCollectionMode mode, bool returnsGaps)
    {
        GC.Collect(GC.MaxGeneration, mode, blocking: true, compacting: true);
        var last = size;
        size = GC.GetGCMemoryInfo(GCKind.Any).TotalCommittedBytes;
        var time = Environment.TickCount64;
        if (size > last + MaxGrowth / 2)
            loadingEnd = time + (long)loadingTime.TotalMilliseconds;
        else if (time > loadingEnd)
            loadingEnd = long.MaxValue;
        if (!returnsGaps)
            return;
        // In a later frame, as each of the two takes long.
        await Task.Delay(gapDelay);
        ReturnGaps();
    }

    static void ReturnGaps()
    {
        NativeHeap.ReturnGaps();
        gapsReturned = Stopwatch.GetTimestamp();
    }
}
