using System.Reflection;

namespace Quenvar.Build;

/// <summary>Which build runs: the compiler stamps version and commit into the program.</summary>
public static class BuildInfo
{
    static readonly string[] version = (typeof(BuildInfo).Assembly
        .GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion ?? "").Split('+', 2);

    public static string GetBuildNumber() => version[0];

    /// <summary>Empty for a build outside version control.</summary>
    public static string GetCommitHash() => version.Length > 1 ? version[1] : "";
}
