namespace Quenvar.ErrorTracker;

/// <summary>How many error reports leave the machine, and where to.</summary>
public sealed record ErrorTrackerSettings
{
    /// <summary>Seconds in which a repeated message is not reported again; 0 reports every message.</summary>
    public float TimeBetweenDuplicate { get; init; }

    /// <summary>Seconds of a window in which at most <see cref="MessageOverDurationLimit"/> reports are sent; 0 sets no limit.</summary>
    public float MessageOverDurationTime { get; init; }
    public int MessageOverDurationLimit { get; init; }

    /// <summary>The web address that takes the reports; empty sends none.</summary>
    public string DSN { get; init; } = "";
}

/// <summary>The player, build and machine that a report names.</summary>
public sealed class ErrorTrackerUser
{
    public string? UserID { get; set; }
    public string? GameVersion { get; set; }
    public string Platform { get; set; } = Environment.OSVersion.Platform.ToString();
    public string DeviceModel { get; set; } = "";
    public string DeviceFamily { get; } =
        System.OperatingSystem.IsWindows() ? "Windows" : System.OperatingSystem.IsMacOS() ? "MacOSX" : "Linux";
    public string OperatingSystem { get; set; } = System.Runtime.InteropServices.RuntimeInformation.OSDescription;
    public string BuildNumber { get; } = Build.BuildInfo.GetBuildNumber();
    public string CommitHash { get; } = Build.BuildInfo.GetCommitHash();

    /// <summary>Further details, such as what the game was doing. Read and written on any thread.</summary>
    public System.Collections.Concurrent.ConcurrentDictionary<string, string> Extra { get; set; } = [];
}

/// <summary>Receives errors, to pass them on.</summary>
public abstract class ErrorTrackerBase
{
    /// <summary>Called on whichever thread failed.</summary>
    public abstract void Log(string message, string stackTrace, EngineLogType type);
}
