/*
 * Draws a panel from the layers its style lists and computes how far that drawing reaches. Paint
 * and Bounds walk the same filtered list: the When words of a layer are tested against the
 * picture's state, so a change of state can change which layers exist. The first shown layer is
 * special: its outline clips later Inside layers and carries the glow, the default focus ring and
 * the hover veil. A Live layer takes its shadow and fill from the style's look for the state.
 * Bounds repeats offsets that Paint uses, so a change to one usually needs the other changed too.
 */
using Quenvar.Engine;
using SkiaSharp;

namespace Quenvar.Paint;

/// <summary>Paints the layers of a panel in canvas units.</summary>
sealed class PanelPainter(StyleSheet style, IconPainter icons)
{
    /// <summary>
    /// The visible width: PaintEdge strokes twice as wide and clips away the outer half.
    /// </summary>
    const float EdgeWidth = 2;

    /// <summary>Lightens a hovered panel that has no hover look of its own.</summary>
    static readonly SKColor veil = SKColors.White.WithAlpha(24);

    /// <summary>The painted area, with shadows, glows and layers that extend beyond the rectangle.</summary>
    public SKRect Bounds(PanelPicture picture, float width, float height)
    {
        var bounds = new SKRect(0, 0, width, height);
        // Inside layers are clipped to the first outline when they are painted, so they add
        // nothing to the area.
        foreach (var layer in Layers(picture).Where(layer => !layer.Inside))
        {
            var box = ShapePath.Box(layer.Box, width, height);
            // A centred stroke reaches only half its width beyond the outline, so the full width
            // leaves a margin: a stroke of 4 reaches 2 and adds 4.
            box.Inflate(layer.Stroke != null ? layer.Width : 0, layer.Stroke != null ? layer.Width : 0);
            bounds.Union(box);
            if (ShadowOf(layer, picture.State) is { } name)
                bounds.Union(Reach(box, style.Elevation(name)));
        }
        // Paint puts the glow around the first outline. Measuring from the union so far gives at
        // least as much room.
        if (GlowOf(picture) is { } glow)
            bounds.Union(Reach(bounds, glow));
        // The ring lies outside the outline by its gap plus its width. The shift is added at the
        // top and bottom alike, whatever its sign: gap 2, width 2 and shift 1 add 4 at the sides
        // and 5 above and below.
        var reach = picture.State.HasFlag(ControlState.Focused) ? style.States.Focus.Gap + style.States.Focus.Width : 0;
        bounds.Inflate(reach, reach + Math.Abs(OwnShift(picture)));
        return bounds;
    }

    /// <summary>
    /// The rectangle is a struct, so the caller's own stays unchanged. With Blur 8 and Y 4 the
    /// result reaches 8 further at the sides, 4 above and 12 below.
    /// </summary>
    static SKRect Reach(SKRect box, Elevation shadow)
    {
        box.Inflate(shadow.Blur, shadow.Blur);
        box.Offset(0, shadow.Y);
        return box;
    }

    /// <summary>
    /// The shift of a live panel stays on the canvas after the call, so a caller that goes on
    /// drawing there must save and restore around it.
    /// </summary>
    public void Paint(SKCanvas canvas, PanelPicture picture, float width, float height)
    {
        var (panel, palette) = Find(picture);
        // Stays null until one layer is painted, and so also tells whether the current layer is
        // the first.
        SKPath? first = null;
        canvas.Translate(0, OwnShift(picture));
        var glow = GlowOf(picture);
        foreach (var layer in Layers(picture))
        {
            var box = ShapePath.Box(layer.Box, width, height);
            using var path = PathOf(layer, box, width, height);
            if (layer.Inside && first != null)
            {
                canvas.Save();
                canvas.ClipPath(first, antialias: true);
            }
            if (first == null && glow != null)
                PaintGlow(canvas, path, glow);
            // Live layers count as a look of their own here, because PaintLayer draws their ring
            // itself. Without this check they would get two.
            if (first == null && picture.State.HasFlag(ControlState.Focused) && !HasLookFor(panel, ControlState.Focused))
                PaintFocus(canvas, path);
            PaintLayer(canvas, layer, path, box, picture, palette, first == null);
            // The condition must match the one before Save, or the canvas stack loses its balance.
            if (layer.Inside && first != null)
                canvas.Restore();
            // A copy is needed because the layer's own path is disposed at the end of this pass.
            first ??= new(path);
        }
        // The veil comes after the layers so that it lightens them all, within the first outline.
        if (first != null && glow != null)
        {
            using var paint = new SKPaint { IsAntialias = true, Color = veil };
            canvas.DrawPath(first, paint);
        }
        first?.Dispose();
    }

    void PaintLayer(SKCanvas canvas, PanelLayer layer, SKPath path, SKRect box, PanelPicture picture,
        IReadOnlyDictionary<string, string>? palette, bool isFirst)
    {
        if (ShadowOf(layer, picture.State) is { } shadow)
            PaintShadow(canvas, path, style.Elevation(shadow));
        if (layer.Live && picture.State.HasFlag(ControlState.Focused))
            PaintFocus(canvas, path);
        using var paint = new SKPaint { IsAntialias = true };
        if (FillOf(layer, picture.State) is { } text)
        {
            // The picture's own colour replaces the fill of the first layer only, as a gradient
            // with a single stop. A first layer without a fill ignores it.
            var fill = isFirst && picture.Color is { } color ? new Fill([Fill.ToSkia(color)], [0]) : Fill.Read(style, text, palette);
            using var shader = layer.Radial != null ? fill.Around(box, layer.Radial) : fill.Along(box, layer.Angle, layer.Repeat);
            paint.Shader = shader;
            // With a shader set, only the alpha of the paint's colour counts: an opacity of 0.5
            // gives 127.
            paint.Color = SKColors.White.WithAlpha((byte)(255 * layer.Opacity));
            if (layer.Icon != null)
            {
                // "$name" is looked up in the palette and becomes empty text if it is missing
                // there. Without a palette the text is kept as it is, with its sign.
                var icon = layer.Icon.StartsWith('$') && palette != null ? palette.GetValueOrDefault(layer.Icon[1..], "") : layer.Icon;
                icons.Paint(canvas, icon, box, paint);
            }
            else
                canvas.DrawPath(path, paint);
            // The same paint draws the stroke below. A shader left in place would override the
            // stroke's colour and be disposed by then.
            paint.Shader = null;
        }
        else if (layer.Icon != null)
        {
            // Without a fill the icon gets the state instead of a paint, so the layer's opacity
            // and gradient do not reach it.
            icons.Paint(canvas, new IconPicture(layer.Icon, picture.State), box);
        }
        if (layer.Edge > 0 && !picture.State.HasFlag(ControlState.Disabled))
            PaintEdge(canvas, path, box, layer.Edge);
        if (layer.Stroke == null)
            return;
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = layer.Width;
        paint.Color = Fill.Color(style, layer.Stroke, palette);
        // A partly drawn outline ignores its dashes: Drawn 0.25 strokes the first quarter of the
        // path as a plain line.
        using var dash = picture.Drawn < 1 ? SKPathEffect.CreateTrim(0, picture.Drawn)
            : layer.Dash == null ? null : SKPathEffect.CreateDash(layer.Dash, 0);
        paint.PathEffect = dash;
        canvas.DrawPath(path, paint);
    }

    /// <summary>Paints a shadow only outside the shape, so that it does not show through transparent surfaces.</summary>
    static void PaintShadow(SKCanvas canvas, SKPath path, Elevation shadow)
    {
        // A shadow without blur is skipped even if it has an offset, and so is one whose colour
        // can't be parsed.
        if (shadow.Blur <= 0 || !Color.TryParse(shadow.Colour, out var color))
            return;
        using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, shadow.Blur / 2);
        using var paint = new SKPaint { IsAntialias = true, Color = Fill.ToSkia(color), MaskFilter = blur };
        canvas.Save();
        // The clip must precede the translation: the cut-out stays at the shape while the shadow
        // moves down by Y.
        canvas.ClipPath(path, SKClipOperation.Difference, antialias: true);
        canvas.Translate(0, shadow.Y);
        if (path.IsRoundRect)
            canvas.DrawRoundRect(path.GetRoundRect(), paint);
        else
            canvas.DrawPath(path, paint);
        canvas.Restore();
    }

    /// <summary>Paints the glow, and a thin line, because most of these panels are covered by a picture.</summary>
    void PaintGlow(SKCanvas canvas, SKPath path, Elevation glow)
    {
        PaintShadow(canvas, path, glow);
        var color = Fill.Color(style, style.States.Focus.Stroke);
        // The stroke is centred on the outline and lies under the first layer, so an opaque fill
        // leaves only the outer half in view.
        using var paint = new SKPaint { IsAntialias = true, IsStroke = true, Color = color, StrokeWidth = 5 };
        canvas.DrawPath(path, paint);
    }

    /// <summary>
    /// Makes a ring by painting a wide band and clearing what is too near. With gap 2 and width 3
    /// the first stroke reaches 5 beyond the outline, the clearing stroke reaches 2, and the band
    /// from 2 to 5 remains.
    /// </summary>
    void PaintFocus(SKCanvas canvas, SKPath path)
    {
        var focus = style.States.Focus;
        using var paint = new SKPaint { IsAntialias = true, IsStroke = true, Color = Fill.Color(style, focus.Stroke) };
        paint.StrokeWidth = 2 * (focus.Gap + focus.Width);
        // Clearing needs a layer of its own, otherwise it would also erase what is already on the
        // canvas.
        canvas.SaveLayer();
        canvas.DrawPath(path, paint);
        paint.BlendMode = SKBlendMode.Clear;
        paint.StrokeWidth = 2 * focus.Gap;
        canvas.DrawPath(path, paint);
        // Filling with Clear removes the part of the band that lies deeper inside the shape.
        paint.IsStroke = false;
        canvas.DrawPath(path, paint);
        canvas.Restore();
    }

    /// <summary>
    /// The light fades from the given strength at the top of the box to nothing at its middle, so
    /// the lower half gets none.
    /// </summary>
    static void PaintEdge(SKCanvas canvas, SKPath path, SKRect box, float strength)
    {
        SKColor[] colors = [SKColors.White.WithAlpha((byte)(255 * strength)), SKColors.White.WithAlpha(0)];
        using var light = SKShader.CreateLinearGradient(new(0, box.Top), new(0, box.MidY), colors, SKShaderTileMode.Clamp);
        using var paint = new SKPaint { IsAntialias = true, IsStroke = true, StrokeWidth = 2 * EdgeWidth, Shader = light };
        canvas.Save();
        canvas.ClipPath(path, antialias: true);
        canvas.DrawPath(path, paint);
        canvas.Restore();
    }

    /// <summary>Whether a panel is only a rectangle of soft gradients.</summary>
    public bool IsGradient(PanelPicture picture) => picture.State == ControlState.Normal && Layers(picture).All(layer =>
        layer is { Shape: "box", Box: "0 0 w h", R: "0", Stroke: null, Edge: 0, Shadow: null, Icon: null });

    /// <summary>The outline of a panel's first layer.</summary>
    public SKPath PathOf(string panel, float width, float height)
    {
        var layer = style.Panel(panel).Layers[0];
        return PathOf(layer, ShapePath.Box(layer.Box, width, height), width, height);
    }

    SKPath PathOf(PanelLayer layer, SKRect box, float width, float height)
    {
        // Shape is either a name in the style's shapes or, if it isn't found there, the template
        // itself. Radius and depth are measured against the whole panel, not the layer's box.
        var template = style.Shapes.GetValueOrDefault(layer.Shape) ?? layer.Shape;
        var (radius, depth) = (ShapePath.Length(layer.R, width, height), ShapePath.Length(layer.D, width, height));
        return ShapePath.Make(template, box, radius, depth, layer.Mirror);
    }

    (Panel Panel, IReadOnlyDictionary<string, string>? Palette) Find(PanelPicture picture)
    {
        var panel = style.Panel(StyleSheet.FamilyOf(picture.Style));
        return (panel, panel.Palette == null ? null : style.Palette(panel.Palette, StyleSheet.VariantOf(picture.Style)));
    }

    IEnumerable<PanelLayer> Layers(PanelPicture picture) => Find(picture).Panel.Layers.Where(layer => IsShown(layer.When, picture.State));

    /// <summary>
    /// All words must hold, and "!" demands that a state is absent. "focused !disabled" shows a
    /// layer while focused, but hides it once the control is disabled too. No words means always
    /// shown; an unknown or empty word throws.
    /// </summary>
    static bool IsShown(string? when, ControlState state)
    {
        foreach (var word in when?.Split(' ') ?? [])
            if (state.HasFlag(Enum.Parse<ControlState>(word.TrimStart('!'), ignoreCase: true)) == word.StartsWith('!'))
                return false;
        return true;
    }

    /// <summary>
    /// Only one look applies, the first in this order: a panel both hovered and pressed looks
    /// pressed. Focus alone gives null.
    /// </summary>
    StateLook? LookOf(ControlState state) =>
        state.HasFlag(ControlState.Disabled) ? style.States.Disabled
        : state.HasFlag(ControlState.Pressed) ? style.States.Pressed
        : state.HasFlag(ControlState.Hover) ? style.States.Hover : null;

    /// <summary>Whether the panel has a look of its own for a state.</summary>
    static bool HasLookFor(Panel panel, ControlState state) =>
        panel.Layers.Any(layer => layer.Live || layer.When?.Contains($"{state}", StringComparison.OrdinalIgnoreCase) == true);

    /// <summary>The glow around a hovered panel that has no hover look of its own.</summary>
    Elevation? GlowOf(PanelPicture picture) =>
        (picture.State & (ControlState.Hover | ControlState.Pressed)) == ControlState.Hover && style.States.Hover.Elevation is { } name
        && !HasLookFor(Find(picture).Panel, ControlState.Hover) ? style.Elevation(name) : null;

    /// <summary>How far the content of a panel moves down in a state. On tabs and rows it moves only when pressed.</summary>
    public float Shift(string panel, ControlState state) =>
        state.HasFlag(ControlState.Pressed) || IsLive(panel) || !HasLookFor(style.Panel(StyleSheet.FamilyOf(panel)), ControlState.Hover)
            ? LookOf(state)?.OffsetY ?? 0 : 0;

    /// <summary>How far the panel itself moves down: a live panel moves with its content.</summary>
    float OwnShift(PanelPicture picture) => IsLive(picture.Style) ? Shift(picture.Style, picture.State) : 0;

    /// <summary>
    /// Looks at all layers, also those hidden in the current state, so that movement doesn't depend
    /// on the state's layers.
    /// </summary>
    bool IsLive(string panel) => style.Panel(StyleSheet.FamilyOf(panel)).Layers.Any(layer => layer.Live);

    /// <summary>
    /// A look without an elevation removes the shadow of a live layer; it does not fall back to the
    /// layer's own.
    /// </summary>
    string? ShadowOf(PanelLayer layer, ControlState state) =>
        layer.Live && LookOf(state) is { } look ? look.Elevation : layer.Shadow;

    /// <summary>
    /// Prefers the look's gradient, then the layer's fill name with the look's suffix if such a
    /// gradient exists, then the plain fill.
    /// </summary>
    string? FillOf(PanelLayer layer, ControlState state) =>
        !layer.Live || LookOf(state) is not { } look ? layer.Fill
        : look.Gradient ?? (style.Gradients.ContainsKey(layer.Fill + look.GradientSuffix) ? layer.Fill + look.GradientSuffix : layer.Fill);
}
