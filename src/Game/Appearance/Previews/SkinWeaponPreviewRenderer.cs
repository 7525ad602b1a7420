using Quenvar.Forge;
using Quenvar.Lirra.Fighters;
using Quenvar.Lirra.Figures;
using Quenvar.Media;

namespace Quenvar.Lirra.Appearance;

/// <summary>
/// Shows a weapon alone. A long weapon turns about its length by a vertical drag, sword and shield about the shield by a sideways one.
/// </summary>
public sealed class SkinWeaponPreviewRenderer : PointerTarget
{
    const float DegreesPerUnit = .4f, FieldOfView = 22, SkinShopDistance = 1.15f;

    static readonly Dictionary<AnimationWeaponSet, PreviewProperty> views = new()
    {
        [AnimationWeaponSet.LS] = new(Turn: 20, Roll: -70, Distance: 2.9f, Rim: new(1.6f, 1.9f, 2.4f)),
        [AnimationWeaponSet.SAS] = new(Turn: -68, Roll: 0, Distance: 3.4f, Rim: new(2.4f, 1.8f, 1)),
        [AnimationWeaponSet.Axe] = new(Turn: 16, Roll: -70, Distance: 4.3f, Rim: new(2.6f, 1.3f, .7f)),
    };

    readonly Stage stage = new();
    PreviewProperty view = views[AnimationWeaponSet.LS];
    Task<MeshData>? building;
    Vector3 pivot;
    float distanceFactor = 1;

    public GameDataEquipmentWeapon? WeaponData { get; private set; }

    /// <summary>Null until the mesh is built.</summary>
    public Model? Weapon { get; private set; }

    /// <summary>Degrees about the weapon's own vertical axis.</summary>
    public float Turn { get; private set; }

    public bool HasShield => WeaponData?.WeaponType == WeaponType.SwordAndShield;

    protected override bool TakesPress => true;
    protected override bool TakesDrag => true;

    /// <summary>Builds the weapon on another thread; null leaves the stage empty.</summary>
    public void Show(GameDataEquipmentWeapon? weapon)
    {
        stage.Models.Clear();
        WeaponData = weapon;
        Weapon = null;
        building = null;
        if (weapon == null)
            return;
        view = views[weapon.WeaponType!.WeaponSet];
        Turn = view.Turn;
        stage.Light = new() { KeyDir = new(-.5f, .66f, .6f), RimDir = new(.7f, .35f, -.6f), Rim = view.Rim, FogDensity = 0 };
        var studio = FighterStudio.Instance;
        var look = new WeaponLook(weapon.ID, weapon.Rarity.RarityLevel);
        building = World.Expect(Task.Run(() => studio.Figures.BuildItem(look)));
    }

    /// <summary>Increases the camera's distance, to leave room for the controls of an offer.</summary>
    public void SetupSkinShopPreview() => distanceFactor = SkinShopDistance;

    public void Rotate(Vector2 drag) => Turn += (HasShield ? drag.X : -drag.Y) * DegreesPerUnit;

    protected override void OnWake() => Object.GetOrAdd<StageView>().Stage = stage;

    protected override void OnDragged(PointerEvent pointer) => Rotate(pointer.Delta);

    protected override void OnLateFrame()
    {
        if (building is { IsCompleted: true } made)
        {
            building = null;
            AddModel(made.GetAwaiter().GetResult());
        }
        new CameraOrbit { Height = 0, Distance = view.Distance * distanceFactor, FieldOfView = FieldOfView }.Apply(stage.Camera);
        Weapon?.Place = Matrix4x4.CreateTranslation(-pivot) * Matrix4x4.CreateRotationY(float.DegreesToRadians(Turn))
            * Matrix4x4.CreateRotationZ(float.DegreesToRadians(view.Roll));
    }

    void AddModel(MeshData mesh)
    {
        Matrix4x4[] bones = [.. Enumerable.Repeat(Matrix4x4.Identity, Body.BoneCount)];
        if (HasShield)
            bones[(int)Bone.Weapon] = ItemStage.SwordBehindShield;
        Vector3[] held = [.. mesh.Positions.Where((_, i) => mesh.Bones[4 * i] == (int)(HasShield ? Bone.Shield : Bone.Weapon))];
        var middle = (held.Aggregate(Vector3.Min) + held.Aggregate(Vector3.Max)) / 2;
        pivot = HasShield ? middle : new(0, middle.Y, 0);
        stage.Models.Add(Weapon = new(ModelRole.Fighter, new ModelPart(mesh, TwoSided: true)) { Bones = bones });
    }

    /// <summary>The initial rotation of a weapon type in degrees, the camera's distance, and the colour of the rim light.</summary>
    sealed record PreviewProperty(float Turn, float Roll, float Distance, Vector3 Rim);
}
