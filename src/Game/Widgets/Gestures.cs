namespace Quenvar.Lirra.Widgets;

/// <summary>Recognises swipes and taps on a panel. Buttons on the panel keep their clicks.</summary>
public sealed class TouchController : PointerTarget
{
    /// <summary>A drag over more than this share of the screen's width is a swipe.</summary>
    const float SwipeShare = 0.02f;

    /// <summary>Taps within this share of the screen from an edge are ignored.</summary>
    const float TapPadding = 0.25f;

    public event Action? SwipedLeft;
    public event Action? SwipedRight;
    public event Action? Tapped;

    protected override bool TakesPress => true;

    // A list around the panel would otherwise take the swipe.
    protected override bool TakesDrag => true;

    protected override void OnRelease(PointerEvent pointer)
    {
        base.OnRelease(pointer);
        if (World.Input.IsBlocked)
            return;
        var drag = pointer.Position - pointer.PressPosition;
        var screen = World.Screen.Size;
        if (Math.Max(Math.Abs(drag.X), Math.Abs(drag.Y)) > screen.X * SwipeShare)
            (drag.X > 0 ? SwipedRight : SwipedLeft)?.Invoke();
        else if (IsInMiddle(pointer.Position.X / screen.X) && IsInMiddle(pointer.Position.Y / screen.Y))
            Tapped?.Invoke();
    }

    static bool IsInMiddle(float share) => share is >= TapPadding and <= 1 - TapPadding;
}

/// <summary>Opens the links in the label of its object.</summary>
public sealed class TextHyperlinks : PointerTarget
{
    protected override bool TakesPress => true;
    protected override PointerLook Look => Get<Label>()?.LinkAt(World.Input.Position) != null ? PointerLook.Hand : PointerLook.Arrow;

    protected override void OnClick(PointerEvent pointer)
    {
        base.OnClick(pointer);
        // Texts come from the server; only pages of the web may be opened from them.
        if (Get<Label>()?.LinkAt(pointer.Position) is { } link && Uri.TryCreate(link, UriKind.Absolute, out var address)
            && (address.Scheme == Uri.UriSchemeHttps || address.Scheme == Uri.UriSchemeHttp))
            World.Platform.Open(address);
    }
}
