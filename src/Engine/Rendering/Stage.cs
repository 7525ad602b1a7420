using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Engine;

/// <summary>A 3D scene: everything that is needed to draw it. Plain data; the window draws it.</summary>
public sealed class Stage
{
    public Camera Camera { get; } = new();
    public StageLight Light { get; set; } = new();
    public List<Model> Models { get; } = [];

    /// <summary>
    /// Models whose meshes and pictures the window has to upload to the graphics card before it shows the stage: a few in each frame,
    /// because all at once would delay it.
    /// </summary>
    public Queue<Model> PendingUploads { get; } = new();

    /// <summary>Set by the window while it prepares a picture of the whole scenery.</summary>
    public bool HasUnfinishedScenery { get; set; }

    public bool IsLoading => PendingUploads.Count > 0 || HasUnfinishedScenery;

    /// <summary>Queues all models for upload: also for a stage that was hidden for a while, whose data may have been unloaded.</summary>
    public void QueueUploads()
    {
        PendingUploads.Clear();
        foreach (var model in Models)
            PendingUploads.Enqueue(model);
    }

    /// <summary>Drawn after the models, in this order within each layer.</summary>
    public List<IStageEffect> Effects { get; } = [];

    /// <summary>The colour where nothing is drawn; transparent for stages that show over the interface.</summary>
    public Color Background { get; set; }

    /// <summary>True for a stage with nothing but figures, which are seen from near.</summary>
    public bool IsCloseUp => Models.TrueForAll(model => model.Role == ModelRole.Fighter);

    /// <summary>Null for natural colours.</summary>
    public StageRelief? Relief { get; set; }

    /// <summary>Shows the scenery in focus, for a stage without fighters.</summary>
    public bool HasSharpScenery { get; set; }

    /// <summary>Darkens the corners, as in a fight.</summary>
    public bool HasVignette { get; set; }

    /// <summary>Light floor and props, up to <see cref="FakeLight.MaxCount"/>. At low quality the scenery is lit only once.</summary>
    public FakeLight[] FakeLights { get; set; } = [];

    /// <summary>0 to 1: how far eyelids have closed over the picture. Not shown at low quality.</summary>
    public float Eyelids { get; set; }

    /// <summary>The centre of the area with shadows; null for the point of the line of the fight that the camera looks at.</summary>
    public Vector3? ShadowFocus { get; set; }

    /// <summary>Draws every fighter as a flat shape of this colour instead of in the light.</summary>
    public Vector3? Silhouette { get; set; }

    /// <summary>False leaves out bloom and grading at every quality.</summary>
    public bool HasPostProcessing { get; set; } = true;
}

/// <summary>The part of a model in the scene, which decides when and how it is drawn.</summary>
public enum ModelRole
{
    /// <summary>Casts shadows, has an ink line and a reflection in a wet floor.</summary>
    Fighter,

    /// <summary>Scenery. Out of focus behind the fighters, and never changes after its first picture.</summary>
    Prop,

    /// <summary>The ground the fighters stand on, drawn with its picture.</summary>
    Floor,

    /// <summary>Behind everything, unlit, drawn with its picture.</summary>
    Sky,
}

/// <summary>Meshes that share one skeleton, one place and one look. A mesh goes to the graphics card once, however many use it.</summary>
public sealed class Model(ModelRole role, params ModelPart[] parts)
{
    public ModelRole Role { get; } = role;
    public IReadOnlyList<ModelPart> Parts { get; set; } = parts;

    /// <summary>From the model's own space into the stage. A mirrored fighter has a negative x scale.</summary>
    public Matrix4x4 Place { get; set; } = Matrix4x4.Identity;

    /// <summary>For each bone the transformation from the bind pose to the current pose, in the model's own space; at most 32.</summary>
    public Matrix4x4[] Bones { get; set; } = [];

    /// <summary>The repeating texture of floors and skies, mapped by the mesh's coordinates.</summary>
    public ImageData? Picture { get; set; }
    public bool Visible { get; set; } = true;

    /// <summary>0 to 1: lit up by a blow.</summary>
    public float Flash { get; set; }

    /// <summary>0 to 1: a warm light on all edges of this model, in addition to the stage's rim light.</summary>
    public float RimBrightness { get; set; }

    /// <summary>The colour of the side that a fighter is on, as written in hex (0..1). It lights the fighter's edges.</summary>
    public Vector3? SideColor { get; set; }

    /// <summary>By <see cref="GlowSlot"/>: what each of its parts glows with.</summary>
    public SurfaceGlow[] Glows { get; } = new SurfaceGlow[Enum.GetValues<GlowSlot>().Length];

    /// <summary>For cloth that hangs from its origin: how far it waves for each metre of its length, and the phase of the wave.</summary>
    public Vector2 Wave { get; set; }

    /// <summary>Multiplies the finished colour; below 1 for a figure that is not chosen.</summary>
    public float Brightness { get; set; } = 1;

    /// <summary>0 in colour, 1 grey.</summary>
    public float Grey { get; set; }

    /// <summary>In a relief: the factor of the model's brightness, and what is added to it.</summary>
    public Vector2 Raised { get; set; } = new(.9f, 0);

    /// <summary>Floors: how much of the sky and the fighters they mirror.</summary>
    public float Wet { get; set; }
}

/// <summary>One surface of a model. Thin ones, such as blades and cloth, show both sides.</summary>
public sealed record ModelPart(MeshData Mesh, bool TwoSided = false, GlowSlot Slot = GlowSlot.Armor);
