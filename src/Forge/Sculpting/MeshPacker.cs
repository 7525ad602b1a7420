/*
 * Concatenates the vertex data of several surfaces and shifts their triangle indices to match.
 * Each list is built in the order of the parts, so entry n of each describes the same vertex,
 * provided that a surface has as many normals, colors and other values as positions.
 */
using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>Joins surfaces of different materials into one mesh in the format of the graphics card.</summary>
public static class MeshPacker
{
    public const int MaxVertices = ushort.MaxValue;

    public static MeshData Pack(IReadOnlyCollection<(Surface Surface, Vector4 Material)> parts)
    {
        var count = parts.Sum(part => part.Surface.Positions.Length);
        // Indices are stored in 16 bits, so the count is checked before the casts below could
        // wrap.
        Check.That(count <= MaxVertices, $"A mesh has {count} vertices, {MaxVertices} is the most");
        var triangles = new List<ushort>(parts.Sum(part => part.Surface.Triangles.Length));
        var first = 0;
        foreach (var (surface, _) in parts)
        {
            // Triangles count from 0 within their own surface. After a first part of 100 vertices,
            // vertex 0 of the second becomes 100.
            foreach (var vertex in surface.Triangles)
                triangles.Add((ushort)(first + vertex));
            first += surface.Positions.Length;
        }
        return new()
        {
            Positions = [.. parts.SelectMany(part => part.Surface.Positions)],
            Normals = [.. parts.SelectMany(part => part.Surface.Normals)],
            Colors = [.. parts.SelectMany(part => part.Surface.Colors)
                .SelectMany(color => (byte[])[Pixels.Level(color.X), Pixels.Level(color.Y), Pixels.Level(color.Z), 255])],
            Materials = [.. parts.SelectMany(part => Enumerable.Repeat(part.Material, part.Surface.Positions.Length))],
            Coordinates = [.. parts.SelectMany(part => part.Surface.Openness).Select(open => new Vector2(open, 0))],
            Bones = [.. parts.SelectMany(part => part.Surface.Bones).SelectMany(bones => (byte[])[bones.A, bones.B, bones.C, 0])],
            Weights = [.. parts.SelectMany(part => part.Surface.Weights).Select(weights => new Vector4(weights, 0))],
            Triangles = [.. triangles],
        };
    }
}
