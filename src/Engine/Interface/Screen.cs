using System.Numerics;
using System.Runtime.InteropServices;

namespace Quenvar.Engine;

/// <summary>The screen of a world: its size, and the list of pictures to draw.</summary>
public sealed class Screen
{
    /// <summary>Everything is laid out for this size, scaled to the window, and extended if its proportions differ.</summary>
    public static readonly Vector2 Reference = new(1920, 1080);

    readonly World world;
    readonly List<DrawItem> items = [];
    readonly List<Canvas> canvases = [];
    readonly DrawPass pass;

    internal Screen(World world)
    {
        this.world = world;
        pass = new(items, Hits);
    }

    public int PixelWidth { get; private set; } = (int)Reference.X;
    public int PixelHeight { get; private set; } = (int)Reference.Y;

    /// <summary>Pixels for each canvas unit.</summary>
    public float Scale { get; private set; } = 1;

    /// <summary>In canvas units.</summary>
    public Vector2 Size { get; private set; } = Reference;

    /// <summary>The language is written from right to left; layouts that follow the writing are mirrored.</summary>
    public bool IsRightToLeft
    {
        get;
        set
        {
            field = value;
            world.LayoutChanged();
        }
    }

    /// <summary>The changes of the current language to text styles, by their names.</summary>
    public IReadOnlyDictionary<string, Localization.LocalizedTextStyle>? TextStyles
    {
        get;
        set
        {
            field = value;
            world.LayoutChanged();
        }
    }

    /// <summary>Measures texts and knows the style; a plain one until the program sets its own.</summary>
    public IPainter Painter
    {
        get;
        set
        {
            field = value;
            world.LayoutChanged();
        }
    } = new PlainPainter();

    /// <summary>Texts or panels were missing from the last frame, because they are still being painted. Bitmaps take longer.</summary>
    public bool IsUnfinished { get; set; }

    /// <summary>What to draw, from back to front. Valid until the next frame.</summary>
    public ReadOnlySpan<DrawItem> Items => CollectionsMarshal.AsSpan(items);

    /// <summary>The areas that receive the pointer, in drawing order.</summary>
    internal List<Hit> Hits { get; } = [];

    /// <summary>The texts on the screen that do not fit their rectangles.</summary>
    public IEnumerable<Label> CutOffLabels =>
        canvases.SelectMany(canvas => canvas.Object.GetAllInChildren<Label>()).Distinct()
            .Where(label => label is { IsActive: true, IsCutOff: true });

    public event Action? Resized;

    public void Resize(int width, int height)
    {
        if (width < 1 || height < 1 || width == PixelWidth && height == PixelHeight)
            return;
        (PixelWidth, PixelHeight) = (width, height);
        Scale = Math.Min(width / Reference.X, height / Reference.Y);
        Size = new Vector2(width, height) / Scale;
        world.LayoutChanged();
        Resized?.Invoke();
    }

    /// <summary>From window pixels, y down, to canvas units, y up.</summary>
    public Vector2 FromPixels(Vector2 pixel) => new(pixel.X / Scale, (PixelHeight - pixel.Y) / Scale);
    public Vector2 ToPixels(Vector2 point) => new(point.X * Scale, PixelHeight - point.Y * Scale);

    internal Matrix3x2 CanvasToPixels => new(Scale, 0, 0, -Scale, 0, PixelHeight);

    internal void Add(Canvas canvas) => canvases.Add(canvas);
    internal void Remove(Canvas canvas) => canvases.Remove(canvas);

    internal void Draw()
    {
        items.Clear();
        Hits.Clear();
        // An insertion sort: stable, without allocations, and quick for a few canvases that are nearly always in order.
        for (var i = 1; i < canvases.Count; i++)
            for (var k = i; k > 0 && canvases[k - 1].Order > canvases[k].Order; k--)
                (canvases[k - 1], canvases[k]) = (canvases[k], canvases[k - 1]);
        var toPixels = CanvasToPixels;
        foreach (var canvas in canvases)
            if (canvas.IsActive)
                pass.Run(canvas.Object, canvas.Object.Parent is { } parent ? parent.Rect.ToScreen * toPixels : toPixels,
                    new(0, 0, PixelWidth, PixelHeight), Scale);
    }
}

/// <summary>An area of the screen that receives the pointer.</summary>
readonly record struct Hit(SceneObject Object, Matrix3x2 ToPixels, Vector2 Size, Vector4 Clip)
{
    public bool Contains(Vector2 pixel)
    {
        if (pixel.X < Clip.X || pixel.Y < Clip.Y || pixel.X >= Clip.Z || pixel.Y >= Clip.W || !Matrix3x2.Invert(ToPixels, out var toLocal))
            return false;
        var point = Vector2.Transform(pixel, toLocal);
        return point.X >= 0 && point.Y >= 0 && point.X < Size.X && point.Y < Size.Y;
    }
}
