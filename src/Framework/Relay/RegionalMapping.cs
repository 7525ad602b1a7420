using System.Collections;
using Quenvar.Backend;
using Quenvar.Engine;

namespace Quenvar.Framework;

/// <summary>A region, with the address of its relay.</summary>
public sealed record Region(string Name, string RegionAddress, int Port = 0, bool Enabled = true);

/// <summary>Finds the closest region once, and stores it.</summary>
public sealed class RegionalMapping : Component
{
    const string CurrentRegionKey = "currentRegionKey";

    public IReadOnlyList<Region> Regions { get; set; } = [];

    /// <summary>Returns the round trip to a region's relay, in milliseconds.</summary>
    public Func<Region, Task<long>> Measure { get; set; } = region => Task.Run(() => Ping.RunPing(region.RegionAddress, region.Port));

    public void FindClosestRegion(Action<string> found)
    {
        if (Preferences.GetString(CurrentRegionKey) is { Length: > 0 } known)
            found(known);
        else
            StartRoutine(PingRegions(found));
    }

    IEnumerator PingRegions(Action<string> found)
    {
        var enabled = Regions.Where(region => region.Enabled).ToArray();
        if (!Check.That(enabled.Length > 0, "Region count must be greater than 0!"))
            yield break;
        // A single region needs no ping.
        var pings = enabled.Select(region => enabled.Length == 1 ? Task.FromResult(0L) : Measure(region)).ToArray();
        yield return Wait.Until(() => pings.All(ping => ping.IsCompleted));
        var (closest, time) = enabled.Zip(pings, (region, ping) => (region.Name, GetTime(ping))).MinBy(region => region.Item2);
        EngineLog.Info($"Closest region: {closest}");
        // Without any reply the choice is a guess, and is tried again next time.
        if (time < int.MaxValue)
            Preferences.SetString(CurrentRegionKey, closest);
        found(closest);
    }

    /// <summary>The next search pings again.</summary>
    public static void Forget() => Preferences.DeleteKey(CurrentRegionKey);

    /// <summary>An unreachable region counts as the furthest.</summary>
    static long GetTime(Task<long> ping) => ping.IsCompletedSuccessfully ? Math.Min(ping.Result, int.MaxValue) : int.MaxValue;
}
