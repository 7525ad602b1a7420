using System.Runtime.InteropServices;

namespace Quenvar.Lirra.Desktop;

/// <summary>Returns unused memory of native libraries to the system, which Linux would otherwise keep for them.</summary>
static partial class NativeHeap
{
    const int TrimThreshold = -1, MmapThreshold = -3, MaxArenas = -8;

    /// <summary>
    /// Lets threads share their free memory, and makes textures of software graphics drivers return to the system as soon as they are
    /// freed. In the heap they would leave gaps between what stays. The blocks that the drivers need for each frame are smaller, and
    /// remain in the heap. Call this before other threads start, or each of some fifty threads keeps several megabytes for itself.
    /// </summary>
    public static void ShareFreeMemory()
    {
        if (!OperatingSystem.IsLinux())
            return;
        _ = mallopt(MaxArenas, 2);
        _ = mallopt(MmapThreshold, 80 << 10);
        _ = mallopt(TrimThreshold, 32 << 20);
    }

    /// <summary>
    /// Returns free memory between smaller blocks, which grows to forty megabytes in half an hour of play. This takes up to 50 ms,
    /// and meanwhile holds up whoever allocates.
    /// </summary>
    public static void ReturnGaps()
    {
        if (OperatingSystem.IsLinux())
            _ = malloc_trim(0);
    }

    [LibraryImport("libc")]
    private static partial int mallopt(int option, int value);

    [LibraryImport("libc")]
    private static partial int malloc_trim(nuint keep);
}
