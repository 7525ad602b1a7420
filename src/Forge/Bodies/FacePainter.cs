using System.Numerics;
using System.Runtime.Intrinsics;

namespace Quenvar.Forge;

/// <summary>
/// Puts eyes, brows, mouth and marks onto a head as thin coloured patches, whose outlines stay sharp at any size.
/// Every expression gives the same patches with other outlines, so that two of them can be blended vertex by vertex.
/// </summary>
/// <param name="measure">The face's measures by name. A point has a distance around the head from the nose, and a height.</param>
sealed class FacePainter(Func<string, float> measure, Quality quality)
{
    /// <summary>Metal, gloss, glow and skin. The little glow keeps the eyes readable under a helmet.</summary>
    public static readonly Vector4 Material = new(0, 0, .04f, 1);

    /// <summary>Millimetres around the head for one radian.</summary>
    const float Girth = 90;

    /// <summary>Metres between the skin and the first layer, and between layers.</summary>
    const float Lift = .0009f, LayerLift = .00022f;

    static readonly Vector3 dark = new(.13f, .07f, .08f), throat = new(.3f, .07f, .09f), white = new(1, .98f, .94f);

    readonly List<(Vector2 At, int Layer, Vector3 Color)> vertices = [];
    readonly List<int> triangles = [];

    /// <summary>The outline of a patch: for a position from -1 to 1 along it, a point on its lower and one on its upper edge.</summary>
    delegate (Vector2 Low, Vector2 High) Outline(float along);

    public Surface Paint(FacePreset preset, Sculpture head, Skeleton skeleton, Vector3 skin, Vector3 hair, Vector3 iris)
    {
        foreach (var mark in preset.Marks)
            PaintMark(mark, skin * Forge.Material.Hex(mark.Tint));
        PaintEyes(Forge.Material.Hex(preset.EyeWhite), iris, skin);
        PaintBrows(Vector3.Lerp(hair, dark, .45f));
        PaintMouth(skin * Forge.Material.Hex(preset.Lips));
        var surface = Project(head, skeleton);
        Flatten(surface, skeleton);
        return surface;
    }

    /// <summary>Bends the normals of the face forwards and up, so that a light from above leaves no patches on cheeks and chin.</summary>
    public static void Flatten(Surface surface, Skeleton skeleton)
    {
        var (centre, size) = (skeleton.NamedJoint("face"), skeleton.Measures["head"]);
        for (var i = 0; i < surface.Normals.Length; i++)
        {
            var direction = (surface.Positions[i] - centre) / size;
            var level = Vector3.Normalize(direction with { X = direction.X + .04f, Y = 0 });
            var part = .6f * Math.Clamp(direction.X / .03f + .3f, 0, 1) * Math.Clamp((direction.Y + .105f) / .02f, 0, 1);
            surface.Normals[i] = Vector3.Normalize(Vector3.Lerp(surface.Normals[i], level with { Y = .2f }, part));
        }
    }

    void PaintEyes(Vector3 eyeWhite, Vector3 iris, Vector3 skin)
    {
        var (middle, width) = (new Vector2(measure("eyeOut"), measure("eyeUp")), measure("eyeWidth"));
        var (radius, lash) = (measure("iris"), measure("lash"));
        // Both irises lean towards the nose, so that they look at one point.
        var gaze = middle + new Vector2(-2.5f, 2);
        Patch(1, 14, eyeWhite * .8f, eyeWhite, along => Column(middle.X + along * width, Lids(along).Low, Lids(along).High), isPair: true);
        Disc(2, gaze, new(radius), iris * .4f, iris * .4f);
        Disc(3, gaze, new(radius * .82f), iris * .65f, Vector3.Min(iris * 1.35f + new Vector3(.08f), Vector3.One));
        Disc(4, gaze, new(radius * measure("pupil"), radius * .5f), dark * .4f, dark * .4f);
        Disc(5, gaze + new Vector2(.36f, .3f) * radius, new(radius * .22f), white, white);
        Patch(6, 10, skin * .55f, skin * .55f,
            along => Column(middle.X + along * width, Lids(along).Low - .9f, Lids(along).Low + .1f), isPair: true);
        Patch(7, 14, dark, dark, along =>
        {
            // The lashes thicken outwards and end in a wing.
            var edge = new Vector2(middle.X + along * width, Lids(along).High - .3f);
            var outwards = (along + 1) / 2;
            return (edge, edge + new Vector2(measure("wing") * MathF.Pow(outwards, 4), lash * (.45f + .75f * outwards)));
        }, isPair: true);

        (float Low, float High) Lids(float along)
        {
            var (line, round) = (middle.Y + measure("eyeSlant") * along, 1 - along * along);
            var low = line - measure("eyeBottom") * round * (1 + .25f * along);
            var high = line + measure("eyeTop") * MathF.Pow(round, .7f) * (1 - .15f * along);
            var closed = float.Lerp(low, high, .15f + measure("squint"));
            var raised = float.Lerp(low, high, measure("squint"));
            return (float.Lerp(raised, closed, measure("lid")), float.Lerp(high, closed, measure("lid")));
        }

        void Disc(int layer, Vector2 centre, Vector2 radii, Vector3 top, Vector3 bottom) => Patch(layer, 10, top, bottom, along =>
        {
            var (sin, cos) = MathF.SinCos(along * MathF.PI / 2);
            var x = centre.X + radii.X * sin;
            var (low, high) = Lids(Math.Clamp((x - middle.X) / width, -1, 1));
            return Column(x, Within(centre.Y - radii.Y * cos), Within(centre.Y + radii.Y * cos));

            float Within(float y) => Math.Max(low, Math.Min(y, high));
        }, isPair: true);
    }

    void PaintBrows(Vector3 color) => Patch(8, 10, color, color, along =>
    {
        var y = measure("browUp") + measure("browSlant") * along + measure("browArch") * (1 - MathF.Pow(along - .2f, 2));
        var half = measure("brow") / 2 * MathF.Sqrt(Math.Max(.02f, 1 - MathF.Pow((along + .6f) / 1.6f, 2)));
        return Column(measure("eyeOut") + 1 + along * (measure("eyeWidth") + 5), y - half, y + half);
    }, isPair: true);

    void PaintMouth(Vector3 lips)
    {
        var (width, open, full) = (measure("mouthWidth"), measure("open"), measure("lips"));
        Patch(1, 14, lips * .85f, lips, along =>
        {
            var round = Math.Max(0, 1 - along * along * 1.15f);
            var bow = 1 - .35f * MathF.Exp(-30 * along * along);
            return Column(along * width, Gap(along).Low - full * round, Gap(along).High + .7f * full * round * bow);
        });
        Patch(2, 14, throat * .6f, throat, along => Column(along * width, Gap(along).Low, Gap(along).High));
        Patch(3, 10, white * .85f, white, along =>
        {
            var (low, high) = Gap(along * .8f);
            var teeth = Math.Clamp(measure("teeth") * (1 - MathF.Pow(along, 4)), 0, Math.Max(0, high - low - 1.8f));
            return Column(along * width * .8f, high - .9f - teeth, high - .9f);
        });

        (float Low, float High) Gap(float along)
        {
            var line = measure("mouthUp") + measure("smile") * along * along + measure("smirk") * along;
            var round = MathF.Sqrt(Math.Max(0, 1 - along * along));
            return (line - .3f - (.9f + .72f * open) * round, line + .3f + (.6f + .28f * open) * round);
        }
    }

    void PaintMark(FaceMark mark, Vector3 color)
    {
        var (from, to) = (new Vector2(mark.Line[0], mark.Line[1]), new Vector2(mark.Line[2], mark.Line[3]));
        var across = Vector2.Normalize(new(from.Y - to.Y, to.X - from.X)) * mark.Width / 2;
        Patch(0, 6, color, color, along =>
        {
            var (sin, cos) = MathF.SinCos(along * MathF.PI / 2);
            var middle = Vector2.Lerp(from, to, (sin + 1) / 2);
            return (middle - across * cos, middle + across * cos);
        }, mark.Both);
    }

    static (Vector2, Vector2) Column(float x, float low, float high) => (new(x, low), new(x, high));

    /// <param name="isPair">Paints its mirror image on the other half of the face as well.</param>
    void Patch(int layer, int columns, Vector3 top, Vector3 bottom, Outline outline, bool isPair = false)
    {
        const int Rows = 3;
        if (quality == Quality.Low)
            columns /= 2;
        foreach (var side in isPair ? [1, -1] : (int[])[1])
            for (var column = 0; column <= columns; column++)
            {
                var (low, high) = outline(2f * column / columns - 1);
                for (var row = 0; row < Rows; row++)
                {
                    var (up, here, before) = (row / (Rows - 1f), vertices.Count, vertices.Count - Rows);
                    vertices.Add((Vector2.Lerp(low, high, up) * new Vector2(side, 1), layer, Vector3.Lerp(bottom, top, up)));
                    if (column > 0 && row > 0)
                        triangles.AddRange(side > 0 ? [before - 1, before, here, before - 1, here, here - 1]
                            : [before - 1, here, before, before - 1, here - 1, here]);
                }
            }
    }

    /// <summary>Finds each vertex on the head by bisecting a level ray from the head's axis.</summary>
    Surface Project(Sculpture head, Skeleton skeleton)
    {
        var (centre, size) = (skeleton.NamedJoint("face"), skeleton.Measures["head"]);
        Vector3[] starts = [.. vertices.Select(vertex => centre + Vector3.UnitY * (vertex.At.Y / 1000 * size))];
        Vector3[] rays = [.. vertices.Select(vertex => new Vector3(MathF.Cos(vertex.At.X / Girth), 0, MathF.Sin(vertex.At.X / Girth)))];
        var (positions, normals) = (new Vector3[vertices.Count], new Vector3[vertices.Count]);
        for (var first = 0; first < positions.Length; first += Points.Count)
        {
            var ray = Points.Load(rays, first);
            var p = Points.Load(starts, first) + ray * (.08f * size);
            for (var step = .04f * size; step > 1e-5f; step /= 2)
                p -= ray * Vector256.CopySign(Vector256.Create(step), head.Distance(p));
            p.Store(positions, first);
            head.Gradient(p, .004f).Store(normals, first);
        }
        var bone = (byte)skeleton.IndexOf("head");
        return new()
        {
            Positions = [.. vertices.Select((vertex, i) => positions[i] + normals[i] * (Lift + vertex.Layer * LayerLift))],
            Normals = normals,
            Colors = [.. vertices.Select(vertex => vertex.Color)],
            Openness = new float[positions.Length],
            Bones = [.. vertices.Select(_ => (bone, bone, bone))],
            Weights = [.. vertices.Select(_ => Vector3.UnitX)],
            Triangles = [.. triangles],
        };
    }
}
