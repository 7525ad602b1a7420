/*
 * Scales a land's ground emblem until it covers the picture, then scatters smaller emblems over
 * it. Paint moves and scales the canvas first, so Place works in units of the ground. Place walks
 * the path of a row and yields emblems with their boxes, which Paint sorts and hands to the icon
 * painter.
 */
using Quenvar.Engine;
using SkiaSharp;

namespace Quenvar.Paint;

/// <summary>Paints a country as on an old map. What stands further down covers what is behind it.</summary>
sealed class LandPainter(StyleSheet style, IconPainter icons)
{
    public void Paint(SKCanvas canvas, LandPicture picture, SKSize size)
    {
        var land = style.Land(picture.Name)!;
        var ground = SizeOf(land.Ground);
        // The country fills the whole picture, and its sides are cut off if need be.
        var scale = Math.Max(size.Width / ground.Width, size.Height / ground.Height);
        canvas.Translate((size.Width - ground.Width * scale) / 2, (size.Height - ground.Height * scale) / 2);
        canvas.Scale(scale);
        Paint(land.Ground, SKRect.Create(ground));
        // The fixed seed repeats the same draws in each painting. The rows share these dice, so
        // one more draw in Place changes what follows.
        var dice = new Random(1);
        foreach (var (emblem, box) in land.Rows.SelectMany(row => Place(row, dice)).OrderBy(item => item.Box.Bottom))
            Paint(emblem, box);

        void Paint(string emblem, SKRect box) => icons.Paint(canvas, new($"{emblem}/{picture.Name}"), box);
    }

    IEnumerable<(string Emblem, SKRect Box)> Place(LandRow row, Random dice)
    {
        var emblems = row.Of.Split(' ');
        using var path = SKPath.ParseSvgPathData(row.Along);
        using var line = new SKPathMeasure(path);
        // Steps are .7 to 1.3 gaps long: 70 to 130 units for a gap of 100. The gap must be above 0
        // for the loop to end.
        for (var at = 0f; at <= line.Length; at += row.Gap * (.7f + .6f * dice.NextSingle()))
        {
            var shift = new SKPoint(2 * dice.NextSingle() - 1, dice.NextSingle() - .5f);
            var foot = line.GetPosition(at) + new SKPoint(row.Spread * shift.X, row.Spread * shift.Y);
            var emblem = emblems[dice.Next(emblems.Length)];
            var height = row.Height * (.6f + .4f * dice.NextSingle());
            var width = height * SizeOf(emblem).Width / SizeOf(emblem).Height;
            yield return (emblem, SKRect.Create(foot.X - width / 2, foot.Y - height, width, height));
        }
    }

    SKSize SizeOf(string emblem) => style.Emblem(emblem)!.ViewBox is [var width, var height] ? new(width, height) : default;
}
