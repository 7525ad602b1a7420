using System.Diagnostics;
using System.Numerics;
using Quenvar.Engine;
using Quenvar.Media;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// Draws stages into textures. "High" gives everything; "Medium" leaves out the fighters' reflections and the finer pixels;
/// "Low" hangs the scenery on a card, painted once, and adds nothing to the finished picture but its dark corners.
/// </summary>
sealed class StageRenderer : IDisposable
{
    /// <summary>System.Numerics counts depth from 0 to 1, the graphics card from -1 to 1.</summary>
    internal static readonly Matrix4x4 FullDepth = Matrix4x4.Identity with { M33 = 2, M43 = -1 };

    /// <summary>Milliseconds of a frame for loading what will be shown.</summary>
    const double LoadingTime = 4;

    readonly QualityLevel quality;
    readonly ShadowMap shadows;
    readonly ModelPainter models;
    readonly Backdrop backdrop;
    readonly Finish? finish;
    readonly GraphicsCache<RenderView, RenderTarget> pictures = new(16 << 20);
    readonly GraphicsCache<ImageData, Texture> textures = new(64 << 20);
    readonly ShaderProgram effectShader = new("effect.vert", "effect.frag");
    readonly VertexStream<EffectVertex> effectVertices = new(new(3), new(2), new(4, true, true));
    readonly EffectBatch effects = new();
    readonly ShaderProgram vignetteShader = new("screen.vert", "vignette.frag");

    public StageRenderer(QualityLevel quality)
    {
        this.quality = quality;
        shadows = new(quality == QualityLevel.Low ? 1024 : 2048);
        models = new(quality, shadows, image => textures.Get(image, key => new(key, hasMipmaps: true, repeats: true)));
        backdrop = new(quality, models);
        finish = quality == QualityLevel.Low ? null : new();
    }

    /// <summary>False while a stage of the last frame was still arriving.</summary>
    public bool IsComplete { get; private set; } = true;

    public void BeginFrame() => IsComplete = true;

    /// <summary>The view's texture with its stage as it stands now, lowest row first.</summary>
    public Texture Draw(RenderView view)
    {
        if (pictures.TryGet(view, out var picture) && (picture.Width != view.Width || picture.Height != view.Height))
            pictures.Remove(view);
        picture = pictures.Get(view, key => new(Math.Max(1, key.Width), Math.Max(1, key.Height), quality == QualityLevel.Low));
        if (view.Stage is { } stage)
        {
            if (stage.Arriving.Count == 0)
                Draw(stage, picture, finish);
            else
                Prepare(stage, picture);
        }
        return picture.Texture;
    }

    /// <summary>Takes over what a stage still waits for, as much as a frame has time for; meanwhile only its background shows.</summary>
    void Prepare(Stage stage, RenderTarget picture)
    {
        IsComplete = false;
        var start = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(start).TotalMilliseconds < LoadingTime && stage.Arriving.TryDequeue(out var model))
            models.Load(model);
        picture.Begin();
        Clear(stage.Background);
    }

    /// <summary>A stage by itself, drawn at twice the size, without bloom or grade.</summary>
    public ImageData Photograph(StagePhoto photo)
    {
        using var picture = new RenderTarget(photo.Width * 2, photo.Height * 2, true);
        Draw(photo.Stage, picture, null);
        var image = new ImageData(photo.Width, photo.Height);
        picture.Texture.Read(fine =>
        {
            for (var y = 0; y < photo.Height; y++)
                for (var i = 0; i < photo.Width * 4; i++)
                {
                    var at = (photo.Height - 1 - y) * 2 * photo.Width * 8 + i / 4 * 8 + i % 4;
                    var below = at + photo.Width * 8;
                    image.Pixels[y * photo.Width * 4 + i] = (byte)((fine[at] + fine[at + 4] + fine[below] + fine[below + 4] + 2) / 4);
                }
        });
        return image;
    }

    /// <summary>What a view showed last, for those whose stage rests.</summary>
    public void EndFrame()
    {
        pictures.EndFrame();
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
        textures.Dispose();
        effectShader.Dispose();
        vignetteShader.Dispose();
    }

    void Draw(Stage stage, RenderTarget picture, Finish? finish)
    {
        var fighters = stage.Models.Where(model => model is { Role: ModelRole.Fighter, Visible: true }).ToArray();
        var floors = stage.Models.Where(model => model is { Role: ModelRole.Floor, Visible: true }).ToArray();
        var camera = stage.Camera.View * stage.Camera.Projection(picture.Width / (float)picture.Height) * FullDepth;
        models.Begin(stage, stage.Camera);
        shadows.Begin(stage);
        models.Draw(fighters, ModelPass.Depth, shadows.Camera);

        var ground = backdrop.Prepare(stage, camera);
        var target = finish?.Begin(picture, quality == QualityLevel.High ? 1.5f : 1) ?? picture;
        target.Begin();
        Clear(stage.Background);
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
        DrawEffects(stage, camera);
        if (finish != null)
            finish.End(target, picture, stage.HasVignette);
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
