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
                image.Set(i, colors[i]);
        });
        return image;
    }

    /// <summary>Gives a pixel an opaque colour from 0 to 1.</summary>
    public static void Set(this ImageData image, int pixel, Vector3 color)
    {
        var bytes = image.Pixels.AsSpan(4 * pixel, 4);
        (bytes[0], bytes[1], bytes[2], bytes[3]) = (Level(color.X), Level(color.Y), Level(color.Z), 255);
    }

    public static byte Level(float value) => (byte)(Math.Clamp(value, 0, 1) * 255 + .5f);
}
