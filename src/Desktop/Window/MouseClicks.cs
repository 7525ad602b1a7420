using System.Collections.Concurrent;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// The presses and releases of the left mouse button, with their places. Raylib only reports the state at the start of a frame. After
/// a long frame it misses a click that began and ended meanwhile, and places others where the mouse is by now.
/// </summary>
static unsafe partial class MouseClicks
{
    const int ButtonPress = 4, ButtonRelease = 5, LeftButton = 1;

    /// <summary>Messages of Windows, and the index of a window's procedure among its values.</summary>
    const int LeftButtonDown = 0x201, LeftButtonUp = 0x202, FocusLost = 8, WindowProcedure = -4;

    static readonly ConcurrentQueue<(bool IsPress, Vector2 Place)> received = [];
    static delegate* unmanaged[Cdecl]<nint, nint, byte*, int> readPress, readRelease;
    static nint windowProcedure;
    static bool isWatching;

    /// <summary>Listens to the system's button events for the window that was just opened.</summary>
    public static void Watch()
    {
        try
        {
            if (OperatingSystem.IsWindows())
            {
                delegate* unmanaged<nint, uint, nint, nint, nint> read = &Read;
                windowProcedure = SetWindowLongPtrW((nint)Raylib.GetWindowHandle(), WindowProcedure, (nint)read);
                isWatching = true;
            }
            if (!OperatingSystem.IsLinux() || glXGetCurrentDisplay() is not (var display and not 0))
                return;
            readPress = XESetWireToEvent(display, ButtonPress, &Read);
            readRelease = XESetWireToEvent(display, ButtonRelease, &Read);
            isWatching = true;
        }
        catch (TypeLoadException)
        {
            // Without these libraries the state at the start of a frame has to do.
        }
    }

    /// <summary>Returns what has happened since the last call, in its order.</summary>
    public static IEnumerable<(bool IsPress, Vector2 Place)> Take()
    {
        while (received.TryDequeue(out var click))
            yield return click;
        if (isWatching)
            yield break;
        if (Raylib.IsMouseButtonPressed(MouseButton.Left))
            yield return (true, Raylib.GetMousePosition());
        if (Raylib.IsMouseButtonReleased(MouseButton.Left))
            yield return (false, Raylib.GetMousePosition());
    }

    /// <summary>Reads an event of the X protocol: its kind, the button, and at byte 24 the place in the window.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Read(nint display, nint message, byte* sent)
    {
        var isPress = (sent[0] & 0x7F) == ButtonPress;
        var place = (short*)(sent + 24);
        if (sent[1] == LeftButton)
            received.Enqueue((isPress, new(place[0], place[1])));
        return (isPress ? readPress : readRelease)(display, message, sent);
    }

    /// <summary>Reads a message of Windows. That of a button ends with the place in the window.</summary>
    [UnmanagedCallersOnly]
    static nint Read(nint window, uint message, nint keys, nint place)
    {
        if (message is LeftButtonDown or LeftButtonUp)
            received.Enqueue((message == LeftButtonDown, new((short)place, (short)(place >> 16))));
        else if (message == FocusLost)
            // The release may go to another window.
            received.Enqueue((false, Raylib.GetMousePosition()));
        return CallWindowProcW(windowProcedure, window, message, keys, place);
    }

    [LibraryImport("user32")]
    private static partial nint SetWindowLongPtrW(nint window, int index, nint value);

    [LibraryImport("user32")]
    private static partial nint CallWindowProcW(nint procedure, nint window, uint message, nint keys, nint place);

    [LibraryImport("libGL.so.1")]
    private static partial nint glXGetCurrentDisplay();

    [LibraryImport("libX11.so.6")]
    private static partial delegate* unmanaged[Cdecl]<nint, nint, byte*, int> XESetWireToEvent(
        nint display, int message, delegate* unmanaged[Cdecl]<nint, nint, byte*, int> read);
}
