/*
 * Vectors and rotations built on the operators of FP, so sums wrap, products round down and
 * results have the same bits on every machine.
 */
namespace Quenvar.Numerics;

/// <summary>A point or direction of the simulation.</summary>
public readonly record struct FPVector(FP X, FP Y, FP Z)
{
    public static FPVector Zero => default;

    public static FPVector operator +(FPVector a, FPVector b) => new(a.X + b.X, a.Y + b.Y, a.Z + b.Z);
    public static FPVector operator *(FPVector a, FP factor) => new(a.X * factor, a.Y * factor, a.Z * factor);

    public static FPVector Cross(FPVector a, FPVector b) =>
        new(a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X);
}

/// <summary>A rotation of the simulation.</summary>
public readonly record struct FPQuaternion(FP X, FP Y, FP Z, FP W)
{
    public static FPQuaternion Identity => new(0, 0, 0, 1);

    /// <summary>
    /// Rotates without an inverse, provided the turn has length 1: the half turn (0, 0, 1, 0) takes
    /// (1, 0, 0) through across = (0, 2, 0) to (-1, 0, 0).
    /// </summary>
    public static FPVector operator *(FPQuaternion turn, FPVector point)
    {
        var axis = new FPVector(turn.X, turn.Y, turn.Z);
        var across = FPVector.Cross(axis, point) * 2;
        return point + across * turn.W + FPVector.Cross(axis, across);
    }
}
