/*
 * Checks numeric helpers against values worked out by hand, or against bounds where chance or
 * noise is involved.
 */
using System.Numerics;
using Quenvar.Numerics;

namespace Quenvar.Tests;

public class MathTests
{
    [Fact]
    public void The_average_weighs_all_samples_but_the_oldest()
    {
        var filter = new WeightedAverageFilter(3, 0.5f);
        foreach (var sample in new[] { 10, 20, 30 })
            filter.AddSample(sample);
        // The newest sample weighs 1 and the one before it 0.5: (30 + 20 * 0.5) / 1.5 = 26.67.
        // Reset leaves this value standing until the next sample comes.
        Assert.Equal(26.67f, filter.GetValue(), 0.01f);
        filter.Reset(100);
        Assert.Equal(26.67f, filter.GetValue(), 0.01f);
        filter.AddSample(100);
        Assert.Equal(100, filter.GetValue());
    }

    [Fact]
    public void Draws_follow_the_weights()
    {
        int[] weights = [0, 2, 3];
        int[] drawn = [0, 0, 0];
        for (var i = 0; i < 4000; i++)
            drawn[RandomUtils.WeightedRandom([0, 1, 2], item => weights[item], new Random(i))]++;
        Assert.Equal(0, drawn[0]);
        // Weight 2 of 5 makes 1600 of 4000 draws likely. The seeds are fixed, so the count doesn't
        // vary between runs.
        Assert.InRange(drawn[1], 1450, 1750);
        Assert.Null(RandomUtils.WeightedRandom(["a"], _ => 0));
        Assert.Equal(7, Enumerable.Range(0, 1000).Select(_ => RandomUtils.GetRandomEnumValue<DayOfWeek>()).Distinct().Count());
    }

    [Fact]
    public void Curves_go_where_their_points_pull_them()
    {
        Assert.Equal(new(1, 1, 0), new QuadraticBezierCurve(Vector3.Zero, new(2, 0, 0), new(1, 2, 0)).CalculateBezierPoint(0.5f));
        // The last two arguments are offsets from their end points. The control points are thus
        // (0, 1) and (2, 1), which gives x = 0.75 + 0.25 and y = 0.375 * 2.
        Assert.Equal(new(1, 0.75f, 0),
            new CubicBezierCurve(Vector3.Zero, new(2, 0, 0), Vector3.UnitY, Vector3.UnitY).CalculateBezierPoint(0.5f));
        Assert.Equal(2, new Parabola(2, 90).GetPos(2).Y, 0.001f);
    }

    [Fact]
    public void The_wobble_stays_small_and_smooth()
    {
        for (var t = 0f; t < 50; t += 0.01f)
        {
            var noise = MathHelper.SimplePerlinNoise(t);
            // Just above the square root of 3, the length of a vector whose three parts are all 1.
            Assert.InRange(noise.Length(), 0, 1.74f);
            Assert.InRange((MathHelper.SimplePerlinNoise(t + 0.01f) - noise).Length(), 0, 0.1f);
        }
    }
}
