using System.Runtime.InteropServices;

namespace Quenvar.Engine;

/// <summary>The machine under the game. What cannot be asked for keeps a value that a middling machine would have.</summary>
public sealed record DeviceInfo
{
    public string Model { get; init; } = "Desktop";
    public string Name { get; init; } = Environment.MachineName;
    public string Type { get; init; } = "Desktop";
    public string OperatingSystem { get; init; } = RuntimeInformation.OSDescription;
    public string GraphicsDevice { get; init; } = "";
    public int GraphicsMemoryMB { get; init; } = 2048;
    public int MemoryMB { get; init; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
    public int ProcessorCount { get; init; } = Environment.ProcessorCount;
    public int ProcessorMHz { get; init; } = 2400;
    public float BatteryLevel { get; init; } = 1;
    public string Network { get; init; } = "WIFI";
}
