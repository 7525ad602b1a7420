namespace Quenvar.Engine;

/// <summary>One point of a curve, with the slopes at which the curve comes and goes.</summary>
public readonly record struct CurveKey(float Time, float Value, float SlopeIn = 0, float SlopeOut = 0);

/// <summary>A value over time through keys. Uses nothing but the four basic operations, so every machine finds the same bits.</summary>
public sealed class Curve(params CurveKey[] keys)
{
    public IReadOnlyList<CurveKey> Keys => keys;
    public float LastTime => keys.Length > 0 ? keys[^1].Time : 0;
    public float LastValue => keys.Length > 0 ? keys[^1].Value : 0;

    public static Curve Linear(float fromTime, float from, float toTime, float to)
    {
        var slope = toTime > fromTime ? (to - from) / (toTime - fromTime) : 0;
        return new(new CurveKey(fromTime, from, slope, slope), new CurveKey(toTime, to, slope, slope));
    }

    /// <summary>The value at a time; before the first and after the last key it stays.</summary>
    public float Evaluate(float time)
    {
        if (keys.Length == 0)
            return 0;
        if (time <= keys[0].Time)
            return keys[0].Value;
        var next = 1;
        while (next < keys.Length && keys[next].Time <= time)
            next++;
        if (next == keys.Length)
            return LastValue;
        var (a, b) = (keys[next - 1], keys[next]);
        var length = b.Time - a.Time;
        var t = (time - a.Time) / length;
        var rest = 1 - t;
        // Every product is rounded by itself: a fused operation would differ between processors.
        var start = (float)((float)(1 + (float)(2 * t)) * (float)(rest * rest)) * a.Value;
        var end = (float)((float)(t * t) * (float)(3 - (float)(2 * t))) * b.Value;
        var leaving = (float)((float)(t * (float)(rest * rest)) * length) * a.SlopeOut;
        var coming = (float)((float)((float)(t * t) * rest) * length) * b.SlopeIn;
        return (float)((float)(start + end) + leaving) - coming;
    }
}
