using System.Numerics;
using Quenvar.Engine;

namespace Quenvar.Lirra.Common;

/// <summary>Stretches its object between two points, such as the stations of a map.</summary>
public sealed class UILine : Component
{
    public float LineWidth { get; set; } = 8;

    /// <param name="start">A point of the screen, like the end.</param>
    public void Setup(Vector2 start, Vector2 end)
    {
        var parent = Object.Parent!.Rect;
        var (from, to) = (parent.FromScreen(start), parent.FromScreen(end));
        Rect.Shape = new()
        {
            AnchorMin = default, AnchorMax = default, Pivot = new(0, 0.5f), Position = from,
            SizeDelta = new(Vector2.Distance(from, to), LineWidth), FitWidth = false, FitHeight = false,
        };
        Rect.Rotation = float.RadiansToDegrees(MathF.Atan2(to.Y - from.Y, to.X - from.X));
    }
}

/// <summary>Bends a row: its children stand on an arc, and stay on it while they scroll.</summary>
public sealed class UICurve : Component
{
    /// <summary>How much higher the middle is than the ends; below zero the arc hangs.</summary>
    public float Height { get; set; } = 40;

    /// <summary>What the arc spans; without it, the object itself.</summary>
    public Rect? Span { get; set; }

    /// <summary>The height of the arc at a share of its width.</summary>
    public float GetHeight(float share) => 4 * Height * share * (1 - share);

    protected override void OnLateFrame()
    {
        var span = Span ?? Rect;
        foreach (var child in Object.Children)
        {
            child.Rect.Shift = default;
            var share = span.FromScreen(child.Rect.Center).X / Math.Max(1, span.Width);
            child.Rect.Shift = new(0, GetHeight(Math.Clamp(share, 0, 1)));
        }
    }
}
