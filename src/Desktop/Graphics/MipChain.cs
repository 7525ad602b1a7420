using Quenvar.Media;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// A picture with its mipmaps, each half as wide and high as the one before. Created here, because the driver could do it only on
/// the thread that draws.
/// </summary>
sealed record MipChain(int Width, int Height, int Levels, byte[] Pixels)
{
    public static MipChain Create(ImageData image)
    {
        var levels = 1 + (int)Math.Log2(Math.Max(image.Width, image.Height));
        var pixels = new byte[Enumerable.Range(0, levels).Sum(level => Side(image.Width, level) * Side(image.Height, level) * 4)];
        image.Pixels.CopyTo(pixels, 0);
        for (int level = 1, from = 0; level < levels; level++)
        {
            var (width, height) = (Side(image.Width, level - 1), Side(image.Height, level - 1));
            var to = from + width * height * 4;
            Halve(pixels.AsSpan(from..to), width, height, pixels.AsSpan(to));
            from = to;
        }
        return new(image.Width, image.Height, levels, pixels);
    }

    static int Side(int length, int level) => Math.Max(1, length >> level);

    /// <summary>Each pixel is the mean of four; where a side is one pixel long already, of two.</summary>
    static void Halve(ReadOnlySpan<byte> from, int width, int height, Span<byte> to)
    {
        var (right, below) = (width > 1 ? 4 : 0, height > 1 ? width * 4 : 0);
        var at = 0;
        for (var y = 0; y < Side(height, 1); y++)
            for (var x = 0; x < Side(width, 1); x++)
                for (var channel = 0; channel < 4; channel++)
                {
                    var first = (y * 2 * width + x * 2) * 4 + channel;
                    to[at++] = (byte)((from[first] + from[first + right] + from[first + below] + from[first + right + below] + 2) / 4);
                }
    }
}
