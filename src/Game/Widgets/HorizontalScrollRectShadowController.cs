namespace Quenvar.Lirra.Widgets;

/// <summary>Darkens the ends of a horizontal scroll view behind which there is more; both, when there is nothing to scroll.</summary>
public sealed class HorizontalScrollRectShadowController : Component
{
    /// <summary>The share of the scroll range that counts as the end.</summary>
    const float Tolerance = 0.01f;

    const float Width = 72;

    Panel left = null!, right = null!;

    /// <summary>How far the shades stay away from the upper and the lower edge.</summary>
    public float Inset { get; set; }

    protected override void OnStart() => (left, right) = (Add("scrollShadeLeft", 0), Add("scrollShadeRight", 1));

    Panel Add(string style, float side)
    {
        var panel = Object.Create(style).Add<Panel>();
        panel.Style = style;
        panel.BlocksPointer = false;
        panel.Rect.Shape = new()
        {
            AnchorMin = new(side, 0), AnchorMax = new(side, 1), Pivot = new(side, 0.5f), SizeDelta = new(Width, -2 * Inset),
            FitWidth = false, FitHeight = false,
        };
        return panel;
    }

    protected override void OnLateFrame()
    {
        if (Get<ScrollView>() is not { } scroll)
            return;
        var isFitting = scroll.Content.Rect.Width <= scroll.Rect.Width;
        var position = scroll.NormalizedPosition.X;
        left.Visible = isFitting || position > Tolerance;
        right.Visible = isFitting || position < 1 - Tolerance;
    }
}
