namespace Quenvar.Lirra.Widgets;

/// <summary>Stretches its object between two points, such as the stations of a map.</summary>
public sealed class UILine : Component
{
    public float LineWidth { get; set; } = 8;

    /// <param name="start">A point of the screen, like the end.</param>
    public void Setup(Vector2 start, Vector2 end)
    {
        var parent = Object.Parent!.Rect;
        var from = parent.FromScreen(start);
        var to = parent.FromScreen(end);
        Rect.Shape = new()
        {
            AnchorMin = default, AnchorMax = default, Pivot = new(0, 0.5f), Position = from,
            SizeDelta = new(Vector2.Distance(from, to), LineWidth), FitWidth = false, FitHeight = false,
        };
        Rect.Rotation = float.RadiansToDegrees(MathF.Atan2(to.Y - from.Y, to.X - from.X));
    }
}

public enum CurveOrientation { Vertical, Horizontal }

/// <summary>Bends a row or a list: its children stand on an arc, and stay on it while they scroll. Only the gallery shows it.</summary>
public sealed class UICurve : Component
{
    /// <summary>The axis along which the children are arranged. The curve moves them across it.</summary>
    public CurveOrientation Orientation { get; set; } = CurveOrientation.Horizontal;

    /// <summary>How far the middle lies above the ends, or to the right of them. A negative height bends to the other side.</summary>
    public float Height { get; set; } = 40;

    /// <summary>The height of the arc at a share of its length.</summary>
    public float GetHeight(float share) => 4 * Height * share * (1 - share);

    protected override void OnLateFrame()
    {
        var isHorizontal = Orientation == CurveOrientation.Horizontal;
        foreach (var child in (Get<ScrollView>()?.Content ?? Object).Children)
        {
            var share = Rect.FromScreen(child.Rect.Center) / Vector2.Max(Rect.Size, Vector2.One);
            var height = GetHeight(Math.Clamp(isHorizontal ? share.X : share.Y, 0, 1));
            child.Rect.Shift = isHorizontal ? new(0, height) : new(height, 0);
        }
    }
}
