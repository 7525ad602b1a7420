using Quenvar.Engine;
using Quenvar.Media;
using SkiaSharp;

namespace Quenvar.Paint;

/// <summary>Paints the pictures of the interface in memory, by the style and for any scale.</summary>
public sealed class Painter : IPainter
{
    readonly StyleSheet style;
    readonly Typesetter typesetter;
    readonly TextPainter texts;
    readonly IconPainter icons;
    readonly PanelPainter panels;

    public Painter(StyleSheet style)
    {
        this.style = style;
        typesetter = new(style, new());
        texts = new(style);
        icons = new(style);
        panels = new(style, icons);
    }

    public TextLayout Measure(TextPicture text, float width) => typesetter.Set(text, width).Layout;

    public Color? FindColor(string name) => style.ColorByName(name) ?? (Color.TryParse(name, out var color) ? color : null);

    public PanelMeasures? FindMeasures(string panelStyle) => style.HasPanel(panelStyle) ? style.Panel(StyleSheet.FamilyOf(panelStyle)).Measures : null;

    public bool Knows(Picture picture) => picture switch
    {
        TextPicture text => style.HasType(text.Style),
        PanelPicture panel => style.HasPanel(panel.Style),
        IconPicture icon => style.HasIcon(icon.Name),
        _ => true,
    };

    public Painting Paint(Picture picture, int width, int height, float scale)
    {
        var size = new SKSize(width / scale, height / scale);
        switch (picture)
        {
            case TextPicture text:
                var set = typesetter.Set(text, size.Width, size.Height);
                return Draw(texts.Bounds(set, size.Width, size.Height), scale, canvas => texts.Paint(canvas, set, text.Color, style.ColorOn(text.Ground)));
            case PanelPicture panel:
                return Draw(panels.Bounds(panel, size.Width, size.Height), scale, canvas => panels.Paint(canvas, panel, size.Width, size.Height));
            case IconPicture icon:
                var box = SKRect.Create(size);
                return Draw(box, scale, canvas => icons.Paint(canvas, icon, box));
            case BitmapPicture bitmap:
                return new(bitmap.Image);
            default:
                EngineLog.Error($"Nobody can paint {picture}");
                return new(new(1, 1));
        }
    }

    /// <summary>Paints the area around a rectangle whose top left corner is the origin.</summary>
    static unsafe Painting Draw(SKRect area, float scale, Action<SKCanvas> paint)
    {
        var left = (int)MathF.Ceiling(-area.Left * scale);
        var top = (int)MathF.Ceiling(-area.Top * scale);
        var image = new ImageData(Math.Max(1, left + (int)MathF.Ceiling(area.Right * scale)), Math.Max(1, top + (int)MathF.Ceiling(area.Bottom * scale)));
        fixed (byte* pixels = image.Pixels)
        {
            using var surface = SKSurface.Create(new SKImageInfo(image.Width, image.Height, SKColorType.Rgba8888, SKAlphaType.Premul), (nint)pixels, image.Width * 4);
            surface.Canvas.Translate(left, top);
            surface.Canvas.Scale(scale);
            paint(surface.Canvas);
            surface.Flush();
        }
        return new(image, left, top);
    }
}
