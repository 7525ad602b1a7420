using System.Net.NetworkInformation;
using System.Runtime.InteropServices;
using Quenvar.ErrorTracker;

namespace Quenvar.Engine;

/// <summary>What is known about the machine. A figure that the system does not report is null.</summary>
public sealed record DeviceInfo
{
    public string Model { get; init; } = "Desktop";
    public string Name { get; init; } = Environment.MachineName;
    public string Type { get; init; } = "Desktop";
    public string OperatingSystem { get; init; } = RuntimeInformation.OSDescription;
    public int? GraphicsMemoryMB { get; init; }
    public int MemoryMB { get; init; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
    public int ProcessorCount { get; init; } = Environment.ProcessorCount;
    public int? ProcessorMHz { get; init; }
    public float BatteryLevel { get; init; } = 1;

    /// <summary>Whether a local network leads to the internet; false for a mobile connection, or for none.</summary>
    public bool HasLocalNetwork => NetworkInterface.GetAllNetworkInterfaces().Any(network => network is
    {
        OperationalStatus: OperationalStatus.Up,
        NetworkInterfaceType: NetworkInterfaceType.Ethernet or NetworkInterfaceType.GigabitEthernet or NetworkInterfaceType.Wireless80211,
    } && network.GetIPProperties().GatewayAddresses.Count > 0);

    /// <summary>A line for each figure that an error report names.</summary>
    public string Describe() => $"""
        Device Model {Model}
        Device Name {Name}
        Device Type {Type}
        Graphic Memory Size {GraphicsMemoryMB}
        Operating System {ErrorTrackerManager.UserData.DeviceFamily} {OperatingSystem}
        System Memory Size {MemoryMB}

        """;
}
