namespace Quenvar.Numerics;

/// <summary>A point or direction of the simulation.</summary>
public readonly record struct FPVector(FP X, FP Y, FP Z)
{
    public static FPVector Zero => default;
    public static FPVector One => new(FP.One, FP.One, FP.One);
    public static FPVector Up => new(0, 1, 0);
    public static FPVector Forward => new(0, 0, 1);
    public static FPVector Right => new(1, 0, 0);

    public FP Length => FPMath.Sqrt(Dot(this, this));

    /// <summary>The direction alone; zero stays zero.</summary>
    public FPVector Normalized => Length is var length && length.Raw == 0 ? Zero : this / length;

    public static FPVector operator +(FPVector a, FPVector b) => new(a.X + b.X, a.Y + b.Y, a.Z + b.Z);
    public static FPVector operator -(FPVector a, FPVector b) => new(a.X - b.X, a.Y - b.Y, a.Z - b.Z);
    public static FPVector operator -(FPVector a) => new(-a.X, -a.Y, -a.Z);
    public static FPVector operator *(FPVector a, FP factor) => new(a.X * factor, a.Y * factor, a.Z * factor);
    public static FPVector operator /(FPVector a, FP divisor) => new(a.X / divisor, a.Y / divisor, a.Z / divisor);

    public static FP Dot(FPVector a, FPVector b) => a.X * b.X + a.Y * b.Y + a.Z * b.Z;
    public static FPVector Cross(FPVector a, FPVector b) =>
        new(a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X);
}

/// <summary>A rotation of the simulation.</summary>
public readonly record struct FPQuaternion(FP X, FP Y, FP Z, FP W)
{
    public static FPQuaternion Identity => new(0, 0, 0, 1);

    public FPQuaternion Inverse => new(-X, -Y, -Z, W);

    /// <summary>First b, then a.</summary>
    public static FPQuaternion operator *(FPQuaternion a, FPQuaternion b) => new(
        a.W * b.X + a.X * b.W + a.Y * b.Z - a.Z * b.Y,
        a.W * b.Y - a.X * b.Z + a.Y * b.W + a.Z * b.X,
        a.W * b.Z + a.X * b.Y - a.Y * b.X + a.Z * b.W,
        a.W * b.W - a.X * b.X - a.Y * b.Y - a.Z * b.Z);

    public static FPVector operator *(FPQuaternion turn, FPVector point)
    {
        var axis = new FPVector(turn.X, turn.Y, turn.Z);
        var across = FPVector.Cross(axis, point) * 2;
        return point + across * turn.W + FPVector.Cross(axis, across);
    }
}
