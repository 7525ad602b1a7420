using Quenvar.Forge;
using Quenvar.Lirra.Effects;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.LootBoxes;

/// <summary>Shows 3D boxes within the interface, on a stage of their own, from the front and a little above.</summary>
public class LootBoxRenderer : Component
{
    /// <summary>How far the camera is above its target for each metre of distance.</summary>
    const float Slope = .22f;

    readonly Stage stage = new() { Light = new() { KeyDir = new(-.42f, .7f, .62f), FogDensity = 0 } };
    readonly List<LootBoxItem> items = [];

    /// <summary>Metres from the camera to its target.</summary>
    public float Distance { get; set; } = 5;

    /// <summary>The height at which the camera looks.</summary>
    public float Height3D { get; set; } = .5f;

    protected Vector2 Target { get; set; }

    protected override void OnWake() => Object.Add<StageView>().Stage = stage;

    /// <summary>Puts a box on the stage; it shows as soon as its meshes are made.</summary>
    public LootBoxItem Add(GameDataLootbox record)
    {
        var item = new LootBoxItem(record);
        items.Add(item);
        stage.Models.AddRange(item.Body, item.LidModel);
        return item;
    }

    protected void Remove(LootBoxItem item)
    {
        items.Remove(item);
        stage.Models.RemoveAll(model => model == item.Body || model == item.LidModel);
    }

    protected override void OnLateFrame()
    {
        stage.Camera.Target = new(Target.X, Height3D, Target.Y);
        stage.Camera.Position = stage.Camera.Target + new Vector3(0, Slope, 1) * Distance;
        foreach (var item in items)
            item.Pose();
    }
}

/// <summary>The player's boxes in a row that curves away from the selected one. Only those near the camera have a model.</summary>
public sealed class LootBoxInventoryRenderer : LootBoxRenderer
{
    const float SpaceBetweenLootBox = 2, CurveMultiplier = .125f, RowDepth = -1, ViewRange = 5.5f, DegreesPerMetre = 9;

    /// <summary>The share of the remaining way that the camera glides in a sixtieth of a second.</summary>
    const float CameraMoveSpeed = .25f;

    readonly Dictionary<PlayerLootBox, LootBoxItem> shown = [];
    PlayerLootBox[] boxes = [];
    float cameraX, targetX;

    public int Size => boxes.Length;

    public void Show(IEnumerable<PlayerLootBox> row, int selected, bool isAtOnce)
    {
        boxes = [.. row];
        targetX = selected * SpaceBetweenLootBox;
        if (isAtOnce)
            cameraX = targetX;
        foreach (var gone in shown.Keys.Except(boxes).ToArray())
            RemoveModel(gone);
    }

    protected override void OnFrame()
    {
        cameraX = float.Lerp(targetX, cameraX, MathF.Pow(1 - CameraMoveSpeed, 60 * Clock.UnscaledDelta));
        Target = new(cameraX, RowDepth);
        for (var i = 0; i < boxes.Length; i++)
        {
            var offset = i * SpaceBetweenLootBox - cameraX;
            if (Math.Abs(offset) > ViewRange)
            {
                RemoveModel(boxes[i]);
                continue;
            }
            if (!shown.TryGetValue(boxes[i], out var item))
                shown[boxes[i]] = item = Add(boxes[i].GetGameData());
            item.Position = new(cameraX + offset, 0, RowDepth - CurveMultiplier * offset * offset);
            item.Yaw = -DegreesPerMetre * offset;
        }
    }

    void RemoveModel(PlayerLootBox box)
    {
        if (shown.Remove(box, out var item))
            Remove(item);
    }
}

/// <summary>The 3D model of one box, in the colouring and with the symbol of its record.</summary>
public sealed class LootBoxItem
{
    readonly Task<BoxMeshes> meshes;

    public LootBoxItem(GameDataLootbox record)
    {
        var builder = FighterStudio.Instance.Boxes;
        meshes = World.Current.Expect(builder.Build($"{record.LootBoxModelType}", $"{record.LootBoxModelSymbol}"));
        FXColor = Color.TryParse($"#{builder.GetLightColor($"{record.LootBoxModelType}")}", out var color) ? color : Color.White;
        Symbol = new([Body, LidModel], FXColor);
    }

    internal Model Body { get; } = new(ModelRole.Fighter) { Bones = [Matrix4x4.Identity] };
    internal Model LidModel { get; } = new(ModelRole.Fighter) { Bones = [Matrix4x4.Identity] };

    /// <summary>The colour of the light that comes out of it.</summary>
    public Color FXColor { get; }
    public LootBoxSymbolFXController Symbol { get; }
    public bool IsReady => meshes.IsCompleted;
    public Vector3 Position { get; set; }

    /// <summary>Degrees about the upright axis, and about the line of sight.</summary>
    public float Yaw { get; set; }
    public float Roll { get; set; }

    /// <summary>0 closed, 1 open.</summary>
    public float Lid { get; set; }

    /// <summary>The share of its height by which the box is pressed flat.</summary>
    public float Squash { get; set; }

    internal void Pose()
    {
        if (!IsReady)
            return;
        var made = meshes.Result;
        if (Body.Parts.Count == 0)
        {
            var symbol = new ModelPart(made.Symbol, Slot: LootBoxSymbolFXController.Slot);
            Body.Parts = made.Hinge.HasSymbol ? [new(made.Body)] : [new(made.Body), symbol];
            LidModel.Parts = made.Hinge.HasSymbol ? [new(made.Lid), symbol] : [new(made.Lid)];
        }
        // Boxes are built facing +x, like fighters.
        Body.Place = Matrix4x4.CreateScale(1 + Squash / 2, 1 - Squash, 1 + Squash / 2)
            * Matrix4x4.CreateRotationY(float.DegreesToRadians(Yaw - 90)) * Matrix4x4.CreateRotationZ(float.DegreesToRadians(Roll))
            * Matrix4x4.CreateTranslation(Position);
        LidModel.Place = made.Hinge.Open(Lid) * Body.Place;
    }
}
