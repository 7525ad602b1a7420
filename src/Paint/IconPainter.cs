using Quenvar.Engine;
using SkiaSharp;

namespace Quenvar.Paint;

/// <summary>Paints icons, which have one colour, and emblems, which have many: "rank/Rare/swords" names emblem, palette and icon.</summary>
sealed class IconPainter(StyleSheet style)
{
    const float IconSize = 24;
    readonly RecentCache<string, SKPath> paths = new(256);

    public void Paint(SKCanvas canvas, IconPicture picture, SKRect box)
    {
        var parts = picture.Name.Split('/');
        if (picture.Color == null && style.Emblem(parts[0]) is { } emblem && (emblem.Palette == null || parts.Length > 1))
        {
            PaintEmblem(canvas, emblem, parts, box, picture.State);
            return;
        }
        var plain = picture.State.HasFlag(ControlState.Disabled) ? "textMuted" : "textPrimary";
        var color = picture.Color is { } given ? Fill.ToSkia(given) : Fill.Color(style, style.ColorOn(picture.Ground) ?? plain);
        using var paint = new SKPaint { IsAntialias = true, Color = color };
        Paint(canvas, picture.Name, box, paint);
    }

    /// <summary>Paints an icon as large as fits into the middle of the box.</summary>
    public void Paint(SKCanvas canvas, string name, SKRect box, SKPaint paint)
    {
        var size = Math.Min(box.Width, box.Height);
        using var path = new SKPath(PathOf(style.Icon(name) ?? style.Icon("help") ?? ""));
        path.FillType = SKPathFillType.EvenOdd;
        path.Transform(SKMatrix.CreateScaleTranslation(size / IconSize, size / IconSize, box.MidX - size / 2, box.MidY - size / 2));
        canvas.DrawPath(path, paint);
    }

    void PaintEmblem(SKCanvas canvas, Emblem emblem, string[] name, SKRect box, ControlState state)
    {
        var palette = emblem.Palette != null && name.Length > 1 ? style.Palette(emblem.Palette, name[1]) : null;
        var scale = Math.Min(box.Width / emblem.ViewBox[0], box.Height / emblem.ViewBox[1]);
        canvas.Save();
        canvas.Translate(box.MidX - emblem.ViewBox[0] * scale / 2, box.MidY - emblem.ViewBox[1] * scale / 2);
        canvas.Scale(scale);
        using var paint = new SKPaint { IsAntialias = true };
        foreach (var layer in emblem.Layers)
        {
            var path = layer.Path == null ? null : PathOf(layer.Path);
            var area = path?.Bounds ?? SKRect.Create(layer.Icon![0], layer.Icon[1], layer.Icon[2], layer.Icon[2]);
            using var shader = Fill.Read(style, layer.Fill, palette).Along(area, 90, 0);
            paint.Shader = shader;
            paint.Color = SKColors.White.WithAlpha((byte)(255 * layer.Opacity * (state.HasFlag(ControlState.Disabled) ? 0.35f : 1)));
            if (path != null)
                canvas.DrawPath(path, paint);
            else if (name.Length > 2)
                Paint(canvas, name[2], area, paint);
        }
        canvas.Restore();
    }

    SKPath PathOf(string data) => paths.GetOrAdd(data, static text => SKPath.ParseSvgPathData(text) ?? new SKPath());
}
