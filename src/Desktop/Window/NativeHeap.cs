using System.Runtime.InteropServices;

namespace Quenvar.Lirra.Desktop;

/// <summary>The memory of the native libraries. Left alone, Linux keeps for them whatever they have once used.</summary>
static partial class NativeHeap
{
    const int MappedFrom = -3;

    /// <summary>
    /// A driver that draws in the processor's memory takes and leaves it by the megabyte. What it leaves shall go back to the
    /// system, not wait among smaller things for the next texture.
    /// </summary>
    public static void ReturnLargeBlocks()
    {
        if (OperatingSystem.IsLinux())
            _ = mallopt(MappedFrom, 256 << 10);
    }

    /// <summary>Gives back the gaps between smaller things: compiling shaders and painting leave thirty megabytes of them.</summary>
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
