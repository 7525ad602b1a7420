using System.Numerics;

namespace Quenvar.Engine;

/// <summary>The parts of a figure that can glow by themselves.</summary>
public enum GlowSlot { Armor, Face, Weapon }

/// <summary>A coloured light on a surface: bands that travel over it, a bright rim, and an outline in its colour.</summary>
/// <param name="Strength">0 for no effect, 1 for the full one.</param>
/// <param name="Fill">How much the bands cover the surface.</param>
/// <param name="RimPower">The higher, the thinner the rim.</param>
/// <param name="Phase">How far the bands have travelled, in bands.</param>
/// <param name="IsVertical">The bands travel upwards, not sideways.</param>
public readonly record struct SurfaceGlow(
    Vector3 Color, float Strength, float Fill, float RimPower, float RimBrightness, float Phase, bool IsVertical)
{
    /// <summary>This glow with another one laid over it.</summary>
    /// <param name="share">0 for this one alone, 1 for the other alone.</param>
    public SurfaceGlow Under(in SurfaceGlow top, float share)
    {
        var (own, other) = (Strength * (1 - share), top.Strength * share);
        if (other <= 0)
            return this with { Strength = own };
        var part = other / (own + other);
        return (part < .5f ? this : top) with
        {
            Color = Vector3.Lerp(Color, top.Color, part), Strength = own + other, Fill = float.Lerp(Fill, top.Fill, part),
            RimPower = float.Lerp(RimPower, top.RimPower, part), RimBrightness = float.Lerp(RimBrightness, top.RimBrightness, part),
        };
    }
}

/// <summary>A fire or a lamp that lights the scenery around it and casts no shadow.</summary>
public readonly record struct FakeLight(Vector3 Position, Vector3 Color)
{
    /// <summary>The maximum that the shader supports.</summary>
    public const int MaxCount = 4;
}
