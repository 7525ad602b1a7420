using System.Reflection;

namespace Quenvar.Build;

/// <summary>Which build runs: the compiler stamps version and commit into the program.</summary>
public static class BuildInfo
{
    static readonly Assembly program = Assembly.GetEntryAssembly() ?? typeof(BuildInfo).Assembly;
    static readonly string[] version =
        (program.GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion ?? "").Split('+', 2);

    /// <summary>A hash of the rules and the protocol, which the build stamps into the program. Tests and benchmarks have none.</summary>
    static readonly string number = program.GetCustomAttributes<AssemblyMetadataAttribute>()
        .FirstOrDefault(stamp => stamp.Key == "RulesStamp") is { } rules ? $"{version[0]}-{rules.Value}" : version[0];

    /// <summary>Such as "1.0.0-3fa81c07". Only builds of one number can play together, or watch each other's replays.</summary>
    public static string GetBuildNumber() => number;

    /// <summary>Empty for a build outside version control.</summary>
    public static string GetCommitHash() => version.Length > 1 ? version[1] : "";
}
