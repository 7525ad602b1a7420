using System.Diagnostics;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// Returns the memory of collected objects to the system. The runtime itself would keep more than a hundred megabytes after figures,
/// sounds and pictures have been built.
/// </summary>
static class ManagedHeap
{
    const long MaxGrowth = 32 << 20;

    static long compacted;

    /// <summary>How long the last compaction took.</summary>
    public static TimeSpan Pause { get; private set; }

    static long Size => GC.GetGCMemoryInfo(GCKind.Any).TotalCommittedBytes;

    /// <summary>Whether it has grown so much since it was compacted that this is worthwhile again.</summary>
    public static bool HasGrown => Size > compacted + MaxGrowth;

    /// <summary>Takes longer than a frame.</summary>
    public static void Compact()
    {
        var start = Stopwatch.GetTimestamp();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        Pause = Stopwatch.GetElapsedTime(start);
        compacted = Size;
    }
}
