using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>A finished arena. The fighters stand around its middle; the camera looks along -z.</summary>
public sealed record Arena(ArenaRecord Record, ImageData Sky, ImageData Floor, ImageData Ground, IReadOnlyList<ArenaProp> Props)
{
    public ArenaLook Look => Record.Look;

    const float SkyRadius = 60, SkyWidth = 2.6f;
    const float FloorRadius = 5.9f, GroundHeight = -.32f, GroundTile = 10;

    /// <summary>A wide, curved strip behind everything else.</summary>
    public static MeshData SkyMesh { get; } = Grid(24, 1, (u, v) =>
    {
        var inPicture = float.Lerp(SkyPainter.Lowest, 1, v);
        return (SkyPlace(u, inPicture), new(u, 1 - inPicture));
    }, 0);

    /// <summary>The round floor under the fighters; its picture spans <see cref="FloorPainter.Width"/>.</summary>
    public static MeshData FloorMesh { get; } = Grid(72, 1, (u, v) =>
    {
        var (sin, cos) = MathF.SinCos(u * MathF.Tau);
        var at = new Vector2(cos, sin) * v * FloorRadius;
        return (new(at.X, 0, at.Y), at / FloorPainter.Width + new Vector2(.5f));
    }, .3f);

    /// <summary>The land around the floor, a little lower. Below the floor it is open for what a wet one reflects.</summary>
    public static MeshData GroundMesh { get; } = Land(5.7f);

    /// <summary>The land with the area below the floor, which shows at the edge of a floor without reflections.</summary>
    public static MeshData ClosedGroundMesh { get; } = Land(0);

    static MeshData Land(float from) => Grid(48, 5, (u, v) =>
    {
        var (sin, cos) = MathF.SinCos(u * MathF.Tau);
        var at = new Vector2(cos, sin) * float.Lerp(from, 58, v * v);
        return (new(at.X, GroundHeight, at.Y), at / GroundTile);
    }, .9f);

    /// <summary>The position in space of a point of the sky's picture, given from its lower left corner.</summary>
    public static Vector3 SkyPlace(float u, float v)
    {
        var (sin, cos) = MathF.SinCos((u - .5f) * SkyWidth);
        return new(SkyRadius * sin, SkyPainter.Metres(v), -SkyRadius * cos);
    }

    static MeshData Grid(int columns, int rows, Func<float, float, (Vector3 Position, Vector2 Coordinate)> at, float gloss)
    {
        var points = new List<(Vector3 Position, Vector2 Coordinate)>();
        var triangles = new List<ushort>();
        for (var row = 0; row <= rows; row++)
            for (var column = 0; column <= columns; column++)
            {
                points.Add(at(column / (float)columns, row / (float)rows));
                if (row == rows || column == columns)
                    continue;
                int corner = points.Count - 1, above = corner + columns + 1;
                int[] square = [corner, corner + 1, above, above, corner + 1, above + 1];
                triangles.AddRange(square.Select(index => (ushort)index));
            }
        return new()
        {
            Positions = [.. points.Select(point => point.Position)],
            Normals = [.. points.Select(_ => Vector3.UnitY)],
            Colors = [.. Enumerable.Repeat((byte)255, points.Count * 4)],
            Materials = [.. points.Select(_ => new Vector4(0, gloss, 0, 0))],
            Coordinates = [.. points.Select(point => point.Coordinate)],
            Triangles = [.. triangles],
        };
    }
}

/// <summary>A prop at its place; several props may share their meshes.</summary>
/// <param name="Spin">For wheels: the rotation about their own z axis, in radians per second.</param>
/// <param name="Swing">For hanging props: the largest angle to each side of their swing about the z axis, in radians.</param>
/// <param name="Wave">For cloth: how far it waves for each metre of its length.</param>
public sealed record ArenaProp(MeshData[] Meshes, Matrix4x4 Place, float Spin = 0, float Swing = 0, float Wave = 0)
{
    public bool IsMoving => Spin != 0 || Swing != 0 || Wave != 0;
}
