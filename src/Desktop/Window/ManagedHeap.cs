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
    const int MaxDelay = 30;

    static readonly TimeSpan shortFrame = TimeSpan.FromMilliseconds(14);

    static Task compaction = Task.CompletedTask;
    static bool isRequested;
    static long size;
    static int delay;

    /// <summary>Requests a compaction, however little the heap has grown.</summary>
    public static void Release() => isRequested = true;

    /// <summary>
    /// Compacts the heap if that is worthwhile. The game stops meanwhile, so this waits for a short frame, unless the heap has grown by
    /// twice <see cref="MaxGrowth"/>. Call it before the frame is shown: the graphics driver works on during the stop.
    /// </summary>
    /// <param name="frame">What the present frame has taken so far.</param>
    public static void EndFrame(TimeSpan frame)
    {
        if (!compaction.IsCompleted)
            return;
        var growth = GC.GetGCMemoryInfo(GCKind.Any).TotalCommittedBytes - size;
        if (!isRequested && growth < MaxGrowth)
            return;
        if (frame > shortFrame && growth < 2 * MaxGrowth && ++delay < MaxDelay)
            return;
        (isRequested, delay) = (false, 0);
        compaction = Task.Run(Compact);
    }

    static void Compact()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        size = GC.GetGCMemoryInfo(GCKind.Any).TotalCommittedBytes;
    }
}
