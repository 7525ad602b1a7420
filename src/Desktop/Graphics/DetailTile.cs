/*
 * Paints a tile of noise on a worker thread and uploads it when the texture is first asked for
 * after that. The task only fills memory, while the constructor and the property create textures,
 * so both belong on the thread that draws. If the painting fails, the grey pixel stays.
 */
using Quenvar.Forge;
using Quenvar.Media;

namespace Quenvar.Lirra.Desktop;

/// <summary>A repeating texture of fine surface details: cloth in red, scratches in green, blotches in blue.</summary>
sealed class DetailTile : IDisposable
{
    const int Size = 512;

    Task<MipChain>? painting = Task.Run(() => MipChain.Create(Paint()));
    Texture texture = new(1, 1, [128, 128, 128, 255]);

    /// <summary>Plain grey until the tile is ready.</summary>
    public Texture Texture
    {
        get
        {
            if (painting is not { IsCompletedSuccessfully: true })
                return texture;
            texture.Dispose();
            texture = new(painting.Result, repeats: true);
            painting = null;
            return texture;
        }
    }

    public void Dispose() => texture.Dispose();

    static ImageData Paint()
    {
        var image = new ImageData(Size, Size);
        // An iteration writes only the bytes of its own row, so the rows need no lock.
        Parallel.For(0, Size, y =>
        {
            for (var x = 0; x < Size; x++)
            {
                float u = (x + .5f) / Size, v = (y + .5f) / Size;
                var cloth = .55f * Noise.Repeating(u, v, 70, 9, 1) + .45f * Noise.Repeating(u, v, 14, 5, 2);
                var scratches = .5f + .5f * (Noise.Repeating(u, v, 9, 9, 4) - .5f)
                    + (Noise.Repeating(u, v, 8, 150, 3) > .80f ? .30f : 0) + (Noise.Repeating(u, v, 120, 10, 6) > .84f ? .22f : 0);
                var blotches = Noise.Repeating(u, v, 22, 22, 5);
                var pixel = image.Pixels.AsSpan((y * Size + x) * 4, 4);
                (pixel[0], pixel[1], pixel[2], pixel[3]) = (Level(cloth), Level(scratches), Level(blotches), 255);
            }
        });
        return image;
    }

    /// <summary>
    /// Raises the contrast around .5: .6 becomes .635 and so 161, while .9 becomes 1.04 and is held
    /// at 255.
    /// </summary>
    static byte Level(float value) => (byte)(255 * Math.Clamp((value - .5f) * 1.35f + .5f, 0, 1));
}
