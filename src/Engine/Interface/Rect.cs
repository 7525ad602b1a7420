using System.Numerics;

namespace Quenvar.Engine;

/// <summary>The settings of a rectangle; its measured size and place follow from them and from its parent.</summary>
public record struct RectShape()
{
    public Vector2 AnchorMin { get; set; }
    public Vector2 AnchorMax { get; set; } = Vector2.One;
    public Vector2 Pivot { get; set; } = new(0.5f);

    /// <summary>From the anchor to the pivot.</summary>
    public Vector2 Position { get; set; }

    /// <summary>The size, or the difference between the size and the distance of the anchors.</summary>
    public Vector2 SizeDelta { get; set; }

    /// <summary>Without a size of its own a rectangle is as large as its content wants, unless its anchors stretch it.</summary>
    public bool FitWidth { get; set; } = true;
    public bool FitHeight { get; set; } = true;
    public Insets Margin { get; set; }
}

/// <summary>The rectangle of an object on the screen, in canvas units, y up. Measured when it is read.</summary>
public sealed partial class Rect
{
    readonly SceneObject owner;
    RectShape shape = new();
    int measuredAt;
    Vector2 size, place;

    internal Rect(SceneObject owner) => this.owner = owner;

    public RectShape Shape
    {
        get => shape;
        set
        {
            if (shape == value)
                return;
            shape = value;
            owner.World.LayoutChanged();
        }
    }

    public Vector2 AnchorMin { get => shape.AnchorMin; set => Shape = shape with { AnchorMin = value }; }
    public Vector2 AnchorMax { get => shape.AnchorMax; set => Shape = shape with { AnchorMax = value }; }
    public Vector2 Pivot { get => shape.Pivot; set => Shape = shape with { Pivot = value }; }
    public Insets Margin { get => shape.Margin; set => Shape = shape with { Margin = value }; }

    public bool FitWidth => shape.FitWidth;
    public bool FitHeight => shape.FitHeight;

    /// <summary>From the anchor to the pivot, as measured when a layout group has placed the rectangle.</summary>
    public Vector2 Position
    {
        get => IsArranged ? Place - Reference(OuterSize) : shape.Position;
        set => Shape = shape with { Position = value };
    }

    /// <summary>The distances of the lower left and the upper right corner from their anchors.</summary>
    public Vector2 OffsetMin
    {
        get => Place - Size * Pivot - AnchorMin * OuterSize;
        set => SetCorners(value, OffsetMax);
    }

    public Vector2 OffsetMax
    {
        get => Place + Size * (Vector2.One - Pivot) - AnchorMax * OuterSize;
        set => SetCorners(OffsetMin, value);
    }

    void SetCorners(Vector2 min, Vector2 max) => Shape = shape with
    {
        SizeDelta = max - min,
        Position = min + (max - min) * Pivot,
        FitWidth = false,
        FitHeight = false,
        Margin = default,
    };

    /// <summary>The measured size. Setting it keeps the anchors.</summary>
    public Vector2 Size
    {
        get
        {
            Measure();
            return size;
        }
        set => Shape = shape with { SizeDelta = value - Stretched, FitWidth = false, FitHeight = false };
    }

    public float Width
    {
        get => Size.X;
        set => Shape = shape with { FitWidth = false, SizeDelta = shape.SizeDelta with { X = value - Stretched.X } };
    }

    public float Height
    {
        get => Size.Y;
        set => Shape = shape with { FitHeight = false, SizeDelta = shape.SizeDelta with { Y = value - Stretched.Y } };
    }

    /// <summary>The widest that content may make it; 0 for any width.</summary>
    public float MaxWidth { get; set => Change(ref field, value); }

    /// <summary>Width divided by height; if set, the rectangle lies inside its anchors, or around them when it envelops.</summary>
    public float Aspect { get; set => Change(ref field, value); }
    public bool Envelops { get; set => Change(ref field, value); }

    /// <summary>Its share of the free room in a row or column.</summary>
    public float Grow { get; set => Change(ref field, value); }
    public bool IgnoreLayout { get; set => Change(ref field, value); }

    /// <summary>Moves, scales and rotates the drawing about the pivot, without an effect on the layout.</summary>
    public Vector2 Shift { get; set; }
    public Vector2 Scale { get; set; } = Vector2.One;

    /// <summary>Degrees, counterclockwise.</summary>
    public float Rotation { get; set; }

    void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        owner.World.LayoutChanged();
    }

    /// <summary>Where the pivot is, from the lower left corner of the parent.</summary>
    public Vector2 Place
    {
        get
        {
            Measure();
            return place;
        }
    }

    /// <summary>From the lower left corner of this rectangle into the parent's.</summary>
    internal Matrix3x2 ToParent
    {
        get
        {
            Measure();
            var at = place + Shift;
            var corner = size * shape.Pivot;
            if (Rotation == 0)
                return new(Scale.X, 0, 0, Scale.Y, at.X - corner.X * Scale.X, at.Y - corner.Y * Scale.Y);
            return Matrix3x2.CreateTranslation(-corner) * Matrix3x2.CreateScale(Scale)
                * Matrix3x2.CreateRotation(float.DegreesToRadians(Rotation)) * Matrix3x2.CreateTranslation(at);
        }
    }

    /// <summary>From the lower left corner of this rectangle to the lower left corner of the screen.</summary>
    public Matrix3x2 ToScreen => owner.Parent is { } parent ? ToParent * parent.Rect.ToScreen : ToParent;

    /// <summary>Lower left, upper left, upper right, lower right, from the lower left corner of the screen.</summary>
    public Vector2[] Corners
    {
        get
        {
            var toScreen = ToScreen;
            Vector2[] corners = [default, new(0, size.Y), size, new(size.X, 0)];
            return Array.ConvertAll(corners, corner => Vector2.Transform(corner, toScreen));
        }
    }

    public Vector2 Center => Vector2.Transform(Size / 2, ToScreen);
    public Vector2 FromScreen(Vector2 point) => Matrix3x2.Invert(ToScreen, out var toLocal) ? Vector2.Transform(point, toLocal) : default;

    public bool Contains(Vector2 screenPoint)
    {
        var point = FromScreen(screenPoint);
        return point.X >= 0 && point.Y >= 0 && point.X <= Width && point.Y <= Height;
    }

    /// <summary>Moves the pivot to a point of the screen.</summary>
    public void MoveTo(Vector2 screenPoint)
    {
        var outer = owner.Parent?.Rect.ToScreen ?? Matrix3x2.Identity;
        if (Matrix3x2.Invert(outer, out var toLocal))
            Position += Vector2.Transform(screenPoint, toLocal) - Place - Shift;
    }

    /// <summary>Moves and resizes the rectangle to these corners on the screen, whatever its parent is.</summary>
    internal void FitTo(Vector2[] corners)
    {
        var outer = owner.Parent?.Rect.ToScreen ?? Matrix3x2.Identity;
        if (!Matrix3x2.Invert(outer, out var toLocal))
            return;
        var corner = Vector2.Transform(corners[0], toLocal);
        var up = Vector2.Transform(corners[1], toLocal);
        var right = Vector2.Transform(corners[3], toLocal);
        var scale = Vector2.Max(Vector2.Abs(Scale), new(1e-4f));
        var measured = new Vector2(Vector2.Distance(corner, right), Vector2.Distance(corner, up)) / scale;
        Shape = shape with
        {
            AnchorMin = new(0.5f), AnchorMax = new(0.5f), Margin = default, FitWidth = false, FitHeight = false, SizeDelta = measured,
            Position = corner + (right - corner) * Pivot.X + (up - corner) * Pivot.Y - OuterSize / 2 - Shift,
        };
    }
}
