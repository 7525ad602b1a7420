/*
 * Drives the alpha of one graphic over time. FadeIn or FadeInAndOut sets the times and the peak,
 * then Update has to run repeatedly to move the clock and write the result. RemoveGlow replaces
 * the rest of the run with a short fade. All of them share the same fields, so a new start
 * overrides a running glow.
 */
namespace Quenvar.Lirra.Effects;

/// <summary>Makes a graphic glow: it rises quickly, settles a little lower, and can fade out after its duration.</summary>
public sealed class GlowUI(Graphic glowImage)
{
    /// <summary>The share of the maximum that is left once it has settled.</summary>
    const float Settled = .8f;
    const float RemovalDuration = .2f;

    float timeCurrent, glowDuration, fadeInDuration, fadeOutDuration, maxTransparency;
    bool noFadeOut;

    public float CurrentTransparency { get; private set; }

    public void FadeInAndOut(Color color, float startTime, float totalGlowDuration, float fadeIn, float fadeOut, float transparency)
    {
        FadeIn(color, startTime, totalGlowDuration, fadeIn, transparency);
        fadeOutDuration = fadeOut;
        // Has to come after FadeIn, which sets it to true.
        noFadeOut = false;
    }

    /// <summary>Stays lit until it is removed.</summary>
    public void FadeIn(Color color, float startTime, float totalGlowDuration, float fadeIn, float transparency)
    {
        glowImage.Tint = color with { A = glowImage.Tint.A };
        timeCurrent = startTime;
        glowDuration = totalGlowDuration;
        fadeInDuration = fadeIn;
        maxTransparency = transparency;
        noFadeOut = true;
    }

    /// <summary>Fades out from the present transparency.</summary>
    public void RemoveGlow()
    {
        // Zero makes Update skip both fade-in steps, so the fade-out begins at once.
        fadeInDuration = 0;
        fadeOutDuration = RemovalDuration;
        noFadeOut = false;
        glowDuration = timeCurrent + RemovalDuration;
        // Update fades from Settled times this value, so the division avoids a jump: .4 gives .5,
        // and .8 * .5 is .4 again.
        maxTransparency = CurrentTransparency / Settled;
    }

    public void Update(float seconds)
    {
        if (timeCurrent < glowDuration)
        {
            timeCurrent += seconds;
            // A fade-in of 1 s peaks at .2 s and settles at 1 s; after that the value stays until
            // the fade-out.
            var peak = .2f * fadeInDuration;
            var settled = Settled * maxTransparency;
            if (timeCurrent < peak)
                CurrentTransparency = maxTransparency * Smooth(timeCurrent / peak);
            else if (timeCurrent < fadeInDuration)
                CurrentTransparency = float.Lerp(maxTransparency, settled, Smooth((timeCurrent - peak) / (fadeInDuration - peak)));
            else if (!noFadeOut && timeCurrent >= glowDuration - fadeOutDuration)
                CurrentTransparency = settled * Math.Clamp((glowDuration - timeCurrent) / fadeOutDuration, 0, 1);
        }
        glowImage.Alpha = CurrentTransparency;
        glowImage.Visible = CurrentTransparency > 0;
    }

    static float Smooth(float share) => share * share * (3 - 2 * share);
}
