using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// Counts presses of the left mouse button. Raylib only reports its state at the start of a frame, and so misses a tap on a touch pad
/// that begins and ends between two frames.
/// </summary>
static unsafe partial class QuickTaps
{
    const int ButtonPress = 4, LeftButton = 1;

    static delegate* unmanaged[Cdecl]<nint, nint, byte*, int> read;
    static int count;

    /// <summary>Listens to the X server's button events for the window that was just opened.</summary>
    public static void Watch()
    {
        try
        {
            if (OperatingSystem.IsLinux() && glXGetCurrentDisplay() is var display and not 0)
                read = XESetWireToEvent(display, ButtonPress, &Read);
        }
        catch (TypeLoadException)
        {
            // Without these libraries only the shortest taps are lost.
        }
    }

    /// <summary>Returns the number of presses since the last call.</summary>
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
    private static partial delegate* unmanaged[Cdecl]<nint, nint, byte*, int> XESetWireToEvent(
        nint display, int message, delegate* unmanaged[Cdecl]<nint, nint, byte*, int> read);
}
