using System.Runtime.InteropServices;

namespace Quenvar.Lirra.Desktop;

/// <summary>Asks for a screen before the window does: without one, opening a window would kill the process.</summary>
static partial class Display
{
    public static bool IsThere
    {
        get
        {
            if (!OperatingSystem.IsLinux())
                return true;
            try
            {
                var display = XOpenDisplay(null);
                if (display == 0)
                    return false;
                _ = XCloseDisplay(display);
                return true;
            }
            catch (DllNotFoundException)
            {
                return false;
            }
        }
    }

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);
}
