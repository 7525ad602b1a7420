/*
 * Checks the search for the closest region with made-up times: an address that is a number answers
 * with it, any other fails. Disabled regions are left out, even the one with the best time of 1.
 */
using Quenvar.Framework;

namespace Quenvar.Tests;

public class RegionTests
{
    [Fact]
    public void The_closest_region_is_found_once_and_remembered()
    {
        using var test = new TestWorld();
        var mapping = test.World.Create("Regions").Add<RegionalMapping>();
        mapping.Regions = [new("gone", "gone"), new("far", "90"), new("near", "20"), new("off", "1", Enabled: false)];
        mapping.Measure = region => int.TryParse(region.RegionAddress, out var time)
            ? Task.FromResult((long)time) : Task.FromException<long>(new IOException());
        List<string> found = [];
        // No region answers: the first is taken, and the next search measures again.
        var regions = mapping.Regions;
        mapping.Regions = [new("silent", "?"), new("dead", "?")];
        mapping.FindClosestRegion(found.Add);
        test.Run(0.3f);
        mapping.Regions = regions;
        mapping.FindClosestRegion(found.Add);
        test.Run(0.3f);
        // The region found before is answered at once, without a Run and although it is no longer
        // in the list.
        mapping.Regions = [new("other", "")];
        mapping.FindClosestRegion(found.Add);
        Assert.Equal(["silent", "near", "near"], found);
    }
}
