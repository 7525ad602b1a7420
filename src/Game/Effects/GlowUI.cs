namespace Quenvar.Lirra.Effects;

/// <summary>Lights a part of the interface up for a while: a quick rise, a moment to settle, and if it is to, the way down.</summary>
public sealed class GlowUI(Graphic glowImage)
{
    /// <summary>How much of the light is left once it has settled.</summary>
    const float Settled = .8f;
    const float RemovalDuration = .2f;

    float timeCurrent, glowDuration, fadeInDuration, fadeOutDuration, maxTransparency;
    bool noFadeOut;

    public float CurrentTransparency { get; private set; }

    public void FadeInAndOut(Color color, float startTime, float totalGlowDuration, float fadeIn, float fadeOut, float transparency)
    {
        FadeIn(color, startTime, totalGlowDuration, fadeIn, transparency);
        (fadeOutDuration, noFadeOut) = (fadeOut, false);
    }

    /// <summary>Stays lit until it is removed.</summary>
    public void FadeIn(Color color, float startTime, float totalGlowDuration, float fadeIn, float transparency)
    {
        glowImage.Tint = color with { A = glowImage.Tint.A };
        (timeCurrent, glowDuration, fadeInDuration, maxTransparency, noFadeOut) = (startTime, totalGlowDuration, fadeIn, transparency, true);
    }

    /// <summary>Fades from where it stands.</summary>
    public void RemoveGlow()
    {
        (fadeInDuration, fadeOutDuration, noFadeOut) = (0, RemovalDuration, false);
        (glowDuration, maxTransparency) = (timeCurrent + RemovalDuration, CurrentTransparency / Settled);
    }

    public void Update(float seconds)
    {
        if (timeCurrent < glowDuration)
        {
            timeCurrent += seconds;
            var peak = .2f * fadeInDuration;
            if (timeCurrent < peak)
                CurrentTransparency = maxTransparency * Smooth(timeCurrent / peak);
            else if (timeCurrent < fadeInDuration)
                CurrentTransparency = float.Lerp(maxTransparency, Settled * maxTransparency, Smooth((timeCurrent - peak) / (fadeInDuration - peak)));
            else if (!noFadeOut && timeCurrent >= glowDuration - fadeOutDuration)
                CurrentTransparency = Settled * maxTransparency * (1 - Math.Clamp((timeCurrent - glowDuration + fadeOutDuration) / fadeOutDuration, 0, 1));
        }
        glowImage.Alpha = CurrentTransparency;
        glowImage.Visible = CurrentTransparency > 0;
    }

    static float Smooth(float way) => way * way * (3 - 2 * way);
}
