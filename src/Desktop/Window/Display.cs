using System.Runtime.InteropServices;

namespace Quenvar.Lirra.Desktop;

/// <summary>Checks for a screen before the window is opened, which would kill the process without one.</summary>
static partial class Display
{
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

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);
}
