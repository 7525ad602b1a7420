using System.Numerics;

namespace Quenvar.Numerics;

/// <summary>Small mathematics of pictures and menus; the fight has its own in <see cref="FPMath"/>.</summary>
public static class MathHelper
{
    public static bool Between(int val, int from, int to) => from <= val && val <= to;

    /// <summary>A direction that wanders smoothly with time, each part within -1 and 1.</summary>
    public static Vector3 SimplePerlinNoise(float t) => new(Noise(t, 0), Noise(t, 0.5f), Noise(t, 1));

    /// <summary>Gradient noise: zero at whole numbers, smooth between them.</summary>
    static float Noise(float x, float y)
    {
        var left = (int)MathF.Floor(x);
        var top = (int)MathF.Floor(y);
        var dx = x - left;
        var dy = y - top;
        return float.Lerp(
            float.Lerp(Pull(0, 0), Pull(1, 0), Smooth(dx)),
            float.Lerp(Pull(0, 1), Pull(1, 1), Smooth(dx)),
            Smooth(dy)) * 1.4f;

        // How far the point lies along the direction that belongs to a corner of its square.
        float Pull(int right, int down)
        {
            var hash = (uint)((left + right) * 374761393 + (top + down) * 668265263);
            hash = (hash ^ hash >> 13) * 1274126177;
            var (sin, cos) = MathF.SinCos((hash ^ hash >> 16) * (MathF.Tau / uint.MaxValue));
            return (dx - right) * cos + (dy - down) * sin;
        }
    }

    static float Smooth(float t) => t * t * t * (t * (t * 6 - 15) + 10);
}
