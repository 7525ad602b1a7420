using Quenvar.Engine;
using SkiaSharp;

namespace Quenvar.Paint;

/// <summary>Paints a battle card from the panels of the style. Coordinates are for a card of 200 x 280.</summary>
sealed class CardPainter(StyleSheet style, PanelPainter panels, IconPainter icons, Typesetter typesetter, TextPainter texts)
{
    const float DesignWidth = 200;

    // Below these widths in canvas units a weapon and a level would be too small to read.
    const float MinWidthForWeapon = 130;
    const float MinWidthForLevel = 140;

    /// <summary>The painted area: the gem extends beyond the card, and a selected card glows.</summary>
    public SKRect Bounds(CardPicture card, SKSize size)
    {
        var bounds = panels.Bounds(Ground(card), size.Width, size.Height);
        bounds.Union(new SKRect(-0.05f * size.Width, -0.08f * size.Width, size.Width, size.Height));
        return bounds;
    }

    public void Paint(SKCanvas canvas, CardPicture card, SKSize size)
    {
        canvas.Scale(size.Width / DesignWidth);
        var height = size.Height * DesignWidth / size.Width;
        panels.Paint(canvas, Ground(card), DesignWidth, height);
        PaintInside(canvas, card, height);
        if (card.Cost > 0)
            PaintGem(canvas, card);
        if (card.Weapon != null && !card.IsInHand && size.Width >= MinWidthForWeapon)
            PaintWeapon(canvas, card.Weapon);
        if (size.Width >= MinWidthForLevel)
            PaintFoot(canvas, card, height);
    }

    static PanelPicture Ground(CardPicture card) => new($"card/{card.Rarity}", card.State);

    void PaintInside(SKCanvas canvas, CardPicture card, float height)
    {
        using var inside = panels.PathOf("cardInside", DesignWidth, height);
        canvas.Save();
        canvas.ClipPath(inside, antialias: true);
        if (card.IsInHand)
            panels.Paint(canvas, new($"handGround/{card.Kind}"), DesignWidth, height);
        if (style.HasPanel($"card{card.Kind}"))
            panels.Paint(canvas, new($"card{card.Kind}"), DesignWidth, height);
        var strokes = style.Strokes(card.Move);
        StrokePainter.Paint(canvas, strokes, inFront: false);
        if (card.Relief != null)
            PaintRelief(canvas, card, height);
        else
            PaintStandIn(canvas, card);
        StrokePainter.Paint(canvas, strokes, inFront: true);
        panels.Paint(canvas, new(card.IsInHand ? $"handFoot/{card.Kind}" : "cardFoot"), DesignWidth, height);
        canvas.Restore();
    }

    static unsafe void PaintRelief(SKCanvas canvas, CardPicture card, float height)
    {
        var relief = card.Relief!;
        fixed (byte* pixels = relief.Pixels)
        {
            using var image = SKImage.FromPixelCopy(new SKImageInfo(relief.Width, relief.Height, SKColorType.Rgba8888, SKAlphaType.Premul),
                (nint)pixels, relief.Width * 4);
            using var shadow = SKImageFilter.CreateDropShadow(0, 3, 4, 4, new SKColor(0, 0, 0, 140));
            using var paint = new SKPaint { ImageFilter = shadow };
            canvas.DrawImage(image, new SKRect(0, 0, DesignWidth, height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear),
                paint);
        }
    }

    /// <summary>Paints the weapon in the colours of the rarity, in place of a missing relief.</summary>
    void PaintStandIn(SKCanvas canvas, CardPicture card)
    {
        var box = new SKRect(45, 70, 155, 180);
        using var metal = Fill.Read(style, "$light, $base 60, $dark", style.Palette("rarity", card.Rarity)).Along(box, 60, 0);
        using var shadow = SKImageFilter.CreateDropShadow(0, 4, 5, 5, new SKColor(0, 0, 0, 150));
        using var paint = new SKPaint { IsAntialias = true, Shader = metal, ImageFilter = shadow };
        icons.Paint(canvas, card.Weapon ?? "cards", box, paint);
    }

    void PaintGem(SKCanvas canvas, CardPicture card)
    {
        canvas.Save();
        canvas.Translate(1, -5);
        panels.Paint(canvas, new("gem"), 50, 61);
        canvas.Restore();
        Write(canvas, card.IsLocked ? $"<color=#707070>{card.Cost}</color>" : $"{card.Cost}", "cost", new(1, -6, 51, 54), 38);
    }

    void PaintWeapon(SKCanvas canvas, string weapon)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Fill.Color(style, "soot900*75") };
        canvas.DrawCircle(170, 30, 20, paint);
        paint.Color = Fill.Color(style, "textPrimary");
        icons.Paint(canvas, weapon, new(159, 19, 181, 41), paint);
    }

    void PaintFoot(SKCanvas canvas, CardPicture card, float height)
    {
        if (card.CopiesNeeded <= 0)
        {
            if (card.Level != null)
                Write(canvas, card.Level, "onCard", new(10, height - 66, 190, height - 32), 24);
            return;
        }
        var isReady = card.Copies >= card.CopiesNeeded && !card.IsMaxed;
        var right = isReady ? 150 : 176;
        var copies = card.CopiesText ?? $"{card.Copies}/{card.CopiesNeeded}";
        if (card.Level != null)
            Write(canvas, card.Level, "onCard", new(18, height - 76, copies.Length > 0 ? 90 : 182, height - 44), 26);
        Write(canvas, copies, "onCard", new(90, height - 75, right + 6, height - 44), 22);
        Place(canvas, new("cardTrack"), new(24, height - 42, right, height - 32));
        PanelPicture fill = new(card.IsMaxed ? "cardMaxed" : "cardCopies", isReady ? ControlState.Selected : ControlState.Normal);
        var share = Math.Clamp((float)card.Copies / card.CopiesNeeded, 0.08f, 1);
        if (card.Copies > 0)
            Place(canvas, fill, new(24, height - 42, 24 + (right - 24) * share, height - 32));
        if (isReady)
            Place(canvas, new("cardUpgrade"), new(157, height - 60, 185, height - 32));
    }

    void Place(SKCanvas canvas, PanelPicture panel, SKRect box)
    {
        canvas.Save();
        canvas.Translate(box.Left, box.Top);
        panels.Paint(canvas, panel, box.Width, box.Height);
        canvas.Restore();
    }

    void Write(SKCanvas canvas, string text, string type, SKRect box, float size)
    {
        var set = typesetter.Set(
            new(text, type) { Size = size, SmallestSize = 14, Align = TextAlign.Middle, Overflow = TextOverflow.Narrow }, box.Width);
        canvas.Save();
        canvas.Translate(box.Left, box.MidY - set.Layout.Height / 2);
        texts.Paint(canvas, set, null, null);
        canvas.Restore();
    }
}
