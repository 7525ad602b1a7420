using System.Runtime.InteropServices;

namespace Quenvar.Lirra.Desktop;

/// <summary>The memory of native libraries.</summary>
static partial class NativeHeap
{
    const int MaxArenas = -8;

    /// <summary>
    /// Lets threads share their free memory. Otherwise each of some fifty threads keeps several megabytes for itself. Call this before
    /// they start.
    /// </summary>
    public static void ShareFreeMemory()
    {
        if (OperatingSystem.IsLinux())
            _ = mallopt(MaxArenas, 4);
    }

    [LibraryImport("libc")]
    private static partial int mallopt(int option, int value);
}
