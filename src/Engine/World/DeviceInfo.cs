using System.Runtime.InteropServices;

namespace Quenvar.Engine;

/// <summary>What is known about the machine. A figure that the system does not report is null.</summary>
public sealed record DeviceInfo
{
    public string Model { get; init; } = "Desktop";
    public string Name { get; init; } = Environment.MachineName;
    public string Type { get; init; } = "Desktop";
    public string OperatingSystem { get; init; } = RuntimeInformation.OSDescription;
    public string GraphicsDevice { get; init; } = "";
    public int? GraphicsMemoryMB { get; init; }
    public int MemoryMB { get; init; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
    public int ProcessorCount { get; init; } = Environment.ProcessorCount;
    public int? ProcessorMHz { get; init; }
    public float BatteryLevel { get; init; } = 1;
    public string Network { get; init; } = "WIFI";
}
