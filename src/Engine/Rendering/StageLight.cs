using System.Numerics;

namespace Quenvar.Engine;

/// <summary>A warm key light, ambient light from sky and ground, a coloured rim light from behind, and fog. Linear colours.</summary>
public sealed record StageLight
{
    /// <summary>The direction towards the light.</summary>
    public Vector3 KeyDir { get; init; } = new(-.34f, .84f, .46f);
    public Vector3 Key { get; init; } = new(2.35f, 1.95f, 1.6f);
    public Vector3 Sky { get; init; } = new(.4f, .42f, .62f);
    public Vector3 Ground { get; init; } = new(.28f, .2f, .24f);
    public Vector3 RimDir { get; init; } = new(.1f, .55f, -.8f);
    public Vector3 Rim { get; init; } = new(2.2f, 1.5f, 1.1f);

    /// <summary>As written in hex: fog comes after the tone curve.</summary>
    public Color Fog { get; init; } = new(0x3E, 0x3A, 0x54);
    public float FogDensity { get; init; } = .1f;
    public float FogStart { get; init; } = 8.5f;
    public float Exposure { get; init; } = 1.15f;
    public float Saturation { get; init; } = 1.12f;

    /// <summary>Multiplies the finished colour of the floor and of the scenery behind the fighters, who stand out against it.</summary>
    public Vector3 SceneryShade { get; init; } = Vector3.One;
}
