/*
 * Turns models into draw calls. Begin comes first and stores the stage and camera; Draw then picks
 * or compiles a shader program, fills its uniforms and draws the mesh of each part. Values of the
 * whole stage are written once per program after a Begin, those of models and parts on every draw.
 * Meshes are uploaded when first needed and stay in a cache whose ages EndFrame advances. Cover
 * stands apart from this path: it projects bounding boxes on the processor to find the area that
 * fighters touch.
 */
using System.Numerics;
using Quenvar.Engine;
using Quenvar.Media;
using Raylib_cs;
using Rectangle = System.Drawing.Rectangle;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// The names Ink and Mirrored, in capitals, are also defines for the shaders, so renaming them here
/// changes what the shaders see.
/// </summary>
enum ModelPass { Depth, Light, Ink, Mirrored }

/// <summary>Draws models in the light of their stage, with one shader for each kind and pass.</summary>
sealed class ModelPainter(QualityLevel quality, ShadowMap shadows, Func<ImageData, Texture> load) : IDisposable
{
    const float BandsPerMetre = 1.3f;

    /// <summary>The width of the widest ink line, that of a glowing fighter far away, in metres.</summary>
    const float InkMargin = .05f;

    /// <summary>
    /// The uniform names, such as "fakePlaces[0]", are built once, so that lighting a program
    /// creates no strings for them.
    /// </summary>
    static readonly (string Place, string Color)[] fakeLights =
        [.. Enumerable.Range(0, FakeLight.MaxCount).Select(i => ($"fakePlaces[{i}]", $"fakeColors[{i}]"))];

    /// <summary>
    /// The key has to hold everything that changes the defines or the fragment shader in Program,
    /// or two variants would share one program. The quality is missing because it is fixed for this
    /// painter.
    /// </summary>
    readonly Dictionary<(ModelRole, ModelPass, bool HasPicture, bool IsRelief, bool HasShadows), ShaderProgram> programs = [];
    /// <summary>
    /// The limit is 6 MiB. Meshes used within the last 120 frames stay even above it.
    /// </summary>
    readonly GraphicsCache<MeshData, GpuMesh> meshes = new(6 << 20);
    /// <summary>
    /// Programs that have received the stage's values since the last Begin. Uniforms keep their
    /// values in a program, so once is enough.
    /// </summary>
    readonly HashSet<ShaderProgram> lit = [];
    readonly DetailTile? detail = quality == QualityLevel.Low ? null : new();
    Stage stage = new();
    Camera eye = new();

    /// <summary>False for a close-up at low quality, where the unfiltered shadows would look ragged.</summary>
    public bool HasShadows => quality != QualityLevel.Low || !stage.IsCloseUp;

    /// <summary>Multiplies the width of the ink lines, except for what a glow adds to it.</summary>
    public float InkScale { get; set; } = 1;

    /// <summary>Sets the stage, whose light is used, and the camera for the next models.</summary>
    public void Begin(Stage next, Camera camera)
    {
        (stage, eye) = (next, camera);
        lit.Clear();
    }

    /// <summary>
    /// Asking does not count as a use, so it keeps no mesh in the cache.
    /// </summary>
    public bool HasMeshes(Model model) => model.Parts.All(part => meshes.Contains(part.Mesh));

    /// <summary>Uploads a model to the graphics card.</summary>
    public void Load(Model model)
    {
        // The result is dropped, because only the upload matters here. Draw asks for the same
        // picture again for every model it draws and disposes nothing, so the function that is
        // passed in has to keep its textures.
        if (model.Picture != null)
            load(model.Picture);
        foreach (var part in model.Parts)
            meshes.Get(part.Mesh, key => new(key));
    }

    /// <inheritdoc cref="StageRenderer.Release"/>
    public void Release(Stage stage)
    {
        // Nothing is freed at once. The meshes become the first to go when the cache is above its
        // limit, and drawing one again makes it recent.
        foreach (var part in stage.Models.SelectMany(model => model.Parts))
            meshes.Release(part.Mesh);
    }

    /// <summary>Returns the part of a picture that fighters cover with their ink lines, starting with the lowest row.</summary>
    public Rectangle Cover(IEnumerable<Model> fighters, Matrix4x4 camera, int width, int height)
    {
        var whole = new Rectangle(0, 0, width, height);
        // Starts inside out, so that the first point replaces both. If there is no box, low stays
        // above high and the result is empty.
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (var model in fighters)
            foreach (var mesh in model.Parts.Select(part => meshes.Get(part.Mesh, key => new(key))))
                foreach (var box in mesh.Boxes)
                {
                    // A box of a skinned mesh moves with its bone, then with the model, then into
                    // the camera's view; the order of the product matters.
                    var bone = mesh.IsSkinned && model.Bones.Length > 0 ? model.Bones[box.Bone] : Matrix4x4.Identity;
                    var place = bone * model.Place * camera;
                    // The three bits of the number choose low or high for X, Y and Z: corner 5 is
                    // binary 101, so high X, low Y and high Z.
                    for (var corner = 0; corner < 8; corner++)
                    {
                        var point = Vector4.Transform(new Vector3(
                            (corner & 1) == 0 ? box.Low.X - InkMargin : box.High.X + InkMargin,
                            (corner & 2) == 0 ? box.Low.Y - InkMargin : box.High.Y + InkMargin,
                            (corner & 4) == 0 ? box.Low.Z - InkMargin : box.High.Z + InkMargin), place);
                        // A box that reaches behind the camera can cover anything.
                        if (point.W < .01f)
                            return whole;
                        var seen = new Vector2(point.X, point.Y) / point.W;
                        (low, high) = (Vector2.Min(low, seen), Vector2.Max(high, seen));
                    }
                }
        if (low.X > high.X)
            return default;
        var half = new Vector2(width, height) / 2;
        // Maps -1 to 1 onto pixels and cuts at the edges: at a width of 800, -.5 becomes 200, and
        // 1.2 becomes 880 and then 800. The result is rounded outwards, so that partly covered
        // pixels count.
        low = Vector2.Clamp((low + Vector2.One) * half, default, 2 * half);
        high = Vector2.Clamp((high + Vector2.One) * half, default, 2 * half);
        return Rectangle.FromLTRB((int)low.X, (int)low.Y, (int)MathF.Ceiling(high.X), (int)MathF.Ceiling(high.Y));
    }

    public void Draw(IEnumerable<Model> models, ModelPass pass, Matrix4x4 camera)
    {
        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        foreach (var model in models)
            Draw(model, pass, camera);
        // Leaves depth test and culling off for flat drawing that follows, such as full-screen
        // passes.
        Rlgl.DisableDepthTest();
        Rlgl.SetCullFace(1);
        Rlgl.DisableBackfaceCulling();
    }

    void Draw(Model model, ModelPass pass, Matrix4x4 camera)
    {
        var program = Program(model, pass);
        program.Use();
        program.Set("camera", camera);
        program.Set("place", model.Place);
        if (pass is ModelPass.Light or ModelPass.Mirrored && model.Role != ModelRole.Sky)
        {
            program.Set("flash", model.Flash);
            program.Set("rimBrightness", model.RimBrightness);
            // The last component tells the shader whether there is a side colour at all: 1 if so,
            // 0 if not. The colour itself is squared, so .5 arrives as .25.
            program.Set("sideColor", model.SideColor is { } side ? new Vector4(side * side, 1) : default);
            program.Set("brightness", model.Brightness);
            program.Set("grey", model.Grey);
            program.Set("wet", model.Wet);
            if (stage.Relief != null)
                program.Set("raised", model.Raised);
        }
        // Set in every pass, so that a prop has the same shape in its depth as in its light.
        if (model.Role == ModelRole.Prop)
            program.Set("wave", model.Wave);
        if (model.Picture != null)
            program.Set("picture", 0, load(model.Picture).Id);
        if (model.Bones.Length > 0)
            program.Set("bones", model.Bones);

        // Mirroring a figure reverses its triangles, and so does a reflection. The ink line consists of back faces.
        var isTurned = (model.Place.GetDeterminant() < 0) != (pass == ModelPass.Mirrored);
        Rlgl.SetCullFace(isTurned != (pass == ModelPass.Ink) ? 0 : 1);
        foreach (var part in model.Parts)
        {
            var mesh = meshes.Get(part.Mesh, key => new(key));
            // Only one-sided parts of fighters lose their back faces, except in the ink pass,
            // which always culls because it lives on one kind of face.
            var showsBoth = pass != ModelPass.Ink && (part.TwoSided || model.Role != ModelRole.Fighter);
            if (showsBoth)
                Rlgl.DisableBackfaceCulling();
            else
                Rlgl.EnableBackfaceCulling();
            program.Set("facing", !showsBoth ? 0 : isTurned ? -1 : 1);
            // A fighter needs a glow for every slot that its parts use, because the slot is the
            // index.
            if (model.Role == ModelRole.Fighter && pass != ModelPass.Depth)
                SetGlow(program, model.Glows[(int)part.Slot]);
            // Set for every part, because skinned and rigid meshes can share a program, which
            // would otherwise keep the value of the part before.
            program.Set("hasBones", mesh.IsSkinned && model.Bones.Length > 0 ? 1 : 0);
            mesh.Draw();
        }
    }

    void SetGlow(ShaderProgram program, in SurfaceGlow glow)
    {
        program.Set("glowColor", new Vector4(glow.Color, glow.Strength));
        program.Set("glowShape", new Vector4(glow.Fill, glow.RimPower, glow.RimBrightness, glow.Phase));
        program.Set("glowAxis", (glow.IsVertical ? Vector3.UnitY : Vector3.UnitX) * BandsPerMetre);
        program.Set("silhouette", stage.Silhouette is { } color ? new Vector4(color, 1) : default);
    }

    ShaderProgram Program(Model model, ModelPass pass)
    {
        // Relief and shadows depend on the stage, so the same model can get another program after
        // the next Begin.
        var key = (model.Role, pass, model.Picture != null, stage.Relief != null, HasShadows);
        if (!programs.TryGetValue(key, out var program))
        {
            List<string> defines = [$"QUALITY {(int)quality}"];
            if (!HasShadows)
                defines.Add("SHADOWLESS");
            if (pass is ModelPass.Ink or ModelPass.Mirrored)
                defines.Add(pass.ToString().ToUpperInvariant());
            if (model.Picture != null)
                defines.Add("PICTURE");
            if (stage.Relief != null)
                defines.Add("RELIEF");
            if (model.Role != ModelRole.Fighter)
                defines.Add("SCENERY");
            if (model.Role == ModelRole.Floor)
                defines.Add("FLOOR");
            // At low quality fighters and floor are lit per vertex, which is faster.
            var isVertexLit = quality == QualityLevel.Low && model.Role is ModelRole.Fighter or ModelRole.Floor && stage.Relief == null;
            if (isVertexLit && pass == ModelPass.Light)
                defines.Add("VERTEX_LIT");
            // The pass decides before the role: in the depth pass even a sky uses "depth.frag".
            var fragment = pass == ModelPass.Depth ? "depth.frag" : pass == ModelPass.Ink ? "ink.frag"
                : model.Role == ModelRole.Sky ? "sky.frag" : isVertexLit ? "vertex-lit.frag" : "model.frag";
            programs[key] = program = new("model.vert", fragment, [.. defines]);
        }
        if (lit.Add(program))
            Light(program, model.Role, pass);
        return program;
    }

    void Light(ShaderProgram program, ModelRole role, ModelPass pass)
    {
        var light = stage.Light;
        program.Use();
        program.Set("eye", eye.Position);
        program.Set("sceneryShade", light.SceneryShade);
        if (pass == ModelPass.Depth || role == ModelRole.Sky)
            return;
        // Read when a program is first used after Begin, so a new InkScale has to be set before
        // the first ink pass; a later change waits for the next Begin.
        if (pass == ModelPass.Ink)
            program.Set("inkScale", InkScale);
        program.Set("keyDir", Vector3.Normalize(light.KeyDir));
        program.Set("key", light.Key);
        program.Set("sky", light.Sky);
        program.Set("ground", light.Ground);
        program.Set("rimDir", Vector3.Normalize(light.RimDir));
        program.Set("rim", light.Rim);
        program.Set("fog", new Vector3(light.Fog.R, light.Fog.G, light.Fog.B) / 255);
        program.Set("fogDensity", light.FogDensity);
        program.Set("fogStart", light.FogStart);
        program.Set("exposure", light.Exposure);
        program.Set("saturation", light.Saturation);
        program.Set("rimStrength", role != ModelRole.Fighter ? .45f : pass == ModelPass.Mirrored ? .6f : 1.35f);
        if (stage.Relief is { } relief)
        {
            for (var i = 0; i < relief.Tones.Length; i++)
                program.Set($"tone{i}", relief.Tones[i]);
            program.Set("reliefRim", relief.Rim);
            // The direction is fixed relative to the camera and is turned into the world here, so
            // the rim light comes from the same side of the picture wherever the camera stands.
            Matrix4x4.Invert(eye.View, out var view);
            program.Set("reliefRimDir", Vector3.TransformNormal(new(.75f, .25f, -.55f), view));
        }
        // Goes through all slots, not just the lights the stage has: the others get default
        // values, which overwrite what an earlier stage left in the program.
        for (var i = 0; i < fakeLights.Length && role != ModelRole.Fighter; i++)
        {
            program.Set(fakeLights[i].Place, stage.FakeLights.ElementAtOrDefault(i).Position);
            program.Set(fakeLights[i].Color, stage.FakeLights.ElementAtOrDefault(i).Color);
        }
        shadows.Bind(program);
        // Unit 1, because unit 0 holds the model's picture. Reading the property is also what puts
        // the finished tile in place of the grey one.
        if (detail != null)
            program.Set("detailTile", 1, detail.Texture.Id);
    }

    public void EndFrame() => meshes.EndFrame();

    /// <summary>
    /// The shadow map and the pictures from the load function come from outside and are not
    /// disposed here.
    /// </summary>
    public void Dispose()
    {
        foreach (var program in programs.Values)
            program.Dispose();
        meshes.Dispose();
        detail?.Dispose();
    }
}
