using System.Globalization;
using System.Runtime.InteropServices;
using Quenvar.Engine;

namespace Quenvar.Lirra.Desktop;

/// <summary>Reads information about the machine from the system. Needs an open window.</summary>
static partial class Hardware
{
    const uint Renderer = 0x1F01;

    /// <summary>In kilobytes; only some drivers know this query.</summary>
    const uint DedicatedVideoMemory = 0x9047;

    static readonly string[] softwareRenderers = ["llvmpipe", "softpipe", "swrast"];

    public static DeviceInfo Device => field ??= OperatingSystem.IsLinux() ? Read() : new();

    static DeviceInfo Read()
    {
        var name = Marshal.PtrToStringUTF8(glGetString(Renderer)) ?? "";
        var isSoftware = softwareRenderers.Any(renderer => name.Contains(renderer, StringComparison.OrdinalIgnoreCase));
        var graphicsMemory = isSoftware ? 0 : ReadGraphicsMemory();
        return new()
        {
            Model = ReadLine("/sys/class/dmi/id/product_name") is { Length: > 0 } model ? model : "Desktop",
            GraphicsMemoryMB = graphicsMemory, ProcessorMHz = ReadProcessorSpeed(),
        };
    }

    static int? ReadGraphicsMemory()
    {
        var kilobytes = 0;
        glGetIntegerv(DedicatedVideoMemory, ref kilobytes);
        // Clears the error of a driver that does not know the query.
        _ = glGetError();
        return kilobytes > 0 ? kilobytes >> 10 : (int?)(ReadNumber("/sys/class/drm/card0/device/mem_info_vram_total") / (1 << 20));
    }

    /// <summary>Virtual machines report no maximum speed, so their current speed is used, which does not vary.</summary>
    static int? ReadProcessorSpeed() =>
        (int?)(ReadNumber("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq") / 1000 ?? ReadNumber("/proc/cpuinfo", "cpu MHz"));

    /// <summary>Reads the number at the end of the first line that begins with a label.</summary>
    static double? ReadNumber(string file, string label = "") =>
        double.TryParse(ReadLine(file, label)?.Split(':')[^1], CultureInfo.InvariantCulture, out var number) ? number : null;

    static string? ReadLine(string file, string label = "")
    {
        try
        {
            return File.ReadLines(file).FirstOrDefault(line => line.StartsWith(label, StringComparison.Ordinal))?.Trim();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    [LibraryImport("libGL.so.1")]
    private static partial nint glGetString(uint name);

    [LibraryImport("libGL.so.1")]
    private static partial void glGetIntegerv(uint name, ref int value);

    [LibraryImport("libGL.so.1")]
    private static partial uint glGetError();
}
