namespace Quenvar.Lirra.Appearance;

/// <summary>The expressions of a face, by the numbers of their blend shapes.</summary>
public enum FaceExpression { Blink, Serious, Relax, Hit, Happy, AngryAh, AngryEhh }

/// <summary>
/// Animates a face: automatic blinking and moods, eased expressions, or manual control during an execution.
/// Weights go from 0 to 100.
/// </summary>
public sealed class FaceController
{
    // Avoids a division by a duration of zero.
    const float MinDuration = 1e-6f;
    const float ResetDuration = .5f;

    static readonly (FaceExpression Expression, float Weakest, float Strongest, float Shortest, float Longest)[] moods =
        [(FaceExpression.Happy, 30, 50, 2, 4), (FaceExpression.Serious, 10, 30, .5f, .7f), (FaceExpression.Relax, 50, 100, 4, 6)];

    readonly float[] weights = new float[Forge.Face.Expressions.Length];
    readonly Blend[] blends = new Blend[Forge.Face.Expressions.Length];
    float blinkTimer = 5, blinkCycle = 50, moodTimer = 6;

    /// <summary>The change of one expression: its weights at both ends, and the seconds left of the total.</summary>
    record struct Blend(float From, float To, float Left, float Total);

    public ReadOnlySpan<float> Weights => weights;

    /// <summary>The expressions were set for a moment of a clip, and stay until the next automatic change.</summary>
    public bool IsManual { get; private set; }
    public bool IsBlinking { get; private set; }
    public bool IsIdle { get; private set; }

    public float this[FaceExpression expression] => weights[(int)expression];

    public void StartBlinking() => SetMode(IsIdle, isBlinking: true);
    public void StopBlinking() => SetMode(IsIdle, isBlinking: false);

    /// <summary>Starts random moods and blinking.</summary>
    public void StartIdle() => SetMode(isIdle: true, isBlinking: true);
    public void StopIdle() => SetMode(isIdle: false, isBlinking: false);

    /// <summary>Clears all expressions at once.</summary>
    public void ResetExpressions()
    {
        Array.Clear(weights);
        Array.Clear(blends);
    }

    /// <summary>Eases all expressions out.</summary>
    public void ResetExpressionsBicubic(float seconds)
    {
        for (var i = 0; i < weights.Length; i++)
            blends[i] = new(weights[i], 0, seconds, seconds + MinDuration);
    }

    public void SetExpression(FaceExpression expression)
    {
        ResetExpressions();
        AddExpression(expression);
    }

    public void AddExpression(FaceExpression expression) => SetWeight(expression, 100);
    public void ResetExpression(FaceExpression expression) => SetWeight(expression, 0);

    /// <summary>Eases into one expression and out of all others.</summary>
    public void SetExpressionBicubic(FaceExpression expression, float seconds, float power)
    {
        ResetExpressionsBicubic(seconds);
        AddExpressionBicubic(expression, seconds, power);
    }

    public void AddExpressionBicubic(FaceExpression expression, float seconds, float power)
    {
        IsManual = false;
        blends[(int)expression] = new(this[expression], power, seconds, seconds + MinDuration);
    }

    /// <summary>Stores the present weights, from which <see cref="LerpExpressionBicubicManual"/> starts.</summary>
    public void SaveExpressions()
    {
        for (var i = 0; i < weights.Length; i++)
            blends[i].From = weights[i];
    }

    public void SetExpressionManual(FaceExpression expression, float weight, bool isAdd)
    {
        IsManual = true;
        if (!isAdd)
            Array.Clear(weights);
        weights[(int)expression] = weight;
    }

    /// <summary>Sets the face to a moment of a blend that starts at the saved expressions.</summary>
    public void LerpExpressionBicubicManual(FaceExpression expression, float weight, float time, float duration, bool isAdd)
    {
        IsManual = true;
        for (var i = 0; i < weights.Length; i++)
            if (i == (int)expression || !isAdd && blends[i].From != 0)
                weights[i] = Mix(blends[i].From, i == (int)expression ? weight : 0, Ease.InOut.At(time / duration));
    }

    /// <summary>Advances by one frame.</summary>
    public void Update(float delta, double time)
    {
        // Without a step of time, a blend that has ended would divide by its duration of zero.
        if (IsManual || delta <= 0)
            return;
        if (IsBlinking)
            Blink(delta, time);
        if (IsIdle)
            ChangeMood(delta);
        for (var i = 0; i < weights.Length; i++)
        {
            ref var blend = ref blends[i];
            if (blend.Left < delta || blend.Total < delta || i == (int)FaceExpression.Blink && IsBlinking)
                continue;
            blend.Left -= delta;
            weights[i] = Mix(blend.To, blend.From, Ease.InOut.At(blend.Left / blend.Total));
        }
    }

    void SetMode(bool isIdle, bool isBlinking)
    {
        ResetExpressionsBicubic(ResetDuration);
        IsManual = false;
        IsIdle = isIdle;
        IsBlinking = isBlinking;
    }

    void SetWeight(FaceExpression expression, float weight)
    {
        weights[(int)expression] = weight;
        blends[(int)expression] = blends[(int)expression] with { To = weight, Left = 0, Total = MinDuration };
    }

    /// <summary>Every few seconds the eyes are closed for a tenth of a second, and open again within another.</summary>
    void Blink(float delta, double time)
    {
        if (blinkTimer < delta)
            blinkTimer = (blinkCycle = Draw(10, 100)) / 10;
        blinkTimer -= delta;
        var moment = (float)(time * 10 % blinkCycle);
        weights[(int)FaceExpression.Blink] = Math.Clamp(2 - moment, 0, 1) * 100;
    }

    void ChangeMood(float delta)
    {
        if (moodTimer < delta)
        {
            var mood = moods[Random.Shared.Next(moods.Length)];
            moodTimer = Draw(mood.Shortest, mood.Longest);
            SetExpressionBicubic(mood.Expression, Draw(.4f, .6f), Draw(mood.Weakest, mood.Strongest));
        }
        moodTimer -= delta;
    }

    static float Draw(float least, float most) => float.Lerp(least, most, Random.Shared.NextSingle());
    static float Mix(float from, float to, float part) => Math.Clamp(float.Lerp(from, to, Math.Clamp(part, 0, 1)), 0, 100);
}
