using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// Counts how often the left button went down. Raylib only tells how it stands when a frame begins, and so knows nothing of a tap
/// on a touch pad that begins and ends within one.
/// </summary>
static unsafe partial class QuickTaps
{
    const int ButtonPress = 4, LeftButton = 1;

    static delegate* unmanaged[Cdecl]<nint, nint, byte*, int> read;
    static int count;

    /// <summary>Listens to what the X server says to the window that was just opened.</summary>
    public static void Watch()
    {
        try
        {
            if (OperatingSystem.IsLinux() && glXGetCurrentDisplay() is var display and not 0)
                read = XESetWireToEvent(display, ButtonPress, &Read);
        }
        catch (TypeLoadException)
        {
            // A desktop without these libraries plays all the same, and loses the shortest taps.
        }
    }

    /// <summary>How many there were since the last call.</summary>
    public static int Take() => Interlocked.Exchange(ref count, 0);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Read(nint display, nint message, byte* sent)
    {
        if (sent[1] == LeftButton)
            Interlocked.Increment(ref count);
        return read(display, message, sent);
    }

    [LibraryImport("libGL.so.1")]
    private static partial nint glXGetCurrentDisplay();

    [LibraryImport("libX11.so.6")]
    private static partial delegate* unmanaged[Cdecl]<nint, nint, byte*, int> XESetWireToEvent(nint display, int message, delegate* unmanaged[Cdecl]<nint, nint, byte*, int> read);
}
