/*
 * Paints a poster on a CPU surface and returns it as PNG bytes. PaintPng draws the field, figures,
 * sprites and shade in that order, so later ones cover earlier ones. Figures are rendered in 3D by
 * SoftwareRenderer, and sprites come from the style's Painter; both reach the canvas through
 * DrawWithShadow. The tools behind the properties are made at first use and then kept, without a
 * lock, which is why one thread at a time may use it.
 */
using Quenvar.Forge;
using Quenvar.Lirra.Fighters;
using Quenvar.Lirra.Figures;
using Quenvar.Paint;
using SkiaSharp;

namespace Quenvar.Lirra.Posters;

/// <summary>Paints a poster from its recipe. Needs neither a window nor a session; to be used by one thread at a time.</summary>
sealed class PosterPainter(string contentFolder, string cacheFolder)
{
    /// <summary>
    /// Figures are rendered at this multiple of the poster's size, and drawing them scaled down
    /// smooths their edges.
    /// </summary>
    const int Supersampling = 2, RayCount = 12;

    static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear);

    readonly string lookFolder = Path.Combine(contentFolder, "look");

    public Painter Painter => field ??= new(contentFolder);
    public Wardrobe Wardrobe => field ??= new(lookFolder);
    FigureBuilder Builder => field ??= new(lookFolder, Path.Combine(cacheFolder, "bodies"));
    /// <summary>
    /// Loads the figure builder and the motions, which a poster without figures does not need.
    /// </summary>
    CardStage Stages => field ??= new(lookFolder, Builder, FighterMotion.Load(contentFolder));

    /// <param name="isDark">Grey and dimmed, for an event that is not running.</param>
    public byte[] PaintPng(Poster poster, bool isDark)
    {
        // Size must hold two numbers, width first.
        var (width, height) = (poster.Size[0], poster.Size[1]);
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        var canvas = surface.Canvas;
        // Each output channel mixes all three inputs with nearly the same proportions, which
        // removes the hue. The weights add up to about half, so white becomes a mid grey; alpha is
        // kept.
        using var dimmed = new SKPaint
        {
            ColorFilter = SKColorFilter.CreateColorMatrix(
                [.16f, .27f, .06f, 0, .03f, .15f, .26f, .06f, 0, .02f, .17f, .29f, .08f, 0, .05f, 0, 0, 0, 1, 0]),
        };
        // The filter acts on the finished layer at Restore, so it dims everything alike. Restore
        // must therefore come before the pixels are read.
        canvas.SaveLayer(isDark ? dimmed : null);
        if (poster.Field.Length > 0)
            PaintField(canvas, poster, width, height);
        foreach (var figure in poster.Figures)
            PaintFigure(canvas, figure, width, height);
        foreach (var sprite in poster.Sprites)
            PaintSprite(canvas, sprite, width, height);
        if (poster.Shade > 0)
            PaintShade(canvas, width, height, poster.Shade);
        canvas.Restore();
        // The pixmap points into the surface's memory, so the surface has to live until the
        // encoding is done.
        using var pixels = surface.PeekPixels();
        using var png = pixels.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, 2))!;
        return png.ToArray();
    }

    void PaintField(SKCanvas canvas, Poster poster, int width, int height)
    {
        // Crown .22 and pelvis .72 put the focus at .94 / 2.3 = .41 of the height, a little above
        // the middle between them.
        var focus = poster.Focus is [var x, var y] ? new SKPoint(x * width, y * height)
            : poster.Figures is [var figure, ..] ? new(figure.X * width, (figure.Crown + figure.Pelvis) / 2.3f * height)
            : poster.Sprites is [var sprite, ..] ? new(sprite.X * width, sprite.Y * height)
            : new SKPoint(width / 2f, height / 2f);
        var reach = .8f * Math.Max(width, height);
        // The palette must exist: PosterBook.Findings reports a recipe that names an unknown one.
        var colors = Painter.FindPalette("fields", poster.Field)!.Select(ToSkia).ToArray();
        using var glow = new SKPaint { Shader = SKShader.CreateRadialGradient(focus, reach, colors, SKShaderTileMode.Clamp) };
        canvas.DrawPaint(glow);

        SKColor[] fading = [new(255, 244, 220, 46), new(255, 244, 220, 0)];
        using var rays = new SKPaint
        {
            IsAntialias = true, Shader = SKShader.CreateRadialGradient(focus, reach, fading, SKShaderTileMode.Clamp),
        };
        var circle = SKRect.Create(focus.X - reach, focus.Y - reach, 2 * reach, 2 * reach);
        // Twelve wedges of 12.5 degrees, one every 30, leave gaps of 17.5 degrees.
        for (var i = 0; i < RayCount; i++)
            canvas.DrawArc(circle, 8 + i * 360f / RayCount, 150f / RayCount, true, rays);
    }

    void PaintFigure(SKCanvas canvas, PosterFigure figure, int width, int height)
    {
        var weapon = figure.Weapon == "" ? null : new WeaponLook(figure.Weapon, figure.Rarity);
        // The whole set is put on first, because the helmet is replaced afterwards. Without
        // Helmet, Head has no effect.
        var look = new Look { Body = figure.Body, Face = figure.Face, Weapon = weapon }.Wearing(Wardrobe.Find(figure.Set, figure.Rarity));
        if (!figure.Helmet)
            look = look with { Helmet = new() };
        else if (figure.Head != "")
            look = look with { Helmet = Wardrobe.Find(figure.Head, figure.Rarity) };
        // The stage is flipped as a whole below, so x is flipped beforehand: .3 is rendered at .7
        // and ends at .3 again.
        var x = figure.Mirrored ? 1 - figure.X : figure.X;
        // Without the cast, a width of 600 and a height of 900 would give an aspect of 0.
        var stage = Stages.Poster(look, figure.Pose, (float)width / height, x, figure.Crown, figure.Pelvis);
        using var pixels = new SoftwareRenderer(stage, Supersampling * width, Supersampling * height).Render();
        // Lets the image share the bitmap's pixels instead of copying them.
        pixels.SetImmutable();
        using var image = SKImage.FromBitmap(pixels);
        canvas.Save();
        if (figure.Mirrored)
            canvas.Scale(-1, 1, width / 2f, 0);
        DrawWithShadow(canvas, image, SKRect.Create(width, height));
        canvas.Restore();
    }

    void PaintSprite(SKCanvas canvas, PosterSprite sprite, int width, int height)
    {
        var side = (int)(sprite.Size * height);
        var painting = Painter.Paint(new SpritePicture(sprite.Name), side, side, 1);
        using var image = ToSkia(painting.Image);
        canvas.Save();
        // The origin moves to the sprite's centre, so that it turns around itself.
        canvas.Translate(sprite.X * width, sprite.Y * height);
        canvas.RotateDegrees(sprite.Turn);
        // The painting can begin outside its square: with a side of 200 and Left 10, it is drawn
        // from -110.
        var (left, top) = (-side / 2f - painting.Left, -side / 2f - painting.Top);
        DrawWithShadow(canvas, image, SKRect.Create(left, top, painting.Size.X, painting.Size.Y));
        canvas.Restore();
    }

    void PaintShade(SKCanvas canvas, int width, int height, float fraction)
    {
        var soot = ToSkia(Painter.FindColor("soot900")!.Value);
        // The three colours are evenly spaced: for a height of 600 and a fraction of .4, the fade
        // starts at 360 and reaches 225 at 480.
        SKColor[] colors = [soot.WithAlpha(0), soot.WithAlpha(225), soot.WithAlpha(250)];
        using var shade = new SKPaint
        {
            Shader = SKShader.CreateLinearGradient(new(0, (1 - fraction) * height), new(0, height), colors, SKShaderTileMode.Clamp),
        };
        canvas.DrawRect(0, 0, width, height, shade);
    }

    static void DrawWithShadow(SKCanvas canvas, SKImage image, SKRect place)
    {
        using var shadow = new SKPaint { ImageFilter = SKImageFilter.CreateDropShadow(0, 5, 7, 7, new(12, 6, 18, 150)) };
        // The layer gives the filter the image's outline, so the shadow follows the figure and not
        // its rectangle.
        canvas.SaveLayer(shadow);
        canvas.DrawImage(image, place, smooth);
        canvas.Restore();
    }

    static SKColor ToSkia(Color color) => new(color.R, color.G, color.B, color.A);

    static SKImage ToSkia(ImageData image) =>
        SKImage.FromPixelCopy(new SKImageInfo(image.Width, image.Height, SKColorType.Rgba8888, SKAlphaType.Premul), image.Pixels);
}
