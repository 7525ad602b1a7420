namespace Quenvar.Lirra.Widgets;

/// <summary>A number that counts to its new value.</summary>
public sealed class SlidingNumber : Label
{
    float currentTime;
    long targetNumber, startNumber;
    string playedSound = "";

    public float AnimationTime { get; set; } = 0.9f;
    public float AnimationDelay { get; set; }

    /// <summary>How the number is written.</summary>
    public Func<long, string> Format { get; set; } = static number => number.ToText();
    public bool IsAnimationFinished { get; private set; } = true;
    public long CurrentNumber { get; private set; }

    /// <summary>Shows a number at once.</summary>
    public void SetNumber(long number)
    {
        IsAnimationFinished = true;
        CurrentNumber = number;
        StopSound();
        Refresh();
    }

    public void SetTargetNumber(long target, long start)
    {
        targetNumber = target;
        startNumber = start;
        currentTime = 0;
        IsAnimationFinished = false;
        StopSound();
    }

    protected override void OnFrame()
    {
        if (IsAnimationFinished || (currentTime += Clock.UnscaledDelta) <= AnimationDelay)
            return;
        if (playedSound.Length == 0 && targetNumber != 0)
            InterfaceSounds.Play(playedSound = targetNumber > 0 ? "CounterUp" : "CounterDown");
        var share = Math.Clamp((currentTime - AnimationDelay) / Math.Max(AnimationTime, 1e-3f), 0, 1);
        CurrentNumber = (long)Math.Round(double.Lerp(startNumber, targetNumber, Ease.OutCubic.At(share)));
        if (share == 1)
            SetNumber(targetNumber);
        else
            Refresh();
    }

    protected override void OnDisable()
    {
        if (!IsAnimationFinished)
            SetNumber(targetNumber);
    }

    void Refresh() => Text = Format(CurrentNumber);

    void StopSound()
    {
        InterfaceSounds.Stop(playedSound);
        playedSound = "";
    }
}
