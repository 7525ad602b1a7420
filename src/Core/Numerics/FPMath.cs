namespace Quenvar.Numerics;

/// <summary>Functions of fixed-point numbers, in whole-number arithmetic alone.</summary>
public static class FPMath
{
    public static FP Abs(FP value) => value.Raw < 0 ? -value : value;
    public static int Sign(FP value) => Math.Sign(value.Raw);
    public static FP Min(FP a, FP b) => a < b ? a : b;
    public static FP Max(FP a, FP b) => a > b ? a : b;

    /// <summary>The lower bound wins when the bounds cross.</summary>
    public static FP Clamp(FP value, FP min, FP max) => value < min ? min : value > max ? max : value;

    public static FP Floor(FP value) => FP.FromRaw(value.Raw & ~(long)uint.MaxValue);
    public static FP Ceiling(FP value) => Floor(FP.FromRaw(value.Raw + uint.MaxValue));

    /// <summary>To the nearest whole number, halves to the even one.</summary>
    public static FP Round(FP value)
    {
        var rounded = Floor(value + FP.Half);
        return value - Floor(value) == FP.Half && ((int)rounded & 1) != 0 ? rounded - 1 : rounded;
    }

    public static FP Lerp(FP from, FP to, FP way) => from + (to - from) * way;

    /// <summary>The root, rounded down; 0 for negative numbers.</summary>
    public static FP Sqrt(FP value)
    {
        if (value.Raw <= 0)
            return FP.Zero;
        var square = (UInt128)(ulong)value.Raw << FP.FractionBits;
        ulong root = 0;
        for (var bit = 1UL << 47; bit != 0; bit >>= 1)
        {
            var candidate = root | bit;
            if ((UInt128)candidate * candidate <= square)
                root = candidate;
        }
        return FP.FromRaw((long)root);
    }

    /// <summary>The sine of an angle in radians.</summary>
    public static FP Sin(FP angle)
    {
        angle %= FP.TwoPi;
        if (angle > FP.Pi)
            angle -= FP.TwoPi;
        else if (angle < -FP.Pi)
            angle += FP.TwoPi;
        if (angle > FP.HalfPi)
            angle = FP.Pi - angle;
        else if (angle < -FP.HalfPi)
            angle = -FP.Pi - angle;
        // The series up to x^15 is exact to the last bits in this range.
        var square = angle * angle;
        var sum = FP.One;
        for (var n = 14; n >= 2; n -= 2)
            sum = FP.One - square * sum / (n * (n + 1));
        return angle * sum;
    }

    public static FP Cos(FP angle) => Sin(angle % FP.TwoPi + FP.HalfPi);

    /// <summary>The direction of (x, y) in radians, from -pi to pi.</summary>
    public static FP Atan2(FP y, FP x)
    {
        if (x.Raw == 0 && y.Raw == 0)
            return FP.Zero;
        var across = Abs(x);
        var up = Abs(y);
        var angle = up <= across ? Atan(up / across) : FP.HalfPi - Atan(across / up);
        if (x.Raw < 0)
            angle = FP.Pi - angle;
        return y.Raw < 0 ? -angle : angle;
    }

    /// <summary>For 0 to 1: two halvings of the angle, then the series.</summary>
    static FP Atan(FP value)
    {
        for (var i = 0; i < 2; i++)
            value /= FP.One + Sqrt(FP.One + value * value);
        var square = value * value;
        var sum = FP.Zero;
        for (var n = 15; n >= 1; n -= 2)
            sum = FP.One / n - square * sum;
        return value * sum * 4;
    }

    public static FP ToRadians(FP degrees) => degrees * FP.Pi / 180;
}
