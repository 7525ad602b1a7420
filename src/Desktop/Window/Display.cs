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
                // Never closed: a virtual screen whose only client leaves starts anew, and turns the next one away meanwhile.
                return XOpenDisplay(null) != 0;
            }
            catch (DllNotFoundException)
            {
                return false;
            }
        }
    }

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);
}
