using System.Globalization;
using System.Numerics;

namespace Quenvar.Forge;

/// <summary>One part of a figure in one material, ready to be meshed.</summary>
public sealed record Piece(Sculpture Shape, Material Material, float Cell)
{
    /// <summary>Keeps its hidden triangles, and hides none of other pieces.</summary>
    public bool Keep { get; init; }

    /// <summary>The skin that the face is painted on.</summary>
    public bool IsHead { get; init; }

    /// <summary>The longest edge that the simplification may create, in cells.</summary>
    public float LongestEdge { get; init; } = 8;

    /// <summary>How uneven the colour is.</summary>
    public float Unevenness { get; init; } = .05f;
}

/// <summary>The material of a piece: its colours at the top and bottom, as written in hex (0..1), and how it reflects light.</summary>
public sealed record Material(Vector3 Color, Vector3 Low, float Metal, float Gloss, float Glow, float Skin)
{
    public Vector4 Surface => new(Metal, Gloss, Glow, Skin);

    public static Vector3 Hex(string text)
    {
        var value = int.Parse(text, NumberStyles.HexNumber, CultureInfo.InvariantCulture);
        return new Vector3(value >> 16 & 255, value >> 8 & 255, value & 255) / 255;
    }
}
