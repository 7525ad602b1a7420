using Quenvar.Forge;
using Quenvar.Lirra.Fighters;
using Quenvar.Media;

namespace Quenvar.Lirra.Figures;

/// <summary>How the card of one move shows its fighter. Places are on a card of 200 x 280, from the upper left corner.</summary>
/// <param name="Pose">A pose with its modifiers, or a clip and its millisecond: "slash:410".</param>
/// <param name="View">Degrees from the side towards the fighter's front, degrees above the target, metres away.</param>
/// <param name="Points">Two points of the figure and their places on the card.</param>
/// <param name="Mirrored">Whether the finished picture is mirrored.</param>
/// <param name="Bright">Bones whose metal shines, because the move is theirs: a boot, a head.</param>
sealed record CardView(string Pose, float[] View, Dictionary<string, float[]> Points, bool Mirrored = false, Bone[]? Bright = null);

/// <summary>Builds the 3D scenes for the reliefs on cards, always with the same three fighters, and for portraits.</summary>
public sealed class CardStage(string lookFolder, FigureBuilder builder, MotionBook motion)
{
    static readonly Vector2 card = new(200, 280);

    /// <summary>How far the colour of a bright part is moved towards white.</summary>
    const float Shining = .55f;

    /// <summary>By rarity: five tones from the darkest to the glint.</summary>
    static readonly Dictionary<string, string[]> metals = new()
    {
        ["Common"] = ["1A2130", "4A5870", "8E9EB2", "D2DEE8", "FFFFFF"],
        ["Uncommon"] = ["2C0E14", "7A2A26", "CC5C42", "FFB294", "FFF3EA"],
        ["Rare"] = ["0A1638", "1C4A96", "3F8AE4", "A6D2FF", "FFFFFF"],
        ["Legendary"] = ["2E1606", "8A4E10", "E0A024", "FFE07A", "FFFDEB"],
    };

    static readonly Dictionary<string, string> rims = new() { ["Attack"] = "FFA040", ["Defense"] = "DFF2FF", ["Support"] = "D8FFB0" };

    readonly Dictionary<string, CardView> views = RecipeFile.Read<Dictionary<string, CardView>>(lookFolder, "cards.json");

    /// <summary>An unknown move is reported and gets a default view.</summary>
    CardView View(string action) =>
        Check.That(views.ContainsKey(action), $"No card shows the move \"{action}\"") ? views[action] : views["Sharpen"];

    public Stage Build(string action, string weaponClass, string kind, string rarity)
    {
        var view = View(action);
        var set = FighterMotion.GetSetName(WeaponType.FromString(weaponClass)!);
        // A cape would hide the move.
        var figure = builder.Build(FighterCast.Find(set) with { Cape = new() }, Quality.High);
        var body = new Body();
        new Poser(figure.Skeleton).Solve(Pose(view.Pose, set), motion.Set(set), body);

        var side = view.Mirrored ? -1 : 1;
        var place = Matrix4x4.CreateScale(side, 1, 1);
        var isSupport = kind == "Support";
        ModelPart[] parts = [new(Shine(figure.Body, view.Bright)), new(Shine(figure.Face.Neutral, view.Bright))];
        var stage = new Stage
        {
            Relief = new([.. metals[rarity].Select(Forge.Material.Hex)], Forge.Material.Hex(rims[kind])),
            Models =
            {
                new(ModelRole.Fighter, parts) { Bones = body.Skin, Place = place, Raised = new(isSupport ? .86f : .90f, 0) },
                new(ModelRole.Fighter, new ModelPart(figure.Weapon!, TwoSided: true))
                {
                    Bones = body.Skin, Place = place, Raised = isSupport ? new(.92f, 0) : new(1.22f, .04f),
                },
            },
        };

        Vector3[] points = [.. view.Points.Keys.Select(name => Vector3.Transform(Point(name, figure, body), place))];
        Vector2[] wanted = [.. view.Points.Values.Select(at => new Vector2(view.Mirrored ? card.X - at[0] : at[0], at[1]))];
        var camera = stage.Camera;
        var turn = view.View[0] * MathF.PI / 180;
        var rise = view.View[1] * MathF.PI / 180;
        camera.Target = (points[0] + points[1]) / 2;
        var direction = new Vector3(side * MathF.Sin(turn) * MathF.Cos(rise), MathF.Sin(rise), MathF.Cos(turn) * MathF.Cos(rise));
        camera.Position = camera.Target + view.View[2] * direction;
        camera.FieldOfView = 40;
        Framing.Fit(camera, card, (points[0], points[1]), (wanted[0], wanted[1]));
        stage.Light = LightOn(camera);
        return stage;
    }

    static MeshData Shine(MeshData mesh, Bone[]? bright)
    {
        if (bright == null)
            return mesh;
        var colors = (byte[])mesh.Colors.Clone();
        for (var vertex = 0; vertex < mesh.Positions.Length; vertex++)
            if (bright.Contains((Bone)mesh.Bones[4 * vertex]))
                for (var i = 4 * vertex; i < 4 * vertex + 3; i++)
                    colors[i] += (byte)((255 - colors[i]) * Shining);
        return mesh.With(colors);
    }

    /// <summary>Head and shoulders of any fighter in his own colours, for a square picture.</summary>
    public Stage Portrait(Look look) => Show(look with { Weapon = null }, "salute", .2f, "chest", .92f);

    /// <summary>A fighter from head to foot, ready to fight.</summary>
    public Stage Whole(Look look) => Show(look, "guard", .34f, "pelvis", .62f);

    /// <summary>A fighter down to his belt, in the middle of a movement with empty hands.</summary>
    public Stage Moving(Look look, string clip)
    {
        var middle = motion.Find("sword", clip)!.Length * 500;
        return Show(look with { Weapon = null }, $"{clip}:{middle:0}", .24f, "pelvis", .92f);
    }

    /// <summary>A fighter anywhere in a picture of any shape, with a warm rim light.</summary>
    public Stage Poster(Look look, string pose, float aspect, float x, float crownAt, float pelvisAt)
    {
        var stage = Show(look, pose, crownAt, "pelvis", pelvisAt, aspect, x);
        stage.Light = stage.Light with { RimDir = new(.5f, .4f, -.75f), Sky = new(.46f, .46f, .58f), Ground = new(.24f, .18f, .2f) };
        return stage;
    }

    /// <summary>Places are fractions of the picture, from its upper left corner.</summary>
    Stage Show(Look look, string pose, float crownAt, string lower, float lowerAt, float aspect = 1, float x = .5f)
    {
        var figure = builder.Build(look, Quality.High);
        var set = look.Weapon == null ? "sword" : builder.HoldOf(look.Weapon);
        var body = new Body();
        new Poser(figure.Skeleton).Solve(Pose(pose, set), motion.Set(set), body);
        var stage = new Stage { Models = { new FigureModel(figure).Model } };
        stage.Models[0].Bones = body.Skin;
        var crown = Point("crown", figure, body);
        var low = Point(lower, figure, body);
        stage.Camera.Target = (crown + low) / 2;
        stage.Camera.Position = stage.Camera.Target + new Vector3(1.9f, .15f, 2.1f);
        Framing.Fit(stage.Camera, new(aspect, 1), (crown, low), (new(x * aspect, crownAt), new(x * aspect, lowerAt)));
        stage.Camera.Roll = 0;
        stage.Light = LightOn(stage.Camera);
        return stage;
    }

    /// <summary>The light is fixed to the camera, so that all pictures are lit alike.</summary>
    static StageLight LightOn(Camera camera)
    {
        Matrix4x4.Invert(camera.View, out var view);
        return new()
        {
            KeyDir = Vector3.TransformNormal(new(-.50f, .62f, .60f), view),
            Key = new(2.7f, 2.5f, 2.3f),
            Sky = new(.34f, .36f, .44f),
            Ground = new(.12f, .11f, .14f),
            Exposure = 1.1f,
            FogDensity = 0,
        };
    }

    Pose Pose(string text, string set)
    {
        if (text.Split(':') is not [var clip, var time])
            return motion.Poses[text];
        motion.Find(set, clip)!.Sample(int.Parse(time, System.Globalization.CultureInfo.InvariantCulture) / 1000f, out var pose);
        return pose;
    }

    static Vector3 Point(string name, Figure figure, Body body) => name switch
    {
        "crown" => Vector3.Transform(
            figure.Skeleton.Face + new Vector3(0, .13f * figure.Skeleton.Measures["head"], 0), body.Skin[(int)Bone.Head]),
        "tip" => body.AlongBlade(figure.Mounts.Tip.Y),
        "axe" => body.AlongBlade(1.08f),
        "hand" => body[Bone.HandR],
        "boss" => body[Bone.Shield],
        "left foot" => body[Bone.FootL],
        "right foot" => body[Bone.FootR],
        "chest" => body[Bone.Chest],
        _ => body[Bone.Pelvis],
    };
}
