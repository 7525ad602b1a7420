using System.Numerics;
using System.Runtime.InteropServices;

namespace Quenvar.Engine;

/// <summary>What the player sees of a world's interface: its size, and the list of pictures to draw.</summary>
public sealed class Screen
{
    /// <summary>Everything is laid out for this size; other windows scale it and give the rest to the longer side.</summary>
    public static readonly Vector2 Reference = new(1920, 1080);

    readonly World world;
    readonly List<DrawItem> items = [];
    readonly List<RenderView> views = [];
    readonly List<Canvas> canvases = [];
    readonly DrawPass pass;

    internal Screen(World world)
    {
        this.world = world;
        pass = new(items, views, Hits);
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

    /// <summary>What the language changes about text styles, by their names.</summary>
    public IReadOnlyDictionary<string, Localization.LocalizedTextStyle>? TextStyles
    {
        get;
        set
        {
            field = value;
            world.LayoutChanged();
        }
    }

    /// <summary>Measures texts and knows the style; the plain one of the engine until somebody brings a better.</summary>
    public IPainter Painter
    {
        get;
        set
        {
            field = value;
            world.LayoutChanged();
        }
    } = new PlainPainter();

    /// <summary>What to draw, from back to front. Valid until the next frame.</summary>
    public ReadOnlySpan<DrawItem> Items => CollectionsMarshal.AsSpan(items);

    /// <summary>What can be touched, in drawing order.</summary>
    internal List<Hit> Hits { get; } = [];

    /// <summary>The texts on the screen that have no room.</summary>
    public IEnumerable<Label> CutOffLabels =>
        canvases.SelectMany(canvas => canvas.Object.GetAllInChildren<Label>()).Distinct().Where(label => label is { IsActive: true, IsCutOff: true });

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
        foreach (var view in views)
            view.IsShown = false;
        views.Clear();
        items.Clear();
        Hits.Clear();
        // Few and nearly always in order; a sort that keeps equal ones in place allocates nothing here.
        for (var i = 1; i < canvases.Count; i++)
            for (var k = i; k > 0 && canvases[k - 1].Order > canvases[k].Order; k--)
                (canvases[k - 1], canvases[k]) = (canvases[k], canvases[k - 1]);
        var toPixels = CanvasToPixels;
        foreach (var canvas in canvases)
            if (canvas.IsActive)
                pass.Run(canvas.Object, canvas.Object.Parent is { } parent ? parent.Rect.ToScreen * toPixels : toPixels, new(0, 0, PixelWidth, PixelHeight), Scale);
    }
}

/// <summary>A place on the screen that a pointer can touch.</summary>
readonly record struct Hit(SceneObject Object, Matrix3x2 ToPixels, Vector2 Size, Vector4 Clip)
{
    public bool Contains(Vector2 pixel)
    {
        if (pixel.X < Clip.X || pixel.Y < Clip.Y || pixel.X >= Clip.Z || pixel.Y >= Clip.W || !Matrix3x2.Invert(ToPixels, out var way))
            return false;
        var point = Vector2.Transform(pixel, way);
        return point.X >= 0 && point.Y >= 0 && point.X < Size.X && point.Y < Size.Y;
    }
}
