using Quenvar.Engine;
using Quenvar.Media;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>Takes the photos that a world requests, one after the other, and spreads the work for each over several frames.</summary>
sealed class Photographer(StageRenderer stages, QualityLevel quality) : IDisposable
{
    /// <summary>The number of busy frames for which a photo waits before it is begun. On a slow computer all frames may be busy.</summary>
    const int MaxDelay = 10;

    readonly GraphicsCache<(int Width, int Height), RenderTarget> targets = new(limit: 0, unusedFrames: 30);

    /// <summary>A photo "as seen" that an earlier frame has drawn, and that is not read yet.</summary>
    StagePhoto? drawn;
    int delay;

    /// <summary>Goes on with the first of the waiting photos, unless the frame is busy.</summary>
    public void Advance(Queue<StagePhoto> waiting, FrameBudget budget)
    {
        if (!waiting.TryPeek(out var photo) || (budget.IsLong || !budget.IsComplete) && ++delay <= MaxDelay)
            return;
        if (photo.Stage.IsLoading)
            stages.Load(photo.Stage);
        else if (Draw(photo) is { } picture)
        {
            var image = Read(picture, photo.IsAsSeen);
            // Others come in series, and share their target.
            if (photo.IsAsSeen)
                targets.Remove((photo.Width, photo.Height));
            else
                stages.Release(photo.Stage);
            delay = 0;
            waiting.Dequeue().Taken(image);
        }
    }

    public void EndFrame() => targets.EndFrame();

    public void Dispose() => targets.Dispose();

    /// <summary>
    /// Draws a photo: as the window shows the stage, or at twice the size and scaled down, without post-processing. Returns null while
    /// it is not finished.
    /// </summary>
    Texture? Draw(StagePhoto photo)
    {
        // At low quality scenery is a flat picture, and only smoothed figures can be drawn in front of it.
        var isDoubled = !photo.IsAsSeen && (quality != QualityLevel.Low || photo.Stage.IsCloseUp);
        var hasNew = false;
        RenderTarget Find(int size) => targets.Get((size * photo.Width, size * photo.Height), key =>
        {
            hasNew = true;
            return new(key.Width, key.Height, hasDepth: true);
        });
        var picture = Find(1);
        var large = isDoubled && !hasNew ? Find(2) : null;
        // Each new target has a frame of its own, and so have drawing and reading a photo "as seen", as all take long.
        if (hasNew)
        {
            drawn = null;
            return null;
        }
        if (drawn == photo)
        {
            drawn = null;
            return picture.Texture;
        }
        stages.DrawPhoto(photo.Stage, (large ?? picture).Target, photo.IsAsSeen, isDoubled);
        drawn = photo.IsAsSeen ? photo : null;
        if (large != null)
        {
            picture.Begin();
            Rlgl.ClearColor(0, 0, 0, 0);
            Rlgl.ClearScreenBuffers();
            // The graphics card interpolates between four pixels, which gives their mean.
            Fullscreen.Copy(large.Texture);
        }
        return photo.IsAsSeen ? null : picture.Texture;
    }

    /// <summary>Reads a picture, whose rows are counted from below.</summary>
    static ImageData Read(Texture picture, bool isOpaque)
    {
        var image = new ImageData(picture.Width, picture.Height);
        var row = picture.Width * 4;
        picture.Read(pixels =>
        {
            for (var y = 0; y < picture.Height; y++)
                pixels.Slice((picture.Height - 1 - y) * row, row).CopyTo(image.Pixels.AsSpan(y * row));
        });
        for (var alpha = 3; isOpaque && alpha < image.Pixels.Length; alpha += 4)
            image.Pixels[alpha] = byte.MaxValue;
        return image;
    }
}
