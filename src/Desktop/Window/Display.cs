using System.Runtime.InteropServices;
using Quenvar.Engine;

namespace Quenvar.Lirra.Desktop;

/// <summary>Asks for a screen before the window does: without one, opening a window would kill the process.</summary>
static partial class Display
{
    const uint Renderer = 0x1F01;

    static readonly string[] software = ["llvmpipe", "softpipe", "swrast"];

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

    /// <summary>The machine as this window found it. Programs that stand in for a graphics card are known by their names.</summary>
    public static DeviceInfo Device
    {
        get
        {
            if (!OperatingSystem.IsLinux())
                return new();
            var name = Marshal.PtrToStringUTF8(glGetString(Renderer)) ?? "";
            return software.Any(program => name.Contains(program, StringComparison.OrdinalIgnoreCase))
                ? new() { GraphicsDevice = name, GraphicsMemoryMB = 0 } : new() { GraphicsDevice = name };
        }
    }

    [LibraryImport("libGL.so.1")]
    private static partial nint glGetString(uint name);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);
}
