using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>Converts computed colours to pixels.</summary>
static class Pixels
{
    /// <summary>Creates an opaque picture from colours from 0 to 1.</summary>
    public static ImageData ToImage(this Vector3[] colors, int width, int height)
    {
        var image = new ImageData(width, height);
        Parallel.For(0, height, Processors.Half, row =>
        {
            for (var i = row * width; i < (row + 1) * width; i++)
                (image.Pixels[4 * i], image.Pixels[4 * i + 1], image.Pixels[4 * i + 2], image.Pixels[4 * i + 3]) =
                    (Level(colors[i].X), Level(colors[i].Y), Level(colors[i].Z), 255);
        });
        return image;
    }

    public static byte Level(float value) => (byte)(Math.Clamp(value, 0, 1) * 255 + .5f);
}
