using Quenvar.Engine;
using SkiaSharp;

namespace Quenvar.Paint;

/// <summary>Paints a country as on an old map, with hills, a river, mountains, forests and towers. A seed gives one map.</summary>
sealed class LandPainter(StyleSheet style)
{
    /// <summary>The side of the squares that hold at most one object each, in canvas units.</summary>
    const float Field = 150, MinWidth = 1100;
    internal const string Palettes = "lands";

    static readonly (string Path, string Color)[] mountain =
    [
        ("M-70 0L0 -84L70 0Z", "rock"), ("M0 -84L70 0H16L-10 -40Z", "shade"), ("M0 -84L24 -55L10 -60L2 -48L-8 -60L-24 -55Z", "snow"),
    ];

    static readonly (string Path, string Color)[] tree =
    [
        ("M-3 0H3V10H-3Z", "trunk"), ("M0 -46L16 -12H8L18 2H-18L-8 -12H-16Z", "leaf"), ("M0 -46L16 -12H8L18 2H0Z", "leafShade"),
    ];

    static readonly (string Path, string Color)[] tower =
    [
        ("M-36 0V-34H-28V-26H-18V-34H-8V-60H0L6 -76L12 -60H16V-34H24V-26H32V-34H40V0Z", "wall"),
        ("M6 -76L12 -60H16V-34H24V-26H32V-34H40V0H6Z", "wallShade"),
    ];

    public void Paint(SKCanvas canvas, LandPicture land, SKSize size)
    {
        var palette = style.Palette(Palettes, land.Kind);
        var dice = new Random(land.Seed);
        // A small picture shows the same country from further away.
        var zoom = Math.Min(1, size.Width / MinWidth);
        canvas.Scale(zoom);
        size = new(size.Width / zoom, size.Height / zoom);
        canvas.Clear(Color("paper"));
        for (var hill = 0; hill < 4; hill++)
            PaintHill(canvas, size, size.Height * (hill + .6f) / 4, dice, Color(hill % 2 == 0 ? "hill" : "paper"));
        using var river = River(size, dice);
        PaintLine(canvas, river, 34, Color("bank"));
        PaintLine(canvas, river, 24, Color("water"));
        PaintObjects(canvas, size, river, dice, Color);

        SKColor Color(string name) => Fill.Color(style, "$" + name, palette);
    }

    static void PaintLine(SKCanvas canvas, SKPath line, float width, SKColor color)
    {
        using var paint = new SKPaint
        {
            IsAntialias = true, IsStroke = true, StrokeCap = SKStrokeCap.Round, StrokeWidth = width, Color = color,
        };
        canvas.DrawPath(line, paint);
    }

    /// <summary>Paints mountains, groups of trees and towers beside the river.</summary>
    static void PaintObjects(SKCanvas canvas, SKSize size, SKPath river, Random dice, Func<string, SKColor> color)
    {
        using var wide = new SKPaint { IsStroke = true, StrokeWidth = 130 };
        using var around = new SKPathBuilder();
        wide.GetFillPath(river, around);
        using var banks = around.Detach();
        for (var y = Field * .7f; y < size.Height; y += Field)
            for (var x = Field * .3f; x < size.Width; x += Field)
            {
                var (left, foot) = (x + dice.Next(70), y + dice.Next(60));
                var kind = dice.Next(10);
                if (banks.Contains(left, foot))
                    continue;
                canvas.Save();
                canvas.Translate(left, foot);
                canvas.Scale(.8f + .5f * dice.NextSingle());
                if (kind < 3)
                    PaintShapes(canvas, mountain, color);
                else if (kind < 7)
                    for (var number = 0; number < 3 + kind % 3; number++)
                    {
                        canvas.Translate(dice.Next(18, 34), dice.Next(-16, 18));
                        PaintShapes(canvas, tree, color);
                    }
                else if (kind == 7)
                    PaintShapes(canvas, tower, color);
                canvas.Restore();
            }
    }

    static void PaintShapes(SKCanvas canvas, (string Path, string Color)[] shapes, Func<string, SKColor> color)
    {
        foreach (var shape in shapes)
        {
            using var path = SKPath.ParseSvgPathData(shape.Path);
            using var paint = new SKPaint { IsAntialias = true, Color = color(shape.Color) };
            canvas.DrawPath(path, paint);
        }
    }

    static void PaintHill(SKCanvas canvas, SKSize size, float height, Random dice, SKColor color)
    {
        using var hill = new SKPathBuilder();
        hill.MoveTo(0, height);
        for (var x = 0f; x < size.Width; x += 500)
            hill.CubicTo(x + 160, height - dice.Next(10, 90), x + 340, height + dice.Next(10, 90), x + 500, height + dice.Next(-30, 30));
        hill.LineTo(size.Width + 500, size.Height);
        hill.LineTo(0, size.Height);
        using var paint = new SKPaint { IsAntialias = true, Color = color };
        using var path = hill.Detach();
        canvas.DrawPath(path, paint);
    }

    /// <summary>A line from the lower edge to the right one, in bends.</summary>
    static SKPath River(SKSize size, Random dice)
    {
        using var river = new SKPathBuilder();
        var at = new SKPoint(size.Width * (.15f + .2f * dice.NextSingle()), size.Height + 40);
        river.MoveTo(at);
        for (var bend = 1; bend <= 4; bend++)
        {
            var next = new SKPoint(at.X + (size.Width + 60 - at.X) / (5 - bend), size.Height * (1 - bend * .17f) + dice.Next(-60, 60));
            var reach = (next.X - at.X) / 2;
            // It enters at the lower edge, heading upwards, and is horizontal at each of the other points.
            river.CubicTo(at.X + (bend == 1 ? 0 : reach), at.Y - (bend == 1 ? 200 : 0), next.X - reach, next.Y, next.X, next.Y);
            at = next;
        }
        return river.Detach();
    }
}
