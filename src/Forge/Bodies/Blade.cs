using System.Numerics;

namespace Quenvar.Forge;

/// <summary>
/// A flat blade along y, with its edges at both sides along x. Each section is a height, half the width there, and the offset of
/// its middle from the line of the grip.
/// </summary>
public sealed record Blade(Vector3[] Sections, float Thickness, float Core, Vector3 Inside, Vector3 Outside)
{
    const float ThinBelow = .004f;

    /// <summary>Builds the flat middle and the sharp edges, which have different materials.</summary>
    public (Surface Flat, Surface Sharp) Build(int bone)
    {
        float[] across = [-1, -Core, 0, Core, 1];
        List<Vector3[]> flat = [], sharp = [];
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
            for (var i = 0; i + 1 < Sections.Length; i++)
                for (var j = 0; j + 1 < across.Length; j++)
                {
                    var (a, b) = (At(Sections[i], across[j], side), At(Sections[i], across[j + 1], side));
                    var (c, d) = (At(Sections[i + 1], across[j + 1], side), At(Sections[i + 1], across[j], side));
                    (j is 1 or 2 ? flat : sharp).Add(side > 0 ? [a, b, c, d] : [b, a, d, c]);
                }
        foreach (var (section, up) in (ReadOnlySpan<(Vector3, int)>)[(Sections[0], -1), (Sections[^1], 1)])
            for (var j = 0; j + 1 < across.Length; j++)
                sharp.Add(
                [
                    At(section, across[j], up), At(section, across[j + 1], up),
                    At(section, across[j + 1], -up), At(section, across[j], -up),
                ]);
        return (Facets(flat, Inside, bone), Facets(sharp, Outside, bone));
    }

    /// <summary>Flat shaded: every corner has its own vertex.</summary>
    static Surface Facets(List<Vector3[]> facets, Vector3 color, int bone)
    {
        var real = facets.Select(corners => (Corners: corners, Normal: Vector3.Cross(corners[2] - corners[0], corners[3] - corners[1])))
            .Where(facet => facet.Normal.Length() > 1e-9f).ToList();
        var count = 4 * real.Count;
        return new()
        {
            Positions = [.. real.SelectMany(facet => facet.Corners)],
            Normals = [.. real.SelectMany(facet => Enumerable.Repeat(Vector3.Normalize(facet.Normal), 4))],
            Colors = [.. Enumerable.Repeat(color, count)],
            Openness = [.. Enumerable.Repeat(1f, count)],
            Bones = [.. Enumerable.Repeat(((byte)bone, (byte)bone, (byte)bone), count)],
            Weights = [.. Enumerable.Repeat(Vector3.UnitX, count)],
            Triangles = [.. Enumerable.Range(0, real.Count)
                .SelectMany(i => (int[])[4 * i, 4 * i + 1, 4 * i + 2, 4 * i, 4 * i + 2, 4 * i + 3])],
        };
    }

    /// <summary>A point of the surface: a little hollow in the middle, thickest at the edge of the core, sharp outside.</summary>
    Vector3 At(Vector3 section, float across, int side)
    {
        var thickness = across switch { 0 => .72f, 1 or -1 => 0, _ => 1 } * Thickness * (section.Y < ThinBelow ? .1f : 1);
        return new(section.Z + across * section.Y, section.X, side * thickness);
    }
}
