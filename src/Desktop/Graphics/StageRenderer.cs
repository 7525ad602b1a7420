using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;
using Quenvar.Engine;
using Quenvar.Media;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// Draws stages, into the window or into textures. "High" gives everything; "Medium" leaves out the fighters' reflections and
/// the finer pixels; "Low" lights no pixels but vertices, hangs the scenery on a card, painted once, and adds nothing to the
/// finished picture but its dark corners.
/// </summary>
sealed class StageRenderer : IDisposable
{
    /// <summary>System.Numerics counts depth from 0 to 1, the graphics card from -1 to 1.</summary>
    internal static readonly Matrix4x4 FullDepth = Matrix4x4.Identity with { M33 = 2, M43 = -1 };

    /// <summary>The ground behind the fighters until their place has arrived. The air of a place would flash up brightly.</summary>
    static readonly Color dusk = new(27, 22, 33);

    /// <summary>Milliseconds of a frame for loading what will be shown.</summary>
    const double LoadingTime = 10;

    readonly QualityLevel quality;
    readonly ShadowMap shadows;
    readonly ModelPainter models;
    readonly Backdrop backdrop;
    readonly Finish? finish;
    readonly GraphicsCache<RenderView, RenderTarget> pictures = new(16 << 20);
    readonly GraphicsCache<(int Width, int Height), RenderTarget> closeUps = new(32 << 20);
    readonly ConditionalWeakTable<ImageData, Task<MipChain>> chains = [];
    readonly GraphicsCache<ImageData, Texture> textures = new(8 << 20);
    readonly ShaderProgram effectShader = new("effect.vert", "effect.frag");
    readonly VertexStream<EffectVertex> effectVertices = new(new(3), new(2), new(4, true, true));
    readonly EffectBatch effects = new();
    readonly ShaderProgram vignetteShader = new("screen.vert", "vignette.frag");

    public StageRenderer(QualityLevel quality)
    {
        this.quality = quality;
        shadows = new(quality == QualityLevel.Low ? 1024 : 2048);
        models = new(quality, shadows, image => textures.Get(image, Take));
        backdrop = new(quality, models);
        finish = quality == QualityLevel.Low ? null : new();
    }

    /// <summary>False while a stage of the last frame was still arriving.</summary>
    public bool IsComplete { get; private set; } = true;

    public void BeginFrame() => IsComplete = true;

    /// <summary>The view's texture with its stage as it stands now, lowest row first.</summary>
    public Texture Draw(RenderView view)
    {
        if (pictures.TryGet(view, out var picture) && (picture.Texture.Width != view.Width || picture.Texture.Height != view.Height))
            pictures.Remove(view);
        picture = pictures.Get(view, key => new(Math.Max(1, key.Width), Math.Max(1, key.Height), quality == QualityLevel.Low));
        if (view.Stage is not { } stage)
            return picture.Texture;
        if (quality == QualityLevel.Low && stage.IsCloseUp)
            DrawSmooth(stage, picture);
        else
            Draw(stage, picture.Target);
        return picture.Texture;
    }

    /// <summary>Draws at twice the size and shrinks. Figures on a clear ground cover so few pixels that "Low" can afford it.</summary>
    void DrawSmooth(Stage stage, RenderTarget picture)
    {
        var fine = closeUps.Get((2 * picture.Texture.Width, 2 * picture.Texture.Height), size => new(size.Width, size.Height, true));
        Draw(stage, fine.Target);
        picture.Begin();
        Rlgl.DisableColorBlend();
        Fullscreen.Copy(fine.Texture);
        Rlgl.EnableColorBlend();
    }

    /// <summary>A stage as it stands now. Whoever is on it shows at once, the place around him when all of it has arrived.</summary>
    public void Draw(Stage stage, Target picture)
    {
        var hasPlace = stage.Arriving.Count == 0;
        if (!hasPlace)
            Load(stage);
        Draw(stage, picture, stage.HasPostProcessing ? finish : null, hasPlace);
    }

    /// <summary>Takes over what a stage still waits for, as much as a frame has time for.</summary>
    void Load(Stage stage)
    {
        IsComplete = false;
        var start = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(start).TotalMilliseconds < LoadingTime && stage.Arriving.TryPeek(out var model) && IsReady(model.Picture))
        {
            models.Load(stage.Arriving.Dequeue());
            if (quality == QualityLevel.Low)
                backdrop.Sketch(stage, model);
        }
    }

    bool IsReady(ImageData? image) => image == null || textures.TryGet(image, out _) || Shrink(image).IsCompleted;

    Task<MipChain> Shrink(ImageData image) => chains.GetValue(image, static key => Task.Run(() => MipChain.Create(key)));

    Texture Take(ImageData image)
    {
        var texture = new Texture(Shrink(image).Result, repeats: true);
        chains.Remove(image);
        return texture;
    }

    /// <summary>A stage by itself: as the window shows it, or drawn at twice the size, without bloom or grade.</summary>
    public ImageData Photograph(StagePhoto photo)
    {
        var scale = photo.IsAsSeen ? 1 : 2;
        using var fine = new RenderTarget(photo.Width * scale, photo.Height * scale, true);
        Draw(photo.Stage, fine.Target, photo.IsAsSeen ? finish : null, hasPlace: true);
        using var picture = new RenderTarget(photo.Width, photo.Height);
        picture.Begin();
        Clear(default);
        // Between four pixels the graphics card reads their mean.
        Fullscreen.Copy(fine.Texture);
        var image = new ImageData(photo.Width, photo.Height);
        var row = photo.Width * 4;
        picture.Texture.Read(pixels =>
        {
            for (var y = 0; y < photo.Height; y++)
                pixels.Slice((photo.Height - 1 - y) * row, row).CopyTo(image.Pixels.AsSpan(y * row));
        });
        for (var alpha = 3; photo.IsAsSeen && alpha < image.Pixels.Length; alpha += 4)
            image.Pixels[alpha] = byte.MaxValue;
        return image;
    }

    /// <summary>What a view showed last, for those whose stage rests.</summary>
    public void EndFrame()
    {
        pictures.EndFrame();
        closeUps.EndFrame();
        textures.EndFrame();
        models.EndFrame();
        backdrop.EndFrame();
        finish?.EndFrame();
    }

    public void Dispose()
    {
        shadows.Dispose();
        models.Dispose();
        backdrop.Dispose();
        finish?.Dispose();
        pictures.Dispose();
        closeUps.Dispose();
        textures.Dispose();
        effectShader.Dispose();
        vignetteShader.Dispose();
    }

    void Draw(Stage stage, Target picture, Finish? finish, bool hasPlace)
    {
        var fighters = stage.Models.Where(model => model is { Role: ModelRole.Fighter, Visible: true }).ToArray();
        var floors = stage.Models.Where(model => hasPlace && model is { Role: ModelRole.Floor, Visible: true }).ToArray();
        var camera = stage.Camera.View * stage.Camera.Projection(picture.Width / (float)picture.Height) * FullDepth;
        models.Begin(stage, stage.Camera);
        shadows.Begin(stage);
        // From near, the unfiltered shadows of "Low" are ragged blotches.
        if (quality != QualityLevel.Low || !stage.IsCloseUp)
            models.Draw(fighters, ModelPass.Depth, shadows.Camera);

        var ground = hasPlace ? backdrop.Prepare(stage, camera) : null;
        var canvas = finish?.Begin(picture, quality == QualityLevel.High ? 1.5f : 1);
        (canvas?.Target ?? picture).Begin();
        Clear(hasPlace ? stage.Background : dusk);
        if (quality == QualityLevel.Low)
        {
            // What is near comes first: it spares the pixels behind it. Nothing shines through, so nothing needs to be mixed.
            Rlgl.DisableColorBlend();
            models.Draw(fighters, ModelPass.Light, camera);
            models.Draw(fighters, ModelPass.Ink, camera);
            models.Draw(floors, ModelPass.Light, camera);
            if (ground != null)
                backdrop.ShowCard(ground, camera);
            Rlgl.EnableColorBlend();
        }
        else
        {
            if (ground != null)
                Fullscreen.Copy(ground);
            if (quality == QualityLevel.High && floors.Any(floor => floor.Wet > 0))
                models.Draw(fighters, ModelPass.Mirrored, camera);
            models.Draw(floors, ModelPass.Light, camera);
            models.Draw(fighters, ModelPass.Light, camera);
            models.Draw(fighters, ModelPass.Ink, camera);
        }
        if (hasPlace)
            DrawEffects(stage, camera);
        if (canvas != null)
            finish!.End(canvas, picture, stage);
        else if (stage.HasVignette)
            Fullscreen.Draw(vignetteShader);
    }

    void DrawEffects(Stage stage, Matrix4x4 camera)
    {
        effects.Begin(stage.Camera);
        foreach (var effect in stage.Effects.OrderBy(effect => effect.Layer))
            effect.Draw(effects);
        if (effects.Vertices.IsEmpty)
            return;
        effectVertices.Fill(effects.Vertices);
        effectShader.Use();
        effectShader.Set("camera", camera);
        Rlgl.EnableDepthTest();
        Rlgl.DisableDepthMask();
        Rlgl.DisableBackfaceCulling();
        foreach (var run in effects.Runs)
        {
            if (run.IsInFront)
                Rlgl.DisableDepthTest();
            effectShader.Set("picture", 0, textures.Get(run.Picture, key => new(key)).Id);
            effectVertices.Draw(run.Start, run.Count);
            Rlgl.EnableDepthTest();
        }
        Rlgl.EnableDepthMask();
        Rlgl.DisableDepthTest();
    }

    static void Clear(Color color)
    {
        Rlgl.ClearColor((byte)(color.R * color.A / 255), (byte)(color.G * color.A / 255), (byte)(color.B * color.A / 255), color.A);
        Rlgl.ClearScreenBuffers();
    }
}
