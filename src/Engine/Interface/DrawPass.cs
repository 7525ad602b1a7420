using System.Numerics;

namespace Quenvar.Engine;

/// <summary>Walks the objects of a canvas and collects what they draw.</summary>
public sealed class DrawPass
{
    // How far shadows and glows may reach out of a rectangle, in canvas units.
    const float Reach = 64;

    readonly List<DrawItem> items;
    readonly List<Hit> hits;
    Matrix3x2 toPixels;
    Vector4 clip;
    float scale, alpha, grey;
    bool canTouch;

    internal DrawPass(List<DrawItem> items, List<Hit> hits) => (this.items, this.hits) = (items, hits);

    /// <summary>The size of the rectangle that draws, in canvas units.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>The panel behind the current object; set by each panel for everything that is drawn on it.</summary>
    public Ground? Ground { get; set; }

    /// <summary>How far the children of the object that draws move up with its panel, in canvas units.</summary>
    public float ContentShift { get; set; }

    internal void Run(SceneObject root, Matrix3x2 parent, Vector4 window, float pixelsPerUnit)
    {
        (scale, alpha, grey, canTouch, clip, Ground) = (pixelsPerUnit, 1, 0, true, window, null);
        Visit(root, parent);
    }

    /// <summary>Draws an object of any canvas here, where it stands on the screen.</summary>
    internal void DrawLifted(SceneObject node) =>
        Visit(node, (node.Parent?.Rect.ToScreen ?? Matrix3x2.Identity) * node.World.Screen.CanvasToPixels);

    void Visit(SceneObject node, in Matrix3x2 parent)
    {
        if (!node.ActiveSelf || node.IsDestroyed)
            return;
        var before = (toPixels, clip, alpha, grey, canTouch, Ground, Size);
        var rect = node.Rect;
        var size = rect.Size;
        var place = rect.ToParent * parent;
        (toPixels, Size, ContentShift) = (place, size, 0);
        if (node.Get<CanvasGroup>() is { Enabled: true, IsAwake: true } group)
        {
            alpha *= group.Alpha;
            grey = Math.Max(grey, group.Grey);
            canTouch &= group.BlocksPointer;
        }
        var isTouched = false;
        var components = node.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not { Enabled: true, IsAwake: true } component)
                continue;
            if (component is Graphic graphic)
            {
                Draw(graphic);
                isTouched |= graphic.BlocksPointer;
            }
            else if (component is Mask)
                Clip();
        }
        if (isTouched && canTouch)
            hits.Add(new(node, place, size, clip));
        if (ContentShift != 0)
            place = Matrix3x2.CreateTranslation(0, ContentShift) * place;
        if (alpha > 0)
            for (var i = 0; i < node.Children.Count; i++)
                if (!node.Children[i].IsLifted)
                    Visit(node.Children[i], place);
        (toPixels, clip, alpha, grey, canTouch, Ground, Size) = before;
    }

    /// <summary>A graphic that throws is reported and disabled; the others are still drawn.</summary>
    void Draw(Graphic graphic)
    {
        try
        {
            graphic.Draw(this);
        }
        catch (Exception exception)
        {
            SafeInvoke.LogException(exception);
            graphic.Enabled = false;
        }
    }

    /// <summary>Clips what is drawn from here on to this rectangle.</summary>
    public void Clip()
    {
        var box = Bounds(default, Size);
        clip = new(Math.Max(clip.X, box.X), Math.Max(clip.Y, box.Y), Math.Min(clip.Z, box.Z), Math.Min(clip.W, box.W));
    }

    /// <summary>The window pixels around a part of the rectangle: left, top, right, bottom.</summary>
    Vector4 Bounds(Vector2 corner, Vector2 size)
    {
        var a = Vector2.Transform(corner, toPixels);
        var b = Vector2.Transform(corner + size, toPixels);
        if (toPixels.M12 == 0 && toPixels.M21 == 0)
            return new(Math.Min(a.X, b.X), Math.Min(a.Y, b.Y), Math.Max(a.X, b.X), Math.Max(a.Y, b.Y));
        var c = Vector2.Transform(corner + size with { X = 0 }, toPixels);
        var d = Vector2.Transform(corner + size with { Y = 0 }, toPixels);
        var min = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
        var max = Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d));
        return new(min.X, min.Y, max.X, max.Y);
    }

    /// <summary>Draws a picture over the whole rectangle.</summary>
    public void Add(Graphic owner, Picture picture) => Add(owner, picture, default, Size);

    /// <summary>Draws into a part of the rectangle, from its lower left corner on.</summary>
    /// <param name="shown">The visible part of the picture, 0 to 1 (left, top, right, bottom); null for all of it.</param>
    public void Add(Graphic owner, Picture? picture, Vector2 corner, Vector2 size, Vector4? shown = null, RenderView? view = null,
        Color? tint = null)
    {
        var part = shown ?? new(0, 0, 1, 1);
        var colour = tint ?? owner.Tint;
        var opacity = alpha * colour.A;
        if (opacity < 0.5f || size.X <= 0 || size.Y <= 0 || part.X >= part.Z || part.Y >= part.W)
            return;
        var box = Bounds(corner, size);
        var reach = Reach * scale;
        var spill = picture is TextPicture { Overflow: TextOverflow.Spill } ? float.PositiveInfinity : reach;
        if (box.X - spill > clip.Z || box.Z + spill < clip.X || box.Y - reach > clip.W || box.W + reach < clip.Y
            || clip.X >= clip.Z || clip.Y >= clip.W)
            return;
        var pixels = PixelSize(size);
        if (view != null)
            (view.Width, view.Height) = ((int)pixels.X, (int)pixels.Y);
        items.Add(new()
        {
            Picture = picture,
            View = view,
            Owner = picture is TextPicture or CardPicture ? owner : null,
            Size = pixels,
            Place = PlaceOf(corner, size),
            Part = part,
            Clip = clip,
            Tint = colour with { A = (byte)(opacity + 0.5f) },
            Grey = Math.Max(grey, owner.Grey),
            Material = owner.Material,
        });
    }

    /// <summary>Draws a picture as large as the rectangle, enlarged from a corner that may lie outside.</summary>
    public void AddScaled(Graphic owner, Picture picture, Vector2 corner, float enlargement)
    {
        var before = toPixels;
        toPixels = new Matrix3x2(enlargement, 0, 0, enlargement, corner.X, corner.Y) * toPixels;
        Add(owner, picture);
        toPixels = before;
    }

    // Rounded up, so that a text is never painted narrower than it was measured.
    Vector2 PixelSize(Vector2 size) => new(MathF.Ceiling(size.X * scale - 0.01f), MathF.Ceiling(size.Y * scale - 0.01f));

    Matrix3x2 PlaceOf(Vector2 corner, Vector2 size)
    {
        var unit = 1 / scale;
        var place = new Matrix3x2(unit, 0, 0, -unit, corner.X, corner.Y + size.Y) * toPixels;
        // Pictures that are neither turned nor scaled are placed on whole pixels, so that they stay sharp.
        if (place.M12 == 0 && place.M21 == 0 && Math.Abs(place.M11 - 1) < 1e-4f && Math.Abs(place.M22 - 1) < 1e-4f)
            place = Matrix3x2.CreateTranslation(MathF.Round(place.M31), MathF.Round(place.M32));
        return place;
    }
}
