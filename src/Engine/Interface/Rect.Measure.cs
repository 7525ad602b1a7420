using System.Numerics;

namespace Quenvar.Engine;

/// <summary>A component that can give its object a preferred size; 0 for none.</summary>
public abstract class Measured : Component
{
    public virtual float PreferredWidth => 0;
    public virtual float PreferredHeight(float width) => 0;

    /// <summary>Sets a field that the layout depends on.</summary>
    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Object?.World.LayoutChanged();
    }
}

// Sizes follow from the parent, preferred sizes from the children; both are cached until the layout changes.
public sealed partial class Rect
{
    int widthKnownAt, heightKnownAt;
    float knownWidth, knownHeight, heightKnownFor;

    internal Vector2 OuterSize => owner.Parent?.Rect.Size ?? owner.World.Screen.Size;
    LayoutGroup? Group => !IgnoreLayout && owner.Parent?.Get<LayoutGroup>() is { Enabled: true } group ? group : null;
    bool IsArranged => Group != null;

    /// <summary>The part of the size that comes from the anchors; none in a layout group, which ignores them.</summary>
    Vector2 Stretched => AnchorMax == AnchorMin || IsArranged ? default : (AnchorMax - AnchorMin) * OuterSize;

    /// <summary>Takes part in the layout of its parent.</summary>
    internal bool IsPresent => owner.ActiveSelf && !owner.IsDestroyed;

    void Measure()
    {
        var version = owner.World.LayoutVersion;
        if (measuredAt == version)
            return;
        if (IsPresent && Group is { } group)
        {
            group.Arrange();
            if (measuredAt == version)
                return;
        }
        measuredAt = version;
        var outer = OuterSize;
        size = (AnchorMax - AnchorMin) * outer;
        var stretchesWide = AnchorMax.X != AnchorMin.X;
        var stretchesTall = AnchorMax.Y != AnchorMin.Y;
        if (stretchesWide)
            size.X -= Margin.Horizontal;
        if (stretchesTall)
            size.Y -= Margin.Vertical;
        if (!FitWidth)
            size.X += shape.SizeDelta.X;
        else if (!stretchesWide)
            size.X = PreferredWidth;
        if (!FitHeight)
            size.Y += shape.SizeDelta.Y;
        else if (!stretchesTall)
            size.Y = PreferredHeight(size.X);
        if (Aspect > 0)
            size = size.X / Math.Max(size.Y, 1e-3f) > Aspect != Envelops ? new(size.Y * Aspect, size.Y) : new(size.X, size.X / Aspect);
        place = Reference(outer) + shape.Position;
    }

    /// <summary>The point from which <see cref="Position"/> is measured.</summary>
    Vector2 Reference(Vector2 outer)
    {
        // The margin pushes away from the edge that the anchor or, between two anchors, the pivot is near to.
        var side = new Vector2(AnchorMax.X == AnchorMin.X ? AnchorMin.X : Pivot.X, AnchorMax.Y == AnchorMin.Y ? AnchorMin.Y : Pivot.Y);
        var margin = new Vector2(Margin.Left * (1 - side.X) - Margin.Right * side.X, Margin.Bottom * (1 - side.Y) - Margin.Top * side.Y);
        return (AnchorMin + (AnchorMax - AnchorMin) * Pivot) * outer + margin;
    }

    /// <summary>Called by the layout group of the parent; corner is the lower left one.</summary>
    internal void Arrange(Vector2 corner, Vector2 given)
    {
        measuredAt = owner.World.LayoutVersion;
        size = given;
        place = corner + given * Pivot;
    }

    /// <summary>Keeps the size and position that a layout group gave, without the group.</summary>
    internal void Freeze()
    {
        var (at, measured) = (Place, Size);
        var top = new Vector2(0, OuterSize.Y);
        Shape = shape with
        {
            AnchorMin = Vector2.UnitY, AnchorMax = Vector2.UnitY, Position = at - top, SizeDelta = measured,
            FitWidth = false, FitHeight = false, Margin = default,
        };
    }

    public float PreferredWidth
    {
        get
        {
            if (widthKnownAt == owner.World.LayoutVersion)
                return knownWidth;
            var width = FitWidth ? ContentWidth() : AnchorMax.X == AnchorMin.X || IsArranged ? shape.SizeDelta.X
                : ContentWidth() - shape.SizeDelta.X;
            if (MaxWidth > 0)
                width = Math.Min(width, MaxWidth);
            widthKnownAt = owner.World.LayoutVersion;
            return knownWidth = width;
        }
    }

    public float PreferredHeight(float width)
    {
        if (!FitHeight)
            return AnchorMax.Y == AnchorMin.Y || IsArranged ? shape.SizeDelta.Y : ContentHeight(width) - shape.SizeDelta.Y;
        if (heightKnownAt == owner.World.LayoutVersion && heightKnownFor == width)
            return knownHeight;
        var height = ContentHeight(width);
        heightKnownAt = owner.World.LayoutVersion;
        heightKnownFor = width;
        return knownHeight = height;
    }

    float ContentWidth()
    {
        var width = 0f;
        foreach (var component in owner.Components)
            if (component is Measured { Enabled: true } measured)
                width = Math.Max(width, measured.PreferredWidth);
        if (width > 0)
            return width;
        foreach (var child in owner.Children)
            if (child.Rect is { IsPresent: true, IgnoreLayout: false } rect)
                width = Math.Max(width, rect.Margin.Horizontal
                    + Reach(rect.PreferredWidth, rect.AnchorMin.X, rect.AnchorMax.X, rect.Pivot.X, rect.shape.Position.X));
        return width;
    }

    float ContentHeight(float width)
    {
        var height = 0f;
        foreach (var component in owner.Components)
            if (component is Measured { Enabled: true } measured)
                height = Math.Max(height, measured.PreferredHeight(width));
        if (height > 0)
            return height;
        foreach (var child in owner.Children)
        {
            if (child.Rect is not { IsPresent: true, IgnoreLayout: false } rect)
                continue;
            var inner = rect.AnchorMax.X != rect.AnchorMin.X ? width - rect.Margin.Horizontal : rect.PreferredWidth;
            height = Math.Max(height, rect.Margin.Vertical
                + Reach(rect.PreferredHeight(inner), rect.AnchorMin.Y, rect.AnchorMax.Y, rect.Pivot.Y, rect.shape.Position.Y));
        }
        return height;
    }

    /// <summary>How long a parent must be to hold a child, from the edge to which that is anchored.</summary>
    static float Reach(float length, float from, float to, float pivot, float position) => from != to ? length : from switch
    {
        0 => position + length * (1 - pivot),
        1 => length * pivot - position,
        _ => length + 2 * Math.Abs(position),
    };
}
