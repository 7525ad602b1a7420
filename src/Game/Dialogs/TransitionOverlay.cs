namespace Quenvar.Lirra.Dialogs;

/// <summary>Covers the whole screen while screens or scenes change behind it.</summary>
public sealed class TransitionOverlay : MonoSingleton<TransitionOverlay>
{
    /// <summary>The longest wait for the texts of a new screen. One that changes in every frame may never be painted in time.</summary>
    const double MaxPaintSeconds = .5;

    Panel image = null!;
    bool playing;

    /// <summary>True while a scene change covers and uncovers the screen itself; dialogs then change without the overlay.</summary>
    public bool IsLocked { get; private set; }
    public bool IsVisible { get; private set; }

    protected override void OnWake()
    {
        base.OnWake();
        Object.Add<Canvas>().Order = 200;
        image = Object.Create("Image").Add<Panel>();
        image.Style = "scrim";
        image.Visible = false;
    }

    protected override void OnFrame() => World.IsStageCovered |= IsVisible && !playing;

    /// <summary>Dark for ordinary changes, light for special ones.</summary>
    public void SetColor(bool isSpecialTransition) =>
        image.Color = World.Screen.Painter.FindColor(isSpecialTransition ? "linen" : "soot900");

    public IEnumerator ShowOverlay() => Play(true);

    /// <summary>Uncovers the screen once it is painted, so that it does not appear without its texts.</summary>
    public IEnumerator HideOverlay() => Play(false);

    IEnumerator Play(bool visible)
    {
        while (playing)
            yield return null;
        if (IsVisible == visible)
            yield break;
        playing = true;
        IsVisible = visible;
        image.Visible = true;
        try
        {
            var latest = Clock.UnscaledTime + MaxPaintSeconds;
            while (!visible && World.Screen.IsUnfinished && Clock.UnscaledTime < latest)
                yield return null;
            yield return DialogMotion.Play(image, "Overlay", visible);
        }
        finally
        {
            // Also when the calling routine is stopped, or the next call would wait for ever.
            image.Visible = visible;
            playing = false;
        }
        yield return null;
    }

    public void Lock()
    {
        Check.That(!IsLocked, "Overlay is already locked!");
        IsLocked = true;
    }

    public void Unlock()
    {
        Check.That(IsLocked, "Overlay is not locked!");
        IsLocked = false;
    }
}
