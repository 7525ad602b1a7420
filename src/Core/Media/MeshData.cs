using System.Numerics;

namespace Quenvar.Media;

/// <summary>
/// A skinned surface as the graphics card takes it, at most 65,535 vertices. Metres, y up, right-handed.
/// </summary>
public sealed class MeshData
{
    public Vector3[] Positions { get; init; } = [];
    public Vector3[] Normals { get; init; } = [];

    /// <summary>Red, green, blue and alpha for each vertex, as written in hex.</summary>
    public byte[] Colors { get; init; } = [];

    /// <summary>Metal, gloss, glow and skin for each vertex.</summary>
    public Vector4[] Materials { get; init; } = [];

    /// <summary>Baked occlusion in x; pictures that need coordinates use both.</summary>
    public Vector2[] Coordinates { get; init; } = [];

    /// <summary>Four bones for each vertex; empty when the mesh is rigid.</summary>
    public byte[] Bones { get; init; } = [];
    public Vector4[] Weights { get; init; } = [];

    public ushort[] Triangles { get; init; } = [];

    /// <summary>The same surface with its vertices at other positions.</summary>
    public MeshData With(Vector3[] positions) => With(positions, Colors);

    /// <summary>The same surface in other colours.</summary>
    public MeshData With(byte[] colors) => With(Positions, colors);

    MeshData With(Vector3[] positions, byte[] colors) => new()
    {
        Positions = positions,
        Normals = Normals,
        Colors = colors,
        Materials = Materials,
        Coordinates = Coordinates,
        Bones = Bones,
        Weights = Weights,
        Triangles = Triangles,
    };
}
