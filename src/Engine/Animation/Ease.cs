using System.Collections;

namespace Quenvar.Engine;

/// <summary>How a value moves from 0 to 1 over the time of a change.</summary>
public enum Ease { Linear, In, Out, InOut, InCubic, OutCubic, OutBack, InOutSine }

public static class EaseExtensions
{
    const float Overshoot = 1.70158f;

    public static float At(this Ease ease, float t)
    {
        var rest = 1 - t;
        return ease switch
        {
            Ease.In => t * t,
            Ease.Out => 1 - rest * rest,
            Ease.InOut => t * t * (3 - 2 * t),
            Ease.InCubic => t * t * t,
            Ease.OutCubic => 1 - rest * rest * rest,
            Ease.OutBack => 1 - rest * rest * ((Overshoot + 1) * rest - Overshoot),
            Ease.InOutSine => (1 - MathF.Cos(MathF.PI * t)) / 2,
            _ => t,
        };
    }

    /// <summary>Calls back in each frame with the eased progress: at once with 0, at the end with 1.</summary>
    public static Routine Tween(this Component host, float seconds, Ease ease, Action<float> apply, bool inGameTime = false) =>
        host.StartRoutine(Steps(host.Clock, seconds, ease, apply, inGameTime));

    static IEnumerator Steps(Clock clock, float seconds, Ease ease, Action<float> apply, bool inGameTime)
    {
        for (var time = 0f; time < seconds; time += inGameTime ? clock.Delta : clock.UnscaledDelta)
        {
            apply(ease.At(time / seconds));
            yield return null;
        }
        apply(1);
    }
}
