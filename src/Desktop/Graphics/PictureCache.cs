using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;
using Quenvar.Engine;
using Quenvar.Media;

namespace Quenvar.Lirra.Desktop;

/// <summary>A painted picture on the graphics card, and the offset of its texture from the corner of its rectangle.</summary>
sealed record PaintedTexture(Texture Texture, Vector2 Corner, Vector2 Size) : IGraphicsData
{
    public long Bytes => Texture.Bytes;
    public void Dispose() => Texture.Dispose();
}

/// <summary>
/// Paints the interface's pictures on worker threads. A frame waits a moment for the pictures it needs. Those that take longer
/// appear in a later frame, and until then their last version is stretched into their place.
/// </summary>
sealed class PictureCache : IDisposable
{
    /// <summary>The limits of a frame for waiting and for uploading. A long frame does not wait.</summary>
    static readonly TimeSpan maxWait = TimeSpan.FromMilliseconds(10), maxUpload = TimeSpan.FromMilliseconds(4);

    readonly record struct Key(Picture Picture, int Width, int Height, float Scale);

    /// <summary>A painting, the size in which it is shown, and its mipmaps if it has any.</summary>
    readonly record struct Painted(Painting Painting, Vector2 Size, MipChain? Chain);

    readonly GraphicsCache<Key, PaintedTexture> textures = new(16 << 20);
    readonly Dictionary<Key, Task<Painted>> pending = [];
    readonly Dictionary<Picture, Key> latest = [];

    /// <summary>False if the last frame had pictures to paint or to upload.</summary>
    public bool IsComplete { get; private set; } = true;

    /// <summary>Starts painting the missing pictures of the items, and uploads the finished ones.</summary>
    public void Prepare(ReadOnlySpan<DrawItem> items, IPainter painter, float scale, long frameStart)
    {
        foreach (ref readonly var item in items)
        {
            if (item.Picture == null)
                continue;
            var key = KeyOf(item, scale);
            if (!textures.TryGet(key, out _) && !pending.ContainsKey(key))
                pending[key] = Task.Run(() => Paint(key, painter));
        }
        IsComplete = pending.Count == 0;
        if (IsComplete)
            return;
        var start = Stopwatch.GetTimestamp();
        var wait = Stopwatch.GetElapsedTime(frameStart, start) < GameWindow.LongFrame ? maxWait : TimeSpan.Zero;
        // The continuation swallows exceptions, which Upload handles for each picture.
        Task.WhenAll(pending.Values).ContinueWith(static _ => { }, TaskContinuationOptions.ExecuteSynchronously).Wait(wait);
        foreach (var (key, task) in pending.Where(pair => pair.Value.IsCompleted).ToArray())
        {
            pending.Remove(key);
            Upload(key, task);
            if (Stopwatch.GetElapsedTime(start) > wait + maxUpload)
                break;
        }
    }

    public PaintedTexture? Find(in DrawItem item, float scale)
    {
        var key = KeyOf(item, scale);
        if (textures.TryGet(key, out var texture))
            return key.Picture is BitmapPicture ? texture with { Size = item.Size } : texture;
        if (!latest.TryGetValue(key.Picture, out var old) || !textures.TryGet(old, out var other))
            return null;
        var stretch = item.Size / new Vector2(Math.Max(1, old.Width), Math.Max(1, old.Height));
        return new(other.Texture, other.Corner * stretch, other.Size * stretch);
    }

    public void EndFrame()
    {
        textures.EndFrame();
        // Pictures that are no longer shown must not stay in memory. Changing texts, such as timers, leave many behind.
        if (latest.Count > 2 * textures.Count)
            foreach (var picture in latest.Where(pair => !textures.Contains(pair.Value)).Select(pair => pair.Key).ToArray())
                latest.Remove(picture);
    }

    public void Dispose() => textures.Dispose();

    /// <summary>Paints a picture. Bitmaps get mipmaps, because they are shown in any size. Of a single colour one pixel is kept.</summary>
    static Painted Paint(Key key, IPainter painter)
    {
        var painting = painter.Paint(key.Picture, key.Width, key.Height, key.Scale);
        if (key.Picture is BitmapPicture)
            return new(painting, SizeOf(painting), MipChain.Create(painting.Image));
        painting = Trim(painting);
        var pixels = MemoryMarshal.Cast<byte, uint>(painting.Image.Pixels);
        var isPlain = !pixels.ContainsAnyExcept(pixels[0]);
        return new(isPlain ? painting with { Image = new(1, 1, painting.Image.Pixels[..4]) } : painting, SizeOf(painting), null);
    }

    static Vector2 SizeOf(Painting painting) => new(painting.Image.Width, painting.Image.Height);

    /// <summary>Cuts off the transparent sides of a painting, whose pixels would take time in each frame.</summary>
    static Painting Trim(Painting painting)
    {
        var (width, height) = (painting.Image.Width, painting.Image.Height);
        var pixels = MemoryMarshal.Cast<byte, uint>(painting.Image.Pixels);
        var (left, top, right, bottom) = (width, height, 0, 0);
        for (var y = 0; y < height; y++)
        {
            var row = pixels.Slice(y * width, width);
            var first = row.IndexOfAnyExcept(0u);
            if (first < 0)
                continue;
            (left, right) = (Math.Min(left, first), Math.Max(right, row.LastIndexOfAnyExcept(0u) + 1));
            (top, bottom) = (Math.Min(top, y), y + 1);
        }
        // One transparent pixel stays, into which the edge fades where the picture is turned or scaled.
        (left, top) = (Math.Max(left - 1, 0), Math.Max(top - 1, 0));
        (right, bottom) = (Math.Min(right + 1, width), Math.Min(bottom + 1, height));
        if (right - left >= width && bottom - top >= height)
            return painting;
        if (right <= left || bottom <= top)
            return new(new(1, 1));
        var image = new ImageData(right - left, bottom - top);
        var kept = MemoryMarshal.Cast<byte, uint>(image.Pixels.AsSpan());
        for (var y = top; y < bottom; y++)
            pixels.Slice(y * width + left, image.Width).CopyTo(kept[((y - top) * image.Width)..]);
        return new(image, painting.Left - left, painting.Top - top);
    }

    void Upload(Key key, Task<Painted> task)
    {
        if (task.Exception is { } failure)
            EngineLog.Exception(failure.InnerException!);
        // A failed picture stays empty, so that it does not fail again in each frame.
        var (painting, size, chain) = task.IsCompletedSuccessfully ? task.Result : new(new(new(1, 1)), Vector2.One, null);
        var texture = chain == null ? new Texture(painting.Image) : new(chain);
        textures.Add(key, new(texture, -new Vector2(painting.Left, painting.Top), size));
        latest[key.Picture] = key;
    }

    /// <summary>The key of a picture. Bitmaps are stretched into their rectangles, so one texture serves all sizes.</summary>
    static Key KeyOf(in DrawItem item, float scale) =>
        item.Picture is BitmapPicture bitmap ? new(bitmap, 1, 1, 1) : new(item.Picture!, (int)item.Size.X, (int)item.Size.Y, scale);
}
