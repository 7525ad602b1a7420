using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>A face with expressions, which are offsets of its vertices.</summary>
/// <param name="Neutral">The face at rest, skinned like the body.</param>
/// <param name="Offsets">For each expression how far it moves each vertex at full strength.</param>
public sealed record Face(MeshData Neutral, Vector3[][] Offsets)
{
    const int Blink = 0;

    /// <summary>The blend shapes in the order in which animations number them.</summary>
    public static readonly string[] Expressions = ["Blink", "Serious", "Relax", "Hit", "Happy", "AngryAh", "AngryEhh"];

    /// <summary>The face with each expression at a weight from 0 to 100. Shares all but the positions with the face at rest.</summary>
    public MeshData With(ReadOnlySpan<float> weights)
    {
        if (weights.IndexOfAnyExcept(0f) < 0)
            return Neutral;
        var positions = (Vector3[])Neutral.Positions.Clone();
        for (var i = 0; i < Math.Min(weights.Length, Offsets.Length); i++)
            for (var vertex = 0; weights[i] != 0 && vertex < positions.Length; vertex++)
            {
                // A blink closes the eyes completely: it replaces what other expressions do to the lids.
                var share = i != Blink && Offsets[Blink][vertex] != default ? 1 - weights[Blink] / 100 : 1;
                positions[vertex] += Offsets[i][vertex] * (share * weights[i] / 100);
            }
        return Neutral.With(positions);
    }
}
