using System.Runtime.InteropServices;
using Quenvar.Media;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// A picture with its mipmaps, each half as wide and high as the one before. Created here, because the driver could do it only on
/// the thread that draws. Its memory is freed at once, and not moved by the garbage collector, which would hold up the game.
/// </summary>
sealed unsafe class MipChain : IDisposable
{
    byte* pixels;
    readonly int length;

    MipChain(int width, int height)
    {
        (Width, Height, Levels) = (width, height, 1 + (int)Math.Log2(Math.Max(width, height)));
        for (var level = 0; level < Levels; level++)
            length += Side(width, level) * Side(height, level) * 4;
        pixels = (byte*)NativeMemory.Alloc((nuint)length);
    }

    /// <summary>Frees a picture that was never uploaded.</summary>
    ~MipChain() => Dispose();

    public int Width { get; }
    public int Height { get; }
    public int Levels { get; }
    public Span<byte> Pixels => new(pixels, length);

    public static MipChain Create(ImageData image)
    {
        var chain = new MipChain(image.Width, image.Height);
        var pixels = chain.Pixels;
        image.Pixels.CopyTo(pixels);
        for (int level = 1, from = 0; level < chain.Levels; level++)
        {
            var (width, height) = (Side(image.Width, level - 1), Side(image.Height, level - 1));
            var to = from + width * height * 4;
            Halve(pixels[from..to], width, height, pixels[to..]);
            from = to;
        }
        return chain;
    }

    public void Dispose()
    {
        NativeMemory.Free(pixels);
        pixels = null;
        GC.SuppressFinalize(this);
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
