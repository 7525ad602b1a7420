namespace Quenvar.Lirra.Battle;

/// <summary>A point of a curve, with the slopes that arrive at it and leave it.</summary>
public readonly record struct KeyFrameTS(FP Time, FP Value, FP InTangent = default, FP OutTangent = default);

/// <summary>A curve through key frames in ascending time, the same bits on every machine.</summary>
public sealed class FPCurve(KeyFrameTS[] keyframes, bool isLooped = false)
{
    static readonly FP epsilon = FP.Ratio(1, 1000);

    readonly bool isFlat = keyframes.All(key => key.Value.Raw == 0 && key.InTangent.Raw == 0 && key.OutTangent.Raw == 0);

    public bool IsLooped { get; } = isLooped;
    public FP Length { get; } = keyframes.Length == 0 ? FP.Zero : keyframes[^1].Time;

    /// <summary>The value at a time, which is held within the curve; the default where no segment covers it.</summary>
    public FP Evaluate(FP time, FP defaultValue = default)
    {
        time = FPMath.Clamp(time, FP.Zero, Length);
        for (var i = 1; i < keyframes.Length; i++)
        {
            ref readonly var from = ref keyframes[i - 1];
            ref readonly var to = ref keyframes[i];
            if (FPMath.Abs(to.Time - time) <= epsilon || (from.Time <= time && time < to.Time))
                return Evaluate(from, to, time);
        }
        return defaultValue;
    }

    /// <summary>A cubic segment. The grouping of the terms decides the last bits, so it must stay.</summary>
    static FP Evaluate(in KeyFrameTS from, in KeyFrameTS to, FP time)
    {
        var length = to.Time - from.Time;
        var s = (time - from.Time) / length;
        var leaving = from.OutTangent * length;
        var arriving = to.InTangent * length;
        var s2 = s * s;
        var s3 = s2 * s;
        var h00 = 2 * s3 - 3 * s2 + 1;
        var h10 = s3 - 2 * s2 + s;
        var h11 = s3 - s2;
        var h01 = -2 * s3 + 3 * s2;
        return h00 * from.Value + h10 * leaving + h11 * arriving + h01 * to.Value;
    }

    /// <summary>How far the curve goes within the last <paramref name="delta"/> before a time; a loop counts one turn at most.</summary>
    public FP GetChange(FP time, FP delta)
    {
        if (isFlat)
            return FP.Zero;
        var previous = FPMath.Max(time - delta, FP.Zero);
        if (!IsLooped)
            return Evaluate(time) - Evaluate(previous);
        if (FPMath.Floor(previous / Length) == FPMath.Floor(time / Length))
            return Evaluate(time % Length) - Evaluate(previous % Length);
        return Evaluate(Length) - Evaluate(previous % Length) + (Evaluate(time % Length) - Evaluate(FP.Zero));
    }
}
