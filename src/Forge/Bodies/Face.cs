using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>A face that can change: its expressions are small offsets of its vertices.</summary>
/// <param name="Neutral">The face at rest, skinned like the body.</param>
/// <param name="Offsets">For each expression how far it moves each vertex at full strength.</param>
public sealed record Face(MeshData Neutral, Vector3[][] Offsets)
{
    /// <summary>The blend shapes in the order in which animations number them.</summary>
    public static readonly string[] Expressions = ["Blink", "Serious", "Relax", "Hit", "Happy", "AngryAh", "AngryEhh"];

    /// <summary>The face with each expression at a weight from 0 to 100. Shares all but the positions with the face at rest.</summary>
    public MeshData With(ReadOnlySpan<float> weights)
    {
        if (weights.IndexOfAnyExcept(0f) < 0)
            return Neutral;
        var positions = (Vector3[])Neutral.Positions.Clone();
        for (var i = 0; i < Math.Min(weights.Length, Offsets.Length); i++)
            if (weights[i] != 0)
                for (var vertex = 0; vertex < positions.Length; vertex++)
                    positions[vertex] += Offsets[i][vertex] * (weights[i] / 100);
        return Neutral.With(positions);
    }
}

/// <summary>One movement of an expression: what lies near a point is shifted and stretched, less with the distance.</summary>
/// <param name="Parts">The parts of the face that take part.</param>
public sealed record FacePush(string[] Parts, Vector3 At, float Reach, Vector3 Move, Vector3 Scale)
{
    public Vector3 Offset(Vector3 p)
    {
        // Every movement is there for both halves of the face.
        var mirror = new Vector3(1, 1, p.Z < 0 ? -1 : 1);
        var way = p * mirror - At;
        var near = 1 - way.LengthSquared() / (Reach * Reach);
        return near <= 0 ? default : near * near * (Move + way * (Scale - Vector3.One)) * mirror;
    }
}
