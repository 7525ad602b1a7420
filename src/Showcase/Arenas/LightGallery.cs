/*
 * Shows a row of balls, each with its own colour and material, on a flat ground while the camera
 * sways in front of them. OnWake builds the meshes with Ball and Ground and hands the finished
 * stage to World. OnFrame then moves the camera of that stage, so it relies on OnWake having run.
 */
using Quenvar.Media;

namespace Quenvar.Lirra.Showcase;

/// <summary>Balls of the materials that figures are made of, in the light of the studio.</summary>
[GalleryEntry("light")]
sealed class LightGallery : Component
{
    static readonly (string Color, Vector4 Material)[] balls =
    [
        ("B0603A", new(0, .12f, 0, 0)), ("C98A62", new(0, .25f, 0, 1)), ("6B4028", new(0, .35f, 0, 0)), ("8FA6D8", new(.95f, .85f, 0, 0)),
        ("F0BE50", new(.95f, .75f, 0, 0)), ("3078B0", new(.25f, .7f, 0, 0)), ("FFB060", new(0, .9f, 1, 0)),
    ];

    protected override void OnWake()
    {
        var stage = new Stage { Background = new(0x3E, 0x3A, 0x54), HasVignette = true };
        for (var i = 0; i < balls.Length; i++)
            stage.Models.Add(new(ModelRole.Fighter, new ModelPart(Ball(balls[i].Color, balls[i].Material)))
            {
                // Subtracting 3 centres the seven balls at x = -3 to 3, so it must change with
                // their number. The lift equals the scaled radius, which rests them on the ground
                // at height 0.
                Place = Matrix4x4.CreateScale(.45f) * Matrix4x4.CreateTranslation(i - 3, .45f, 0),
            });
        stage.Models.Add(new(ModelRole.Floor, new ModelPart(Ground())));
        stage.Camera.Target = new(0, .8f, 0);
        World.Stage = stage;
    }

    protected override void OnFrame()
    {
        // One sway takes about 15.7 seconds, with x between -2.5 and 2.5 and z between 5 and 7.
        var (sin, cos) = Math.SinCos(Clock.Time * .4);
        World.Stage!.Camera.Position = new((float)sin * 2.5f, 1.6f, 6 + (float)cos);
    }

    /// <summary>
    /// Makes a sphere of radius 1 around the origin, so a point is also its own normal. The grid
    /// has 41 * 81 = 3321 points, which fits the ushort indices; a much finer one would overflow
    /// them.
    /// </summary>
    static MeshData Ball(string hex, Vector4 material)
    {
        Color.TryParse(hex, out var color);
        const int Rows = 40, Columns = 80;
        List<Vector3> points = [];
        List<ushort> triangles = [];
        for (var row = 0; row <= Rows; row++)
            for (var column = 0; column <= Columns; column++)
            {
                // Row 0 is the bottom pole, row 20 the equator with radius 1, and row 40 the top.
                var (height, radius) = MathF.SinCos((row / (float)Rows - .5f) * MathF.PI);
                var (z, x) = MathF.SinCos(column * MathF.Tau / Columns);
                points.Add(new(x * radius, height, z * radius));
                // The last row and column only close the grid, so no square starts there. Column
                // 80 repeats the place of column 0.
                if (row == Rows || column == Columns)
                    continue;
                // A row holds 81 points: row 1, column 0 is corner 81, and the point above it is
                // 162.
                int corner = row * (Columns + 1) + column, above = corner + Columns + 1;
                triangles.AddRange(
                    [(ushort)corner, (ushort)above, (ushort)(corner + 1), (ushort)(corner + 1), (ushort)above, (ushort)(above + 1)]);
            }
        return new()
        {
            Positions = [.. points],
            Normals = [.. points],
            Colors = [.. points.SelectMany(_ => (byte[])[color.R, color.G, color.B, color.A])],
            Materials = [.. points.Select(_ => material)],
            Triangles = [.. triangles],
        };
    }

    internal static MeshData Ground() => new()
    {
        Positions = [new(-30, 0, 12), new(30, 0, 12), new(30, 0, -30), new(-30, 0, -30)],
        Normals = [Vector3.UnitY, Vector3.UnitY, Vector3.UnitY, Vector3.UnitY],
        Colors = [0x3E, 0x38, 0x50, 255, 0x3E, 0x38, 0x50, 255, 0x3E, 0x38, 0x50, 255, 0x3E, 0x38, 0x50, 255],
        Materials = [new(0, .1f, 0, 0), new(0, .1f, 0, 0), new(0, .1f, 0, 0), new(0, .1f, 0, 0)],
        Triangles = [0, 1, 2, 0, 2, 3],
    };
}
