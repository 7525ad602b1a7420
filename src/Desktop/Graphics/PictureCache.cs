using System.Diagnostics;
using System.Numerics;
using Quenvar.Engine;

namespace Quenvar.Lirra.Desktop;

/// <summary>A painted picture on the graphics card, and the offset of its texture from the corner of its rectangle.</summary>
sealed record PaintedTexture(Texture Texture, Vector2 Corner, Vector2 Size) : IGraphicsData
{
    public long Bytes => Texture.Bytes;
    public void Dispose() => Texture.Dispose();
}

/// <summary>
/// Paints the interface's pictures on worker threads. A frame waits a moment for the pictures it needs. Those that take longer
/// appear in a later frame. Until then their last version is stretched into their place, and labels and cards keep their last picture.
/// </summary>
sealed class PictureCache : IDisposable
{
    /// <summary>The limits of a frame for waiting and for uploading. A long frame does not wait.</summary>
    static readonly TimeSpan maxWait = TimeSpan.FromMilliseconds(10), maxUpload = TimeSpan.FromMilliseconds(4);

    /// <summary>
    /// The number of frames after which pictures and labels are forgotten that are no longer shown. A label would keep its closed
    /// dialog in memory.
    /// </summary>
    const int CleaningInterval = 30;

    readonly record struct Key(Picture Picture, int Width, int Height, float Scale);

    /// <summary>A painting, the label or card that it was begun for, and its mipmaps if it has any.</summary>
    readonly record struct Painted(Painting Painting, Graphic? Owner = null, MipChain? Chain = null);

    /// <summary>A closed dialog's large surfaces leave after a second, because the next one brings its own.</summary>
    readonly GraphicsCache<Key, PaintedTexture> textures = new(16 << 20, unusedFrames: 30);
    readonly Dictionary<Key, Task<Painted>> pending = [];
    readonly Dictionary<Picture, Key> latest = [];

    /// <summary>The last picture that was painted for each label or card, and the last frame in which it was shown.</summary>
    readonly Dictionary<Graphic, (Key Key, int Frame)> shown = [];
    int frame;

    /// <summary>Starts painting the missing pictures of the items, and uploads the finished ones.</summary>
    public void Prepare(ReadOnlySpan<DrawItem> items, IPainter painter, float scale, FrameBudget budget)
    {
        foreach (ref readonly var item in items)
        {
            if (item.Picture == null)
                continue;
            var key = KeyOf(item, scale);
            if (!textures.TryGet(key, out _) && !pending.ContainsKey(key))
                pending[key] = Start(key, item.Owner, painter);
        }
        if (pending.Count == 0)
            return;
        budget.IsComplete = false;
        var start = Stopwatch.GetTimestamp();
        var wait = budget.IsLong ? TimeSpan.Zero : maxWait;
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
        {
            if (item.Owner != null)
                shown[item.Owner] = (key, frame);
            return key.Picture is BitmapPicture ? texture with { Size = item.Size } : texture;
        }
        if (!latest.TryGetValue(key.Picture, out var old) || !textures.TryGet(old, out var other))
            return item.Owner == null ? null : FindLast(item.Owner);
        var stretch = item.Size / new Vector2(Math.Max(1, old.Width), Math.Max(1, old.Height));
        return new(other.Texture, other.Corner * stretch, other.Size * stretch);
    }

    /// <summary>A label or card keeps its picture until the next one is painted, unless it was hidden in between.</summary>
    PaintedTexture? FindLast(Graphic owner)
    {
        if (!shown.TryGetValue(owner, out var last) || last.Frame < frame - 1 || !textures.TryGet(last.Key, out var texture))
            return null;
        shown[owner] = (last.Key, frame);
        return texture;
    }

    public void EndFrame()
    {
        textures.EndFrame();
        if (frame++ % CleaningInterval != 0)
            return;
        foreach (var (picture, key) in latest)
            if (!textures.Contains(key))
                latest.Remove(picture);
        foreach (var (owner, last) in shown)
            if (last.Frame < frame - 1)
                shown.Remove(owner);
    }

    public void Dispose() => textures.Dispose();

    // Apart from "Prepare", which would otherwise allocate memory for every picture on the screen.
    static Task<Painted> Start(Key key, Graphic? owner, IPainter painter) => Task.Run(() => Paint(key, owner, painter));

    /// <summary>Paints a picture. Bitmaps get mipmaps, because they are shown in any size.</summary>
    static Painted Paint(Key key, Graphic? owner, IPainter painter)
    {
        var painting = painter.Paint(key.Picture, key.Width, key.Height, key.Scale);
        return new(painting, owner, key.Picture is BitmapPicture ? MipChain.Create(painting.Image) : null);
    }

    void Upload(Key key, Task<Painted> task)
    {
        if (task.Exception is { } failure)
            EngineLog.Exception(failure.InnerException!);
        // A failed picture stays empty, so that it does not fail again in each frame.
        var painted = task.IsCompletedSuccessfully ? task.Result : new(new(new(1, 1)));
        var painting = painted.Painting;
        var texture = painted.Chain == null ? new Texture(painting.Image) : new(painted.Chain);
        textures.Add(key, new(texture, -new Vector2(painting.Left, painting.Top), painting.Size));
        latest[key.Picture] = key;
        // A text that changes in each frame would otherwise never show where painting takes longer than a frame.
        if (painted.Owner != null)
            shown[painted.Owner] = (key, frame);
    }

    /// <summary>The key of a picture. Bitmaps are stretched into their rectangles, so one texture serves all sizes.</summary>
    static Key KeyOf(in DrawItem item, float scale) =>
        item.Picture is BitmapPicture bitmap ? new(bitmap, 1, 1, 1) : new(item.Picture!, (int)item.Size.X, (int)item.Size.Y, scale);
}
