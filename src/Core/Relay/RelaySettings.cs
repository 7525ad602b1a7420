using System.Globalization;

namespace Quenvar.Relay;

/// <summary>The relay's address and settings, read from the remote configuration.</summary>
public sealed record RelaySettings
{
    /// <summary>The region of a relay that stands alone.</summary>
    public const string NoRegion = "none";

    public string Address { get; init; } = "";

    /// <summary>Empty for the usual one: 7530 with <see cref="TCP"/>, else 7531.</summary>
    public string Port { get; init; } = "";
    public bool TCP { get; init; }
    public string AppID { get; init; } = "";
    public string PreferredRegion { get; init; } = "";
    public bool UseBestRegion { get; init; }

    /// <summary>The addresses by which the relay is reached from each region, with their ports.</summary>
    public Dictionary<string, string> Regions { get; init; } = [];

    /// <summary>Names of regions, separated by commas.</summary>
    public string EnabledRegions { get; init; } = "";
    public bool SaveBestRegion { get; init; }

    /// <summary>In seconds.</summary>
    public float ConnectTimeout { get; init; }
    public float LockstepInputDelay { get; init; }
    public int SyncWindowDropDelay { get; init; }

    /// <summary>The enabled regions; unknown names are skipped, and without any known one all are enabled.</summary>
    public RelayRegions GetEnabledRegions()
    {
        var enabled = EnabledRegions.Split(',', StringSplitOptions.TrimEntries)
            .Aggregate(default(RelayRegions), (all, name) =>
                all | (Enum.TryParse<RelayRegions>(name, true, out var region) ? region & RelayRegions.All : 0));
        return enabled == 0 ? RelayRegions.All : enabled;
    }

    public bool IsEnabled(string name) => Enum.TryParse<RelayRegions>(name, true, out var region) && GetEnabledRegions().HasFlag(region);

    /// <summary>An unknown region leads to the relay's own address.</summary>
    public (string Host, int Port) GetAddress(string region)
    {
        if (!Regions.TryGetValue(region, out var address))
            return (Address, GetPort());
        var host = address.Split(':');
        return (host[0], host.Length > 1 ? int.Parse(host[1], CultureInfo.InvariantCulture) : GetPort());
    }

    public int GetPort() => Port == "" ? TCP ? 7530 : 7531 : int.Parse(Port, CultureInfo.InvariantCulture);
}

/// <summary>The regions of relays. The game server gets their names in lower case.</summary>
[Flags]
public enum RelayRegions
{
    Eu = 1, Us = 2, Asia = 4, Jp = 8, Au = 16, Usw = 32, Sa = 64, Cae = 128, Kr = 256, In = 512, Ru = 1024, Rue = 2048, All = 4095,
}
