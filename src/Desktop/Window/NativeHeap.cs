using System.Runtime.InteropServices;

namespace Quenvar.Lirra.Desktop;

/// <summary>Keeps the memory of native libraries from growing during play, which the standard allocator of Linux would allow.</summary>
static partial class NativeHeap
{
    const int MmapThreshold = -3, MaxArenas = -8;

    /// <summary>
    /// Lets threads share their free memory, and returns the large textures of software graphics drivers to the system as soon as they
    /// are freed. Call this before other threads start, or each of some fifty threads keeps several megabytes for itself.
    /// </summary>
    public static void LimitGrowth()
    {
        if (!OperatingSystem.IsLinux())
            return;
        _ = mallopt(MaxArenas, 4);
        _ = mallopt(MmapThreshold, 1 << 20);
    }

    [LibraryImport("libc")]
    private static partial int mallopt(int option, int value);
}
