/*
 * Makes the meshes of one prop in one of three ways, chosen by the table that holds its name.
 * Sculpt turns volumes into surfaces, weathers them and packs them into one mesh; Carve poses a
 * figure and fixes the pose in its vertices; Hang lays out a grid of cloth. The arena's look
 * supplies the colours, so the same prop differs between arenas. Build changes no field of its
 * own, and ArenaBuilder calls it for two props at a time.
 */
using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>Builds the meshes of props in the colours of an arena.</summary>
sealed class PropBuilder(ArenaLook arena, PieceReader shapes, FigureBuilder figures, MotionBook motion)
{
    /// <summary>How far the simplification may move a vertex, for a cell of 11.5 mm. Coarse, because props are seen from afar.</summary>
    const float Error = .012f;
    const int RingOfStones = 44;

    /// <summary>
    /// A name in several tables is taken as a statue first, then as a banner. Anything else must be
    /// in Props.
    /// </summary>
    public MeshData[] Build(PropFile file, string name) =>
        file.Statues.TryGetValue(name, out var statue) ? Carve(statue)
        : file.Banners.TryGetValue(name, out var banner) ? [Hang(banner)] : Sculpt(file.Props[name]);

    MeshData[] Sculpt(PropPiece[] records)
    {
        // Pieces, surfaces and records are matched by position below, so their order must stay the
        // same.
        var pieces = Array.ConvertAll(records, Read);
        var surfaces = Modeller.Build(pieces, Error);
        // Must come before the packing, since it changes the colours of the surfaces that are
        // packed.
        foreach (var (surface, record) in surfaces.Zip(records))
            Weather(surface, record);
        return [MeshPacker.Pack([.. surfaces.Zip(pieces, (surface, piece) => (surface, piece.Material.Surface))])];
    }

    Piece Read(PropPiece record)
    {
        // The steps follow the order of this list: volumes, flutes, joints, break, roughness. A
        // part that is null in the record adds no step.
        var steps = shapes.Steps(record.Volumes, record.Blend).ToList();
        if (record.Flutes is { } flutes)
            steps.Add(new GrooveStep(flutes.Count, flutes.Depth, 0, flutes.From, flutes.To));
        if (record.Joints is { } joints)
            steps.Add(new GrooveStep(RingOfStones / 2, joints.Depth, joints.Slope, float.MinValue, float.MaxValue));
        // Joints have no limits of their own, unlike flutes, which run between From and To.
        if (record.BreakAt is { } broken)
            steps.Add(new BreakStep(new(broken.At, broken.Normal), broken.Rough.X, broken.Rough.Y));
        steps.AddRange(record.Rough.Select(rough => new RoughStep(rough.X, rough.Y)));
        var color = arena.Color(record.Colour);
        // Without a second colour both are the same, which leaves the piece in one colour.
        var low = record.Low == null ? color : arena.Color(record.Low);
        var material = new Material(color, low, record.Metal, record.Gloss, record.Glow, 0);
        return new(new(steps), material, record.Cell) { Keep = record.Keep, Unevenness = record.Noise };
    }

    /// <summary>Covers surfaces that face upwards with moss or snow, and varies the colour of leaves and bark.</summary>
    void Weather(Surface surface, PropPiece record)
    {
        var moss = Material.Hex(arena.Moss);
        // Snow settles on everything, while moss spares metal and grown pieces such as leaves.
        // Both use the arena's moss colour, and glowing pieces stay bare below.
        var gathers = arena.HasSnow || record is { Grown: false, Metal: < .3f };
        for (var start = 0; start < surface.Positions.Length; start += Points.Count)
        {
            var p = Points.Load(surface.Positions, start);
            var (coarse, fine, bark) = (Noise.At(p * 3), Noise.At(p * 9), Noise.At(p * 5.5f));
            // The noise comes in blocks of Points.Count; the limit cuts off the last block when
            // the vertices do not fill it.
            for (var i = start; i < Math.Min(start + Points.Count, surface.Positions.Length); i++)
            {
                // Before the check for cover, so that glowing or bare plants vary as well.
                if (record.Grown)
                    surface.Colors[i] *= .72f + .62f * bark[i - start];
                if (!gathers || record.Glow > .3f)
                    continue;
                // With coarse noise of .5, a wall (normal Y of 0) gets nothing, a slope of .7 gets
                // .55 and a level top 1. Other noise moves the limit and frays the edge. The
                // arena's Cover then scales the result.
                var cover = Math.Clamp(2.2f * (surface.Normals[i].Y - .45f) + 1.4f * (coarse[i - start] - .5f), 0, 1);
                surface.Colors[i] = Vector3.Lerp(surface.Colors[i], moss * (.7f + .5f * fine[i - start]), arena.Cover * cover);
            }
        }
    }

    /// <summary>Builds a figure in a fixed pose: a stone statue, or a person in the background.</summary>
    MeshData[] Carve(Statue record)
    {
        // A statue without colours gets the default ones; Freeze then uses only their brightness
        // and replaces them with stone.
        var garment = new Garment(record.Armour, 1) { Colors = record.Colors ?? new() };
        var look = new Look { Body = record.Body, Weapon = record.Weapon == null ? null : new(record.Weapon) };
        var figure = figures.Build(look.Wearing(garment), Quality.Low);
        var body = new Body();
        // Must run before Freeze, which reads the pose from the body's skin matrices.
        new Poser(figure.Skeleton).Solve(motion.Poses[record.Pose], motion.Set("sword"), body, 0);
        // OfType leaves out the parts that are null.
        return [.. new[] { figure.Face.Neutral, figure.Body, figure.Weapon }.OfType<MeshData>()
            .Select(mesh => Freeze(mesh, body, isStone: record.Colors == null))];
    }

    /// <summary>
    /// Applies the pose to each vertex once, so the result needs no bones. Number and order of the
    /// vertices stay the same, which is why coordinates and triangles can be taken over.
    /// </summary>
    MeshData Freeze(MeshData mesh, Body body, bool isStone)
    {
        var (positions, normals) = (new Vector3[mesh.Positions.Length], new Vector3[mesh.Positions.Length]);
        var colors = new byte[mesh.Colors.Length];
        var stone = Material.Hex(arena.Stone);
        for (var i = 0; i < positions.Length; i++)
        {
            // The sums start at zero, so the three weights must add up to 1, or the vertex is
            // drawn towards the origin. Bones holds four entries for each vertex, of which the
            // first three are used.
            var weights = mesh.Weights[i];
            for (var bone = 0; bone < 3; bone++)
            {
                var skin = body.Skin[mesh.Bones[4 * i + bone]];
                positions[i] += weights[bone] * Vector3.Transform(mesh.Positions[i], skin);
                normals[i] += weights[bone] * Vector3.TransformNormal(mesh.Normals[i], skin);
            }
            // The new colours stay empty for a coloured figure, which keeps those of its mesh.
            if (!isStone)
                continue;
            // Brightness from 0 to 1, as the weights add up to 1. It keeps the figure's pattern
            // visible in the stone: before the noise, black gives .50 and white .94 of the stone's
            // colour.
            var luma = (.3f * mesh.Colors[4 * i] + .55f * mesh.Colors[4 * i + 1] + .15f * mesh.Colors[4 * i + 2]) / 255;
            var color = stone * .8f * (.62f + .55f * luma) * (.85f + .3f * Noise.At(positions[i] * 14)[0]);
            (colors[4 * i], colors[4 * i + 1], colors[4 * i + 2], colors[4 * i + 3]) =
                (Pixels.Level(color.X), Pixels.Level(color.Y), Pixels.Level(color.Z), 255);
        }
        return new()
        {
            Positions = positions,
            Normals = [.. normals.Select(Vector3.Normalize)],
            Colors = isStone ? colors : mesh.Colors,
            Materials = isStone ? [.. Enumerable.Repeat(new Vector4(0, .12f, 0, 0), positions.Length)] : mesh.Materials,
            Coordinates = mesh.Coordinates,
            Triangles = mesh.Triangles,
        };
    }

    /// <summary>Builds a banner: cloth that hangs from its upper edge and ends in a point, with a border and an emblem.</summary>
    MeshData Hang(Banner record)
    {
        // Both must be at least 1, as they are divisors. The grid has (columns + 1) * (rows + 1)
        // vertices, which must not exceed 65,536 for the ushort indices.
        var (columns, rows) = ((int)record.Grid.X, (int)record.Grid.Y);
        var (cloth, mark) = (arena.Color(record.Colour), arena.Color(record.Mark));
        var (positions, colors, triangles) = (new List<Vector3>(), new List<byte>(), new List<ushort>());
        for (var row = 0; row <= rows; row++)
            for (var column = 0; column <= columns; column++)
            {
                float u = column / (float)columns, v = row / (float)rows;
                // Shapes the lowest 14 % into a point: at v = 1 the middle hangs .09 of the height
                // lower and the corners end .02 higher. Further up it is 0.
                var point = Math.Max(0, v - .86f) * .8f * (2 * MathF.Abs(u - .5f) - .8f);
                // Y runs down from 0. Both waves in z are 0 at v = 0, so the upper edge stays
                // straight.
                positions.Add(new((u - .5f) * record.Width, record.Height * (point - v),
                    .09f * v * MathF.Sin(5 * u + 6 * v) + .10f * MathF.Sin(4 * v)));
                var color = (IsMarked(u, v, record) ? mark : cloth) * (1.05f - .3f * v);
                colors.AddRange([Pixels.Level(color.X), Pixels.Level(color.Y), Pixels.Level(color.Z), 255]);
                if (row == rows || column == columns)
                    continue;
                // The square may name vertices that are added later. The last row and column start
                // none, having no neighbours.
                int corner = positions.Count - 1, below = corner + columns + 1;
                int[] square = [corner, below, corner + 1, corner + 1, below, below + 1];
                triangles.AddRange(square.Select(index => (ushort)index));
            }
        // The difference between the neighbours on both sides, or between the vertex and its one
        // neighbour at an edge. Normals are normalized, so the differing lengths do no harm. The
        // minus for the rows, which run downwards, turns the normals to +z, the side the triangles
        // face.
        Vector3 Slope(int i, int step, int at, int count) =>
            positions[at < count ? i + step : i] - positions[at > 0 ? i - step : i];
        return new()
        {
            Positions = [.. positions],
            Normals = [.. positions.Select((_, i) => Vector3.Normalize(Vector3.Cross(
                Slope(i, 1, i % (columns + 1), columns), -Slope(i, columns + 1, i / (columns + 1), rows))))],
            Colors = [.. colors],
            Materials = [.. Enumerable.Repeat(new Vector4(0, .1f, 0, 0), positions.Count)],
            Coordinates = [.. Enumerable.Repeat(Vector2.One, positions.Count)],
            Triangles = [.. triangles],
        };
    }

    static bool IsMarked(float u, float v, Banner record)
    {
        if (record.IsPlain)
            return false;
        // Measured in widths, so the ring stays round on a tall banner. With a height of twice the
        // width, v = .51 is .13 * 2 = .26 below the centre and lies right on the ring.
        var fromRing = new Vector2(u - .5f, (v - .38f) * record.Height / record.Width).Length() - .26f;
        // In turn: the side borders, the lower border, the ring, and an upright bar through it.
        // The && binds more tightly than the ||, so the range of v limits only the bar.
        return MathF.Abs(u - .5f) > .41f || v > .90f || MathF.Abs(fromRing) < .045f || MathF.Abs(u - .5f) < .06f && v is > .20f and < .62f;
    }
}
