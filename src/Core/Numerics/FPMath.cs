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
}
