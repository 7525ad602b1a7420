using System.Globalization;
using System.Runtime.CompilerServices;

namespace Quenvar.Numerics;

/// <summary>
/// A fixed-point number: 64 bits, 32 of them fraction. The same bits on every machine.
/// Sums wrap, products round down, quotients round to nearest (halves away from zero) and saturate. A division by zero gives -1.
/// </summary>
public readonly struct FP(long raw) : IEquatable<FP>, IComparable<FP>, IFormattable
{
    public const int FractionBits = 32;
    const long OneRaw = 1L << FractionBits;

    public long Raw { get; } = raw;

    public static FP Zero => default;
    public static FP One => new(OneRaw);
    public static FP Half => new(OneRaw / 2);
    public static FP MinValue => new(long.MinValue);
    public static FP MaxValue => new(long.MaxValue);

    public static FP FromRaw(long raw) => new(raw);

    /// <summary>The exact quotient of two whole numbers, to the nearest fixed-point number.</summary>
    public static FP Ratio(int numerator, int denominator) => (FP)numerator / denominator;

    /// <summary>Content only: a float becomes fixed point by cutting off what does not fit.</summary>
    public static FP FromFloat(double value) => new((long)(value * OneRaw));

    public static implicit operator FP(int value) => new((long)value << FractionBits);
    public static explicit operator int(FP value) => (int)(value.Raw >> FractionBits);
    public static explicit operator float(FP value) => (float)(value.Raw / (double)OneRaw);
    public static explicit operator double(FP value) => value.Raw / (double)OneRaw;

    public static FP operator +(FP a, FP b) => new(unchecked(a.Raw + b.Raw));
    public static FP operator -(FP a, FP b) => new(unchecked(a.Raw - b.Raw));
    public static FP operator -(FP a) => new(unchecked(-a.Raw));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static FP operator *(FP a, FP b)
    {
        var high = Math.BigMul(a.Raw, b.Raw, out var low);
        return new((high << FractionBits) | (long)((ulong)low >> FractionBits));
    }

    public static FP operator /(FP a, FP b)
    {
        if (b.Raw == 0)
            return -1;
        var isNegative = (a.Raw ^ b.Raw) < 0;
        var dividend = Magnitude(a.Raw);
        var divisor = Magnitude(b.Raw);
        ulong quotient, rest;
        if (dividend < 1UL << FractionBits)
        {
            (quotient, rest) = Math.DivRem(dividend << FractionBits, divisor);
        }
        else
        {
            var (whole, left) = Math.DivRem(dividend, divisor);
            if (whole >= 1UL << 31)
                return isNegative ? MinValue : MaxValue;
            (var fraction, rest) = DivideShifted(left, divisor);
            quotient = (whole << FractionBits) + fraction;
        }
        if (rest >= divisor - rest)
            quotient++;
        if (quotient > long.MaxValue)
            return isNegative ? MinValue : MaxValue;
        return new(isNegative ? -(long)quotient : (long)quotient);
    }

    /// <summary>Divides <paramref name="left"/> * 2^32 by a larger divisor: one digit of a long division.</summary>
    static (ulong Quotient, ulong Remainder) DivideShifted(ulong left, ulong divisor)
    {
        if (left < 1UL << FractionBits)
            return Math.DivRem(left << FractionBits, divisor);
        var shift = System.Numerics.BitOperations.LeadingZeroCount(divisor);
        divisor <<= shift;
        left <<= shift;
        var high = divisor >> 32;
        var low = divisor & uint.MaxValue;
        var (digit, rest) = Math.DivRem(left, high);
        while (digit > uint.MaxValue || digit * low > rest << 32)
        {
            digit--;
            rest += high;
            if (rest > uint.MaxValue)
                break;
        }
        return (digit, unchecked((rest << 32) - digit * low) >> shift);
    }

    static ulong Magnitude(long value) => value < 0 ? unchecked((ulong)-value) : (ulong)value;

    /// <summary>The rest of a division, with the sign of the dividend.</summary>
    public static FP operator %(FP a, FP b) => b.Raw == -1 ? Zero : new(a.Raw % b.Raw);

    public static bool operator ==(FP a, FP b) => a.Raw == b.Raw;
    public static bool operator !=(FP a, FP b) => a.Raw != b.Raw;
    public static bool operator <(FP a, FP b) => a.Raw < b.Raw;
    public static bool operator >(FP a, FP b) => a.Raw > b.Raw;
    public static bool operator <=(FP a, FP b) => a.Raw <= b.Raw;
    public static bool operator >=(FP a, FP b) => a.Raw >= b.Raw;

    public bool Equals(FP other) => Raw == other.Raw;
    public override bool Equals(object? other) => other is FP number && number.Raw == Raw;
    public override int GetHashCode() => Raw.GetHashCode();
    public int CompareTo(FP other) => Raw.CompareTo(other.Raw);
    public override string ToString() => ToString("0.######", CultureInfo.InvariantCulture);
    public string ToString(string? format, IFormatProvider? provider = null) =>
        ((float)this).ToString(format, provider ?? CultureInfo.InvariantCulture);

    /// <summary>
    /// Reads decimal text digit by digit, never through a float. Text that is no number of at most 32 bits gives 0.
    /// </summary>
    public static FP Parse(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return Zero;
        var decimals = 0;
        var point = text.IndexOf('.');
        if (point >= 0)
        {
            decimals = text.Length - point - 1;
            text = text.Remove(point, 1);
        }
        if (!int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var digits))
            return Zero;
        FP value = digits;
        for (var i = 0; i < decimals; i++)
            value /= 10;
        return value;
    }
}
