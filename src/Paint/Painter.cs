using Quenvar.Engine;
using Quenvar.Media;
using SkiaSharp;

namespace Quenvar.Paint;

/// <summary>Paints the pictures of the interface in memory, from the style and for any scale.</summary>
public sealed class Painter : IPainter
{
    const int MaxPictureSize = 8192;

    readonly string contentFolder;
    readonly StyleSheet style;
    readonly Typesetter typesetter;
    readonly TextPainter texts;
    readonly IconPainter icons;
    readonly PanelPainter panels;
    readonly CardPainter cards;
    readonly LandPainter lands;

    /// <summary>Takes the style from the folder's "ui", and authored pictures by their paths in it.</summary>
    public Painter(string? contentFolder = null)
    {
        this.contentFolder = contentFolder ??= ContentFiles.Folder;
        style = StyleSheet.Load(Path.Combine(contentFolder, "ui"));
        typesetter = new(style, new());
        texts = new(style);
        icons = new(style);
        panels = new(style, icons);
        cards = new(style, panels, icons, typesetter, texts);
        lands = new(style);
    }

    public TextLayout Measure(TextPicture text, float width) => typesetter.Set(text, width).Layout;

    public Color? FindColor(string name) => style.ColorByName(name) ?? (Color.TryParse(name, out var color) ? color : null);

    /// <summary>The colours of one palette of the style, in their order; null for an unknown one.</summary>
    public Color[]? FindPalette(string family, string name) =>
        style.PaletteColors(family, name)?.Select(color => FindColor(color)!.Value).ToArray();

    public PanelMeasures? FindMeasures(string panelStyle) =>
        style.HasPanel(panelStyle) ? style.Panel(StyleSheet.FamilyOf(panelStyle)).Measures : null;

    public bool Knows(Picture picture) => picture switch
    {
        TextPicture text => style.HasType(text.Style),
        PanelPicture panel => style.HasPanel(panel.Style),
        IconPicture icon => style.HasIcon(icon.Name),
        CardPicture card => style.HasPanel($"card/{card.Rarity}"),
        SpritePicture sprite => style.Sprite(sprite.Path) is { } painted ? Knows(painted) : FindSprite(sprite.Path) != null,
        LandPicture land => style.HasLand(land.Kind),
        _ => true,
    };

    public Painting Paint(Picture picture, int width, int height, float scale)
    {
        var size = new SKSize(width / scale, height / scale);
        switch (picture)
        {
            case TextPicture text:
                return Paint(text, size, scale);
            case PanelPicture panel:
                return Draw(panels.Bounds(panel, size.Width, size.Height), scale,
                    canvas => panels.Paint(canvas, panel, size.Width, size.Height));
            case IconPicture icon:
                return Draw(SKRect.Create(size), scale, canvas => icons.Paint(canvas, icon, SKRect.Create(size)));
            case CardPicture card:
                return Draw(cards.Bounds(card, size), scale, canvas => cards.Paint(canvas, card, size));
            case SpritePicture sprite when style.Sprite(sprite.Path) is { } painted:
                return Paint(painted, width, height, scale);
            case SpritePicture sprite:
                return Draw(SKRect.Create(size), scale, canvas => PaintSprite(canvas, sprite.Path, SKRect.Create(size)));
            case LandPicture land:
                return Draw(SKRect.Create(size), scale, canvas => lands.Paint(canvas, land, size));
            case BitmapPicture bitmap:
                return new(bitmap.Image);
            default:
                EngineLog.Error($"Nobody can paint {picture}");
                return new(new(1, 1));
        }
    }

    /// <summary>Paints a text. If it is lower than its box, it is centred vertically.</summary>
    Painting Paint(TextPicture text, SKSize size, float scale)
    {
        var set = typesetter.Set(text, size.Width, size.Height);
        var top = Math.Max(0, size.Height - set.Layout.Height) / 2;
        return Draw(texts.Bounds(set, size.Width, size.Height), scale, canvas =>
        {
            canvas.Translate(0, top);
            texts.Paint(canvas, set, text.Color, style.ColorOn(text.Ground));
        });
    }

    public float FindShift(string panelStyle, ControlState state) => -panels.Shift(panelStyle, state);

    string? FindSprite(string path) =>
        new[] { ".png", ".webp", ".jpg" }.Select(ending => Path.Combine(contentFolder, path + ending)).FirstOrDefault(File.Exists);

    void PaintSprite(SKCanvas canvas, string path, SKRect box)
    {
        using var image = FindSprite(path) is { } file ? SKImage.FromEncodedData(file) : null;
        if (image == null)
            EngineLog.Error($"There is no picture {path}");
        else
            canvas.DrawImage(image, box, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }

    public byte[] EncodeJpeg(ImageData image, int quality)
    {
        using var pixels = SKImage.FromPixelCopy(new(image.Width, image.Height, SKColorType.Rgba8888, SKAlphaType.Opaque), image.Pixels);
        using var file = pixels.Encode(SKEncodedImageFormat.Jpeg, quality);
        return file.ToArray();
    }

    public unsafe ImageData? Decode(byte[] file)
    {
        using var codec = SKCodec.Create(new SKMemoryStream(file));
        if (codec == null || codec.Info.Width > MaxPictureSize || codec.Info.Height > MaxPictureSize)
            return null;
        var image = new ImageData(codec.Info.Width, codec.Info.Height);
        fixed (byte* pixels = image.Pixels)
            return codec.GetPixels(InfoOf(image), (nint)pixels) == SKCodecResult.Success ? image : null;
    }

    static SKImageInfo InfoOf(ImageData image) => new(image.Width, image.Height, SKColorType.Rgba8888, SKAlphaType.Premul);

    /// <summary>Paints the area around a rectangle whose top left corner is the origin.</summary>
    static unsafe Painting Draw(SKRect area, float scale, Action<SKCanvas> paint)
    {
        var left = (int)MathF.Ceiling(-area.Left * scale);
        var top = (int)MathF.Ceiling(-area.Top * scale);
        var image = new ImageData(Math.Max(1, left + (int)MathF.Ceiling(area.Right * scale)),
            Math.Max(1, top + (int)MathF.Ceiling(area.Bottom * scale)));
        fixed (byte* pixels = image.Pixels)
        {
            using var surface = SKSurface.Create(InfoOf(image), (nint)pixels, image.Width * 4);
            surface.Canvas.Translate(left, top);
            surface.Canvas.Scale(scale);
            paint(surface.Canvas);
            surface.Flush();
        }
        return new(image, left, top);
    }
}
