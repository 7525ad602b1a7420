namespace Quenvar.Relay;

/// <summary>Where fighters meet, as the remote configuration tells it.</summary>
public sealed record RelaySettings
{
    public string Address { get; init; } = "";

    /// <summary>Empty for the usual one: 7530 with <see cref="TCP"/>, else 7531.</summary>
    public string Port { get; init; } = "";
    public bool TCP { get; init; }
    public string AppID { get; init; } = "";
    public string PreferredRegion { get; init; } = "";
    public bool UseBestRegion { get; init; }

    /// <summary>Names of regions, separated by commas.</summary>
    public string EnabledRegions { get; init; } = "";
    public bool SaveBestRegion { get; init; }

    /// <summary>In seconds.</summary>
    public float ConnectTimeout { get; init; }
    public float LockstepInputDelay { get; init; }
    public int SyncWindowDropDelay { get; init; }
}
