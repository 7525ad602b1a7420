/*
 * Turns picture descriptions into pixels, and converts between image files and pixels. Paint
 * chooses a painter by the kind of picture and passes its work to Draw, which runs it on a
 * temporary Skia surface. Trim then copies out the part that has pixels and notes where it lies
 * relative to the picture's origin. Sprites are first looked up in the style and only then as
 * files in the content folder.
 */
using System.Runtime.InteropServices;
using Quenvar.Engine;
using Quenvar.Media;
using SkiaSharp;

namespace Quenvar.Paint;

/// <summary>Paints the pictures of the interface in memory, from the style and for any scale.</summary>
public sealed class Painter : IPainter
{
    const int MaxPictureSize = 8192;

    /// <summary>Gradients with more pixels than this are painted in half the width and height, which looks the same.</summary>
    const int MaxGradient = 1 << 16;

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
        // The style comes first because the objects below keep it, and each painter takes only
        // those built above it. An unreadable style doesn't stop the constructor: Load logs the
        // error and returns a nearly empty one.
        style = StyleSheet.Load(Path.Combine(contentFolder, "ui"));
        typesetter = new(style, new());
        texts = new(style);
        icons = new(style);
        panels = new(style, icons);
        cards = new(style, panels, icons, typesetter, texts);
        lands = new(style, icons);
    }

    public TextLayout Measure(TextPicture text, float width) => typesetter.Set(text, width).Layout;

    /// <summary>
    /// ColorByName tries hex only after a "#", so other spellings that TryParse accepts get their
    /// chance here.
    /// </summary>
    public Color? FindColor(string name) => style.ColorByName(name) ?? (Color.TryParse(name, out var color) ? color : null);

    /// <summary>The colours of one palette of the style, in their order; null for an unknown one.</summary>
    public Color[]? FindPalette(string family, string name) =>
        style.PaletteColors(family, name)?.Select(color => FindColor(color)!.Value).ToArray();

    /// <summary>
    /// HasPanel is asked first because Panel would log an unknown name as an error and return its
    /// replacement.
    /// </summary>
    public PanelMeasures? FindMeasures(string panelStyle) =>
        style.HasPanel(panelStyle) ? style.Panel(StyleSheet.FamilyOf(panelStyle)).Measures : null;

    /// <summary>
    /// A sprite that the style maps to another picture is known only if that picture is; otherwise
    /// a file must exist.
    /// </summary>
    public bool Knows(Picture picture) => picture switch
    {
        TextPicture text => style.HasType(text.Style),
        PanelPicture panel => style.HasPanel(panel.Style),
        IconPicture icon => style.HasIcon(icon.Name),
        CardPicture card => style.HasPanel($"card/{card.Rarity}"),
        SpritePicture sprite => style.Sprite(sprite.Path) is { } painted ? Knows(painted) : FindSprite(sprite.Path) != null,
        LandPicture land => style.Land(land.Name) != null,
        _ => true,
    };

    public Painting Paint(Picture picture, int width, int height, float scale)
    {
        // Width and height are in pixels, the painters' size is in canvas units: 300 pixels at
        // scale 1.5 are 200 units.
        var size = new SKSize(width / scale, height / scale);
        switch (picture)
        {
            case TextPicture text:
                return Paint(text, size, scale);
            case PanelPicture panel:
                // The lowest bit of width | height is set if either is odd, so only pictures with
                // two even sides are halved. 512 x 256 is above the limit, 256 x 256 just meets it
                // and is painted in full.
                var isHalved = width * height > MaxGradient && (width | height) % 2 == 0 && panels.IsGradient(panel);
                return Draw(panels.Bounds(panel, size.Width, size.Height), scale,
                    canvas => panels.Paint(canvas, panel, size.Width, size.Height), isHalved ? 2 : 1);
            case IconPicture icon:
                return Draw(SKRect.Create(size), scale, canvas => icons.Paint(canvas, icon, SKRect.Create(size)));
            case CardPicture card:
                return Draw(cards.Bounds(card, size), scale, canvas => cards.Paint(canvas, card, size));
            // This case must stand before the next one, so that the style wins over a file. Sprite
            // returns a panel, land or icon and never another sprite, so the call goes one level
            // deep.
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
        // A text of height 60 in a box of 100 starts at 20; one that is higher than its box starts
        // at 0 and runs over the bottom.
        var top = Math.Max(0, size.Height - set.Layout.Height) / 2;
        return Draw(texts.Bounds(set, size.Width, size.Height), scale, canvas =>
        {
            canvas.Translate(0, top);
            texts.Paint(canvas, set, text.Color, style.ColorOn(text.Ground));
        });
    }

    public float FindShift(string panelStyle, ControlState state) => -panels.Shift(panelStyle, state);

    /// <summary>
    /// The order of the endings decides when several files share a name: ".png" wins.
    /// </summary>
    string? FindSprite(string path) =>
        new[] { ".png", ".webp", ".jpg" }.Select(ending => Path.Combine(contentFolder, path + ending)).FirstOrDefault(File.Exists);

    void PaintSprite(SKCanvas canvas, string path, SKRect box)
    {
        // The image is null both without a file and for one that Skia can't decode. Either way the
        // canvas stays empty, and Trim makes a single transparent pixel of it.
        using var image = FindSprite(path) is { } file ? SKImage.FromEncodedData(file) : null;
        if (image == null)
            EngineLog.Error($"There is no picture {path}");
        else
            canvas.DrawImage(image, box, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }

    public unsafe byte[] EncodeJpeg(ImageData image, int quality)
    {
        // The pixmap only points at the array, so encoding must finish while the array is pinned.
        // JPEG has no transparency, hence the opaque alpha type.
        fixed (byte* first = image.Pixels)
        {
            using var pixels = new SKPixmap(new(image.Width, image.Height, SKColorType.Rgba8888, SKAlphaType.Opaque), (nint)first);
            using var file = pixels.Encode(SKEncodedImageFormat.Jpeg, quality)!;
            return file.ToArray();
        }
    }

    public unsafe ImageData? Decode(byte[] file)
    {
        using var codec = SKCodec.Create(new SKMemoryStream(file));
        // The codec knows the size before memory for the pixels is taken. A side of 8192 still
        // passes; a larger one gives null, as does data that no codec reads.
        if (codec == null || codec.Info.Width > MaxPictureSize || codec.Info.Height > MaxPictureSize)
            return null;
        var image = new ImageData(codec.Info.Width, codec.Info.Height);
        // Anything but full success, such as a file that is cut short, gives null and not half a
        // picture.
        fixed (byte* pixels = image.Pixels)
            return codec.GetPixels(InfoOf(image.Width, image.Height), (nint)pixels) == SKCodecResult.Success ? image : null;
    }

    /// <summary>
    /// Four bytes per pixel, with the colours multiplied by alpha. A fully transparent pixel is
    /// therefore 0 as a whole, which Trim relies on.
    /// </summary>
    static SKImageInfo InfoOf(int width, int height) => new(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);

    /// <summary>Paints the area around a rectangle whose top left corner is the origin, and keeps the part with pixels in it.</summary>
    /// <param name="stretch">How much larger the picture is shown than painted.</param>
    static Painting Draw(SKRect area, float scale, Action<SKCanvas> paint, int stretch = 1)
    {
        scale /= stretch;
        // Rounding up puts the origin on a whole pixel without cutting the area: a left side of
        // -10.2 at scale 1 gives 11.
        var left = (int)MathF.Ceiling(-area.Left * scale);
        var top = (int)MathF.Ceiling(-area.Top * scale);
        // Not in managed memory: most of a screen's pictures are larger than what remains of them.
        using var surface = SKSurface.Create(InfoOf(Math.Max(1, left + (int)MathF.Ceiling(area.Right * scale)),
            Math.Max(1, top + (int)MathF.Ceiling(area.Bottom * scale))));
        // Translating before scaling makes left and top count in pixels.
        surface.Canvas.Translate(left, top);
        surface.Canvas.Scale(scale);
        paint(surface.Canvas);
        // These pixels are the surface's own memory, so Trim has to copy what it keeps before the
        // surface is disposed of.
        using var pixels = surface.PeekPixels();
        var painting = Trim(pixels.GetPixelSpan<uint>(), pixels.Width, pixels.Height, left, top);
        // With a stretch of 2 the image keeps its smaller number of pixels, while its offset and
        // size are doubled to match the full scale.
        return new(painting.Image, painting.Left * stretch, painting.Top * stretch) { Size = painting.Size * stretch };
    }

    /// <summary>Cuts off the transparent sides of a picture, whose pixels would take time in each frame.</summary>
    static Painting Trim(ReadOnlySpan<uint> pixels, int width, int height, int originX, int originY)
    {
        // The bounds start inside out, so the first row with pixels sets all four. An empty
        // picture leaves right at 0, which the test after the loop catches.
        var (left, top, right, bottom) = (width, height, 0, 0);
        for (var y = 0; y < height; y++)
        {
            var row = pixels.Slice(y * width, width);
            var first = row.IndexOfAnyExcept(0u);
            if (first < 0)
                continue;
            (left, right) = (Math.Min(left, first), Math.Max(right, row.LastIndexOfAnyExcept(0u) + 1));
            (top, bottom) = (Math.Min(top, y), y + 1);
        }
        if (right <= left)
            return new(new(1, 1));
        // One transparent pixel stays, into which the edge fades where the picture is turned or scaled.
        (left, top) = (Math.Max(left - 1, 0), Math.Max(top - 1, 0));
        (right, bottom) = (Math.Min(right + 1, width), Math.Min(bottom + 1, height));
        // A picture in one colour is stored as a single pixel, and only Size keeps its extent. The
        // test covers the whole surface, so one transparent pixel in a margin rules it out.
        var isPlain = !pixels.ContainsAnyExcept(pixels[0]);
        var image = isPlain ? new ImageData(1, 1) : new(right - left, bottom - top);
        // A view of the image's bytes as whole pixels: copying into it fills the image.
        var kept = MemoryMarshal.Cast<byte, uint>(image.Pixels.AsSpan());
        for (var y = 0; y < image.Height; y++)
            pixels.Slice((top + y) * width + left, image.Width).CopyTo(kept[(y * image.Width)..]);
        // The offset leads from the origin to the corner that was kept: with the origin at 11 and
        // 8 columns cut off, it is 3 pixels to the left.
        return new(image, originX - left, originY - top) { Size = new(right - left, bottom - top) };
    }
}
