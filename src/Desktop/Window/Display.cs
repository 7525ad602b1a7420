using System.Runtime.InteropServices;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>Checks for a screen before the window is opened, which would kill the process without one, and fills it on F11.</summary>
static partial class Display
{
    const int ClientMessage = 33, Toggled = 2;
    const nint ToWindowManager = 0x180000;

    public static bool IsAvailable
    {
        get
        {
            if (!OperatingSystem.IsLinux())
                return true;
            try
            {
                // Never closed: a virtual screen resets itself when its only client disconnects, and rejects others meanwhile.
                return XOpenDisplay(null) != 0;
            }
            catch (DllNotFoundException)
            {
                return false;
            }
        }
    }

    /// <summary>A machine without a desktop may lack this library, which Skia needs.</summary>
    public static bool HasFontconfig => !OperatingSystem.IsLinux() || NativeLibrary.TryLoad("libfontconfig.so.1", out _);

    /// <summary>Prints a message and returns false without fontconfig.</summary>
    public static bool CanPaint()
    {
        if (HasFontconfig)
            return true;
        Console.Error.WriteLine("Lirra needs fontconfig, and found none. On Debian, install libfontconfig1.");
        return false;
    }

    /// <summary>Fills the screen with the focused window, or gives it back its old place and size.</summary>
    public static void ToggleFullScreen()
    {
        if (OperatingSystem.IsLinux() && AskWindowManager())
            return;
        Raylib.ToggleBorderlessWindowed();
        // Otherwise the window would stay above the one that the player changes to.
        Raylib.ClearWindowState(ConfigFlags.TopmostWindow);
    }

    /// <summary>
    /// Returns false if no window manager has registered itself; some obey all the same. Raylib only enlarges the window: some window
    /// managers would cut it off at their panel, and others would never let it shrink again.
    /// </summary>
    static bool AskWindowManager()
    {
        if (XOpenDisplay(null) is not (var display and not 0))
            return false;
        _ = XGetInputFocus(display, out var window, out _);
        // An XClientMessageEvent, which ends with five values.
        nint[] message =
        [
            ClientMessage, 0, 0, display, window, XInternAtom(display, "_NET_WM_STATE", 0), 32,
            Toggled, XInternAtom(display, "_NET_WM_STATE_FULLSCREEN", 0), 0, 0, 0,
        ];
        _ = XSendEvent(display, XDefaultRootWindow(display), 0, ToWindowManager, message);
        var isManaged = XGetSelectionOwner(display, XInternAtom(display, "WM_S0", 0)) != 0;
        _ = XCloseDisplay(display);
        return isManaged;
    }

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XGetInputFocus(nint display, out nint window, out int revertTo);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XInternAtom(nint display, string name, int onlyIfExists);

    [LibraryImport("libX11.so.6")]
    private static partial nint XDefaultRootWindow(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial nint XGetSelectionOwner(nint display, nint selection);

    [LibraryImport("libX11.so.6")]
    private static partial int XSendEvent(nint display, nint window, int propagates, nint mask, nint[] message);
}
