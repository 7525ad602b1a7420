using System.Numerics;
using Quenvar.Engine;
using Quenvar.Media;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// Sky and scenery as one picture behind the fighters, out of focus. It is drawn in each frame or, at low quality, only once, and then
/// shown on the plane of <see cref="SceneryCard"/>.
/// </summary>
sealed class Backdrop(QualityLevel quality, ModelPainter models) : IDisposable
{
    const int Width = 960, Height = 540;

    /// <summary>The size at which a card is painted. It is scaled down when it is complete.</summary>
    const int CardWidth = 1280, CardHeight = 720;

    /// <summary>More than lie between two attempts at a photo on a slow machine.</summary>
    const int MaxIdleFrames = 20;

    /// <summary>The distance of the blur's samples in pixels.</summary>
    const float BlurStep = .3f;

    readonly GraphicsCache<int, Texture> cards = new(6 << 20);
    readonly Lazy<RenderTarget> sharp = new(() => new(Width, Height, hasDepth: true));
    readonly Lazy<Blur> blur = new(() => new(Width, Height));
    readonly Lazy<GpuMesh> card = new(CreateCard);
    readonly Lazy<ShaderProgram> cardShader = new(() => new("model.vert", "picture.frag"));

    /// <summary>The unfinished card of the stage whose models are being uploaded, and its blurred copy once it has one.</summary>
    (Stage Stage, RenderTarget Card, Texture? Blurred)? sketch;

    /// <summary>The frames since the stage of the unfinished card was last loaded.</summary>
    int idleFrames;

    /// <summary>Whether the stage's scenery is already drawn, if only for another stage, and need not be uploaded.</summary>
    public bool HasCard(Stage stage) => quality == QualityLevel.Low && cards.TryGet(KeyOf(stage), out _);

    public bool HasSketch(Stage stage) => sketch?.Stage == stage;

    /// <summary>Goes on with the unfinished card of a stage. False if it has none.</summary>
    public bool KeepSketch(Stage stage)
    {
        if (!HasSketch(stage))
            return false;
        idleFrames = 0;
        return true;
    }

    /// <summary>Begins the card of a stage whose models are about to be uploaded, unless that of another stage is unfinished.</summary>
    public void TryBeginSketch(Stage stage)
    {
        // A stage that is no longer loaded must not hold up the others. That of a photo is loaded only in some frames.
        if (sketch != null && idleFrames < MaxIdleFrames)
            return;
        sketch?.Card.Dispose();
        (sketch, idleFrames) = ((stage, BeginCard(stage), null), 0);
        // Models that were uploaded before, perhaps for a card that another stage has replaced, belong on this one too.
        stage.QueueUploads();
    }

    /// <summary>Draws a model onto its stage's card after its upload. All models at once would delay a frame.</summary>
    public void Sketch(Stage stage, Model model)
    {
        if (sketch is not { } unfinished || unfinished.Stage != stage || !IsScenery(model))
            return;
        Paint(unfinished.Card, stage, [model]);
        sketch = unfinished with { Blurred = null };
    }

    /// <summary>Finishes the card of a stage whose models are all uploaded: blurs it in one frame, and copies it in the next.</summary>
    public void FinishSketch(Stage stage)
    {
        if (sketch is not { } unfinished || unfinished.Stage != stage)
            return;
        if (unfinished.Blurred == null)
        {
            sketch = unfinished with { Blurred = Blur(unfinished.Card, stage) };
            return;
        }
        cards.Add(KeyOf(stage), Keep(unfinished.Blurred));
        unfinished.Card.Dispose();
        sketch = null;
    }

    /// <summary>Whether the scenery is drawn right into the picture of its stage, in focus.</summary>
    public bool IsDirect(Stage stage) => stage.HasSharpScenery && quality != QualityLevel.Low;

    public void DrawDirectly(Stage stage, Matrix4x4 camera) => Draw([.. stage.Models.Where(IsScenery)], camera, isMirrored: true);

    /// <summary>Returns the scenery for this camera, or null if the stage has none, or draws it directly.</summary>
    public Texture? Prepare(Stage stage, Matrix4x4 camera)
    {
        var scenery = stage.Models.Where(IsScenery).ToArray();
        if (scenery.Length == 0 || IsDirect(stage))
            return null;
        if (quality == QualityLevel.Low)
            return cards.Get(KeyOf(stage), _ => Soften(Paint(BeginCard(stage), stage, scenery), stage));
        sharp.Value.Begin();
        Clear(stage.Light.Fog);
        Draw(scenery, camera, isMirrored: true);
        return blur.Value.Apply(sharp.Value.Texture, BlurStep);
    }

    public void ShowCard(Texture picture, Matrix4x4 camera)
    {
        var shader = cardShader.Value;
        shader.Use();
        shader.Set("camera", camera);
        shader.Set("place", Matrix4x4.Identity);
        shader.Set("picture", 0, picture.Id);
        Rlgl.EnableDepthTest();
        // Without depth, so that it does not hide flames behind it.
        Rlgl.DisableDepthMask();
        card.Value.Draw();
        Rlgl.EnableDepthMask();
        Rlgl.DisableDepthTest();
    }

    /// <inheritdoc cref="StageRenderer.Release"/>
    public void Release(Stage stage) => cards.Release(KeyOf(stage));

    public void EndFrame()
    {
        cards.EndFrame();
        idleFrames++;
    }

    public void Dispose()
    {
        cards.Dispose();
        sketch?.Card.Dispose();
        if (sharp.IsValueCreated)
            sharp.Value.Dispose();
        if (blur.IsValueCreated)
            blur.Value.Dispose();
        if (card.IsValueCreated)
            card.Value.Dispose();
        if (cardShader.IsValueCreated)
            cardShader.Value.Dispose();
    }

    public static bool IsScenery(Model model) => model is { Visible: true, Role: ModelRole.Sky or ModelRole.Prop };

    /// <summary>The key of a stage's card: what its scenery consists of, and how it is turned. Props may move by themselves.</summary>
    static int KeyOf(Stage stage)
    {
        var key = new HashCode();
        key.Add(stage.HasSharpScenery);
        foreach (var model in stage.Models.Where(IsScenery))
        {
            key.Add(model.Picture);
            foreach (var part in model.Parts)
                key.Add(part.Mesh);
            if (model.Role == ModelRole.Sky)
                key.Add(model.Place);
        }
        return key.ToHashCode();
    }

    static RenderTarget BeginCard(Stage stage)
    {
        var target = new RenderTarget(CardWidth, CardHeight, hasDepth: true);
        target.Begin();
        Clear(stage.Light.Fog);
        return target;
    }

    /// <summary>Replaces a finished card by a blurred copy of its own.</summary>
    Texture Soften(RenderTarget card, Stage stage)
    {
        // The blur has only one result at a time.
        if (sketch is { } unfinished)
            sketch = unfinished with { Blurred = null };
        var kept = Keep(Blur(card, stage));
        card.Dispose();
        return kept;
    }

    Texture Blur(RenderTarget card, Stage stage) =>
        stage.HasSharpScenery ? card.Texture : blur.Value.Apply(card.Texture, BlurStep);

    static Texture Keep(Texture blurred)
    {
        var soft = new RenderTarget(Width, Height);
        soft.Begin();
        Fullscreen.Copy(blurred);
        soft.Texture.MirrorSides();
        return soft.Finish();
    }

    RenderTarget Paint(RenderTarget target, Stage stage, Model[] scenery)
    {
        target.Begin();
        models.Begin(stage, SceneryCard.Camera);
        var camera = SceneryCard.Camera.View * SceneryCard.Camera.Projection((float)Width / Height) * StageRenderer.FullDepth;
        Draw(scenery, camera, isMirrored: false);
        models.Begin(stage, stage.Camera);
        return target;
    }

    /// <summary>Clears the picture to the colour of the fog, which shows in gaps of the scenery.</summary>
    static void Clear(Color fog)
    {
        Rlgl.ClearColor(fog.R, fog.G, fog.B, 255);
        Rlgl.ClearScreenBuffers();
    }

    /// <summary>Draws the scenery. With "isMirrored" the sky is also drawn below the horizon, for the reflections of wet floors.</summary>
    void Draw(Model[] scenery, Matrix4x4 camera, bool isMirrored)
    {
        var sky = scenery.Where(model => model.Role == ModelRole.Sky).ToArray();
        if (isMirrored)
            models.Draw(sky, ModelPass.Mirrored, camera);
        models.Draw(sky, ModelPass.Light, camera);
        models.Draw(scenery.Where(model => model.Role == ModelRole.Prop), ModelPass.Light, camera);
    }

    /// <summary>Creates the plane, twice as wide and high as its picture, for wide windows at the arena's edge.</summary>
    static GpuMesh CreateCard()
    {
        var up = MathF.Tan(SceneryCard.Camera.FieldOfView * MathF.PI / 360) * SceneryCard.Distance;
        var middle = SceneryCard.Camera.Position - Vector3.UnitZ * SceneryCard.Distance;
        Vector2[] corners = [new(-1, -1), new(1, -1), new(1, 1), new(-1, 1)];
        return new(new MeshData
        {
            Positions = [.. corners.Select(corner => middle + new Vector3(corner.X * Width / Height, corner.Y, 0) * up * 2)],
            Coordinates = [.. corners.Select(corner => corner + new Vector2(.5f))],
            Triangles = [0, 1, 2, 0, 2, 3],
        });
    }
}
