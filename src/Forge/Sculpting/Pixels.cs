using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>Converts computed colours to pixels.</summary>
static class Pixels
{
    /// <summary>Gives a pixel an opaque colour from 0 to 1.</summary>
    public static void Set(this ImageData image, int pixel, Vector3 color)
    {
        var bytes = image.Pixels.AsSpan(4 * pixel, 4);
        (bytes[0], bytes[1], bytes[2], bytes[3]) = (Level(color.X), Level(color.Y), Level(color.Z), 255);
    }

    public static byte Level(float value) => (byte)(Math.Clamp(value, 0, 1) * 255 + .5f);
}
