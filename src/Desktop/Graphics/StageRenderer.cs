using System.Numerics;
using System.Runtime.CompilerServices;
using Quenvar.Engine;
using Quenvar.Media;
using Raylib_cs;
using Rectangle = System.Drawing.Rectangle;

namespace Quenvar.Lirra.Desktop;

/// <summary>The picture of a view, or only a part of it. Its rows are counted from below.</summary>
/// <param name="Scale">The size in the texture, relative to the view.</param>
readonly record struct ViewPicture(Texture Texture, Rectangle Part, float Scale = 1)
{
    /// <summary>The part's left, upper, right and lower side as texture coordinates.</summary>
    public Vector4 Coordinates => Scale * new Vector4(Part.Left, Part.Bottom, Part.Right, Part.Top)
        / new Vector4(Texture.Width, Texture.Height, Texture.Width, Texture.Height);
}

/// <summary>
/// Draws stages into the window or into textures. "High" draws everything. "Medium" leaves out the fighters' reflections and the
/// supersampling. "Low" lights vertices instead of pixels, draws the scenery only once, and has no post-processing but the vignette.
/// </summary>
sealed class StageRenderer : IDisposable
{
    /// <summary>Converts the depth range of System.Numerics, 0 to 1, to that of the graphics card, -1 to 1.</summary>
    internal static readonly Matrix4x4 FullDepth = Matrix4x4.Identity with { M33 = 2, M43 = -1 };

    /// <summary>The background while the scenery is not uploaded yet. The colour of its fog would flash up brightly.</summary>
    static readonly Color dusk = new(27, 22, 33);

    /// <summary>The height of a picture, in pixels, from which on ink lines have their usual width.</summary>
    const float FullInkHeight = 1080;
    const float MaxInkScale = 1.5f;

    readonly QualityLevel quality;
    readonly ShadowMap shadows;
    readonly ModelPainter models;
    readonly Backdrop backdrop;
    readonly SmoothFighters? smooth;
    readonly Finish? finish;
    readonly GraphicsCache<RenderView, RenderTarget> pictures = new(limit: 0, unusedFrames: 30);
    readonly ConditionalWeakTable<ImageData, Task<MipChain>> chains = [];
    readonly GraphicsCache<ImageData, Texture> textures = new(8 << 20);
    readonly ShaderProgram effectShader = new("effect.vert", "effect.frag");
    readonly VertexStream<EffectVertex> effectVertices = new(new(3), new(2), new(4, true, true));
    readonly EffectBatch effects = new();
    readonly ShaderProgram vignetteShader = new("screen.vert", "vignette.frag");

    FrameBudget budget = new(0);

    public StageRenderer(QualityLevel quality)
    {
        this.quality = quality;
        shadows = new(quality == QualityLevel.Low ? 1024 : 2048);
        models = new(quality, shadows, image => textures.Get(image, Take));
        backdrop = new(quality, models);
        smooth = quality == QualityLevel.Low ? new(models) : null;
        finish = quality == QualityLevel.Low ? null : new();
    }

    public void BeginFrame(FrameBudget frame)
    {
        budget = frame;
        smooth?.BeginFrame(frame);
    }

    /// <summary>Draws the stage of a view, and returns its picture, or null if that has to wait for the next frame.</summary>
    public ViewPicture? Draw(RenderView view)
    {
        if (smooth != null && view.Stage is { IsCloseUp: true, Effects.Count: 0, Background.A: 0 } figures)
        {
            // The upload of new fighters, and their first picture with its new texture, have a frame each.
            if (!smooth.HasShown(figures) && (budget.HasToWait() || LoadFighters(figures)))
            {
                budget.IsComplete = false;
                return null;
            }
            models.Begin(figures, figures.Camera);
            // The margin leaves room for the glow that a material can draw around a figure.
            var fine = smooth.Draw(Fighters(figures), CameraFor(figures, view.Width, view.Height),
                view.Width, view.Height, figures, margin: view.Height / 40);
            budget.IsComplete &= fine != null;
            return fine;
        }
        RenderTarget Create() => new(Math.Max(1, view.Width), Math.Max(1, view.Height), quality == QualityLevel.Low);
        if (!pictures.TryGet(view, out var picture))
        {
            // The first picture is drawn in the next frame, as each takes long.
            if (!budget.HasNewTarget && !budget.HasToWait())
            {
                pictures.Add(view, Create());
                budget.HasNewTarget = true;
            }
            budget.IsComplete = false;
            return null;
        }
        if (picture.Texture.Width != view.Width || picture.Texture.Height != view.Height)
            picture = pictures.Add(view, Create());
        if (view.Stage is { } stage)
            Draw(stage, picture.Target);
        return new ViewPicture(picture.Texture, new(0, 0, view.Width, view.Height));
    }

    /// <summary>Uploads the fighters of a stage. False if they all were uploaded before.</summary>
    bool LoadFighters(Stage stage)
    {
        Model[] missing = [.. Fighters(stage).Where(model => !models.HasMeshes(model))];
        foreach (var fighter in missing)
            models.Load(fighter);
        return missing.Length > 0;
    }

    /// <summary>Draws a stage. Fighters show at once, the scenery when all models are uploaded.</summary>
    public void Draw(Stage stage, Target picture)
    {
        var isLoaded = Load(stage);
        Draw(stage, picture, stage.HasPostProcessing ? finish : null, smooth, isLoaded);
    }

    /// <summary>
    /// Uploads pending models of a stage, as many as a frame has time for. Returns true if so little was missing that the stage can be
    /// drawn in the same frame.
    /// </summary>
    public bool Load(Stage stage)
    {
        if (!stage.IsLoading)
            return true;
        var hasCard = backdrop.HasCard(stage);
        var hadSketch = backdrop.KeepSketch(stage);
        // The card of another stage has replaced this one's, which was almost finished.
        if (stage.PendingUploads.Count == 0 && !hasCard && !hadSketch)
            stage.QueueUploads();
        var needsSketch = false;
        budget.Uploads.Start();
        while (budget.HasTimeForUpload && stage.PendingUploads.TryPeek(out var model))
        {
            if (!hasCard || !Backdrop.IsScenery(model))
            {
                if (!IsReady(model.Picture))
                    break;
                needsSketch = quality == QualityLevel.Low && Backdrop.IsScenery(model) && !backdrop.HasSketch(stage);
                if (needsSketch)
                {
                    // Not in the stage's first frame, nor with an upload: new textures of this size take long.
                    if (stage.HasUnfinishedScenery)
                        backdrop.TryBeginSketch(stage);
                    break;
                }
                if (!models.HasMeshes(model) && budget.HasToWait())
                    break;
                models.Load(model);
                if (quality == QualityLevel.Low)
                    backdrop.Sketch(stage, model);
            }
            stage.PendingUploads.Dequeue();
        }
        var isLate = budget.HasUploadedMuch;
        if (stage.PendingUploads.Count == 0 && !isLate)
            backdrop.FinishSketch(stage);
        stage.HasUnfinishedScenery = needsSketch || backdrop.HasSketch(stage);
        budget.Uploads.Stop();
        var isLoaded = !stage.IsLoading && !isLate && !hadSketch;
        budget.IsComplete &= isLoaded;
        return isLoaded;
    }

    bool IsReady(ImageData? image) => image == null || textures.TryGet(image, out _) || Shrink(image).IsCompleted;

    Task<MipChain> Shrink(ImageData image) => chains.GetValue(image, static key => Task.Run(() => MipChain.Create(key)));

    Texture Take(ImageData image)
    {
        var texture = new Texture(Shrink(image).Result, repeats: true);
        chains.Remove(image);
        return texture;
    }

    /// <summary>Draws a stage, all of whose models are uploaded, for a photo.</summary>
    /// <param name="isAsSeen">With the post-processing of the window.</param>
    /// <param name="isDoubled">The picture will be scaled down, which alone makes its edges smooth.</param>
    public void DrawPhoto(Stage stage, Target picture, bool isAsSeen, bool isDoubled)
    {
        smooth?.EndCloseUps();
        Draw(stage, picture, isAsSeen ? finish : null, isDoubled ? null : smooth, isLoaded: true);
    }

    /// <summary>Makes room for others when a stage is no longer shown.</summary>
    public void Release(Stage stage)
    {
        models.Release(stage);
        backdrop.Release(stage);
        foreach (var picture in stage.Models.Select(model => model.Picture).OfType<ImageData>())
            textures.Release(picture);
    }

    /// <summary>Ends a frame: removes unused data from the graphics card.</summary>
    public void EndFrame()
    {
        pictures.EndFrame();
        textures.EndFrame();
        models.EndFrame();
        backdrop.EndFrame();
        smooth?.EndFrame();
        finish?.EndFrame();
    }

    public void Dispose()
    {
        shadows.Dispose();
        models.Dispose();
        backdrop.Dispose();
        smooth?.Dispose();
        finish?.Dispose();
        pictures.Dispose();
        textures.Dispose();
        effectVertices.Dispose();
        effectShader.Dispose();
        vignetteShader.Dispose();
    }

    void Draw(Stage stage, Target picture, Finish? finish, SmoothFighters? smooth, bool isLoaded)
    {
        var fighters = Fighters(stage);
        var floors = stage.Models.Where(model => isLoaded && model is { Role: ModelRole.Floor, Visible: true }).ToArray();
        var camera = CameraFor(stage, picture.Width, picture.Height);
        // In a small picture a line of the usual width would be thinner than a pixel, and break into dots.
        models.InkScale = quality != QualityLevel.Low ? Math.Clamp(FullInkHeight / picture.Height, 1, MaxInkScale) : 1;
        models.Begin(stage, stage.Camera);
        if (models.HasShadows)
        {
            shadows.Begin(stage);
            models.Draw(fighters, ModelPass.Depth, shadows.Camera);
        }

        var ground = isLoaded ? backdrop.Prepare(stage, camera) : null;
        var fine = smooth?.Draw(fighters, camera, picture.Width, picture.Height);
        var canvas = finish?.Begin(picture, quality == QualityLevel.High ? 1.5f : 1);
        (canvas?.Target ?? picture).Begin();
        Clear(isLoaded ? stage.Background : dusk);
        if (fine != null)
        {
            // The floor is drawn first, which saves the scenery behind it. Neither is transparent, so no blending is needed.
            Rlgl.DisableColorBlend();
            models.Draw(floors, ModelPass.Light, camera);
            if (ground != null)
                backdrop.ShowCard(ground, camera);
            Rlgl.EnableColorBlend();
            smooth!.Show(fine.Value);
        }
        else
        {
            if (ground != null)
                Fullscreen.Copy(ground);
            else if (isLoaded && backdrop.IsDirect(stage))
                backdrop.DrawDirectly(stage, camera);
            if (quality == QualityLevel.High && floors.Any(floor => floor.Wet > 0))
                models.Draw(fighters, ModelPass.Mirrored, camera);
            models.Draw(floors, ModelPass.Light, camera);
            models.Draw(fighters, ModelPass.Light, camera);
            models.Draw(fighters, ModelPass.Ink, camera);
        }
        if (isLoaded)
            DrawEffects(stage, camera);
        if (canvas != null)
            finish!.End(canvas, picture, stage);
        else if (stage.HasVignette)
            Fullscreen.Draw(vignetteShader);
    }

    static Model[] Fighters(Stage stage) => [.. stage.Models.Where(model => model is { Role: ModelRole.Fighter, Visible: true })];

    static Matrix4x4 CameraFor(Stage stage, int width, int height) =>
        stage.Camera.View * stage.Camera.Projection(width / (float)height) * FullDepth;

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
