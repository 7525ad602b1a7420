namespace Quenvar.Lirra.Showcase;

/// <summary>One fighter who changes his armour and goes through his expressions.</summary>
[GalleryEntry("fighter")]
sealed class FighterGallery : Component
{
    const float SecondsPerLook = 4;

    static readonly string[] bodies = ["male", "female", "minion"];
    static readonly string[] weaponTypes = ["ls", "ss", "gw"];

    FigureStudio studio = null!;
    string[] sets = [];
    Task<FigureModel>? next;
    FigureModel? shown;
    int count;

    protected override void OnWake()
    {
        studio = new();
        sets = [.. studio.Wardrobe.Sets.Skip(6).Take(18)];
        World.Stage = FigureStudio.Stage();
        var camera = World.Stage.Camera;
        (camera.Position, camera.Target, camera.FieldOfView) = (new(.1f, 1.25f, 5.4f), new(.1f, .98f, 0), 27);
        Object.Add<CameraMovement>();
        next = World.Expect(Task.Run(() => studio.Build(LookAt(0), default)));
    }

    protected override void OnFrame()
    {
        if (next is { IsCompleted: true } && (shown == null || Clock.Time > count * SecondsPerLook))
        {
            if (shown != null)
                World.Stage!.Models.Remove(shown.Model);
            shown = next.Result;
            World.Stage!.Models.Add(shown.Model);
            var following = ++count;
            next = Task.Run(() => studio.Build(LookAt(following), default));
        }
        if (shown == null)
            return;
        studio.Pose(shown, "guard", (float)Clock.Time);
        var weights = new float[Forge.Face.Expressions.Length];
        weights[(int)(Clock.Time / .8) % weights.Length] = 100 * MathF.Sin((float)(Clock.Time / .8 % 1) * MathF.PI);
        shown.Express(weights);
    }

    Look LookAt(int number)
    {
        var set = sets[number % sets.Length];
        var rarity = number % sets.Length < 12 ? number % sets.Length / 3 : 2;
        var weapon = $"{(number % sets.Length < 12 ? "EQ" : "SK")}-{set}-{weaponTypes[number / 3 % 3]}";
        return new Look { Body = bodies[number % bodies.Length], Weapon = new(weapon, rarity) }.Wearing(studio.Wardrobe.Find(set, rarity));
    }
}
