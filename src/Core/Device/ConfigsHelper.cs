using Quenvar.Json;

namespace Quenvar.Configs;

/// <summary>Settings that may differ from region to region.</summary>
public static class ConfigsHelper
{
    /// <summary>The region's own settings, or those of the default region.</summary>
    public static T? GetEnvironmentConfig<T>(string region, string configName) where T : class
    {
        var path = PathOf(region, configName);
        if (!ContentFiles.IsExist(path))
            path = PathOf("Default", configName);
        return Check.That(ContentFiles.IsExist(path), $"{configName} doesn't exist!")
            ? AuthoredFile.Read<T>(ContentFiles.PathOf(path)) : null;
    }

    static string PathOf(string region, string configName) => $"Config/Regions/{region}/live/{configName}.json";
}
