using Quenvar.Forge;
using Quenvar.Lirra.Effects;
using Quenvar.Lirra.Fighters;
using Quenvar.Numerics;

namespace Quenvar.Lirra.Arenas;

/// <summary>A stage on which fighters meet: an arena with its fires and its air, their shadows and trails, and the door to all effects.</summary>
public sealed class FightStage
{
    /// <summary>Arenas are built around their middle; a fight needs the whole line from one end to the other.</summary>
    const float Scale = 1.45f;
    const float NearestScenery = -2.5f;
    const float FireLight = 2.2f, FirePulse = .25f, SwingSpeed = 1.3f, WaveSpeed = 2.1f;

    /// <summary>Seconds in which the eyelids sink and rise again, and how far they sink.</summary>
    const float EyelidTime = 2.4f, EyelidDepth = .78f;

    readonly EffectBook book;
    readonly QualityLevel quality;
    readonly ArenaAir? air;
    (Model Model, ArenaProp Prop)[] moving = [];
    (string Name, Vector3 Place, Vector3 Color)[] fires = [];
    FakeLight[] lights = [];
    LiveEffect?[] burning = [];
    Matrix4x4 sceneryPlace;
    float time, eyelidAge = EyelidTime;
    float? angle;

    public FightStage(Arena arena, EffectBook book, QualityLevel quality)
    {
        (Arena, this.book, this.quality) = (arena, book, quality);
        Effects = new(Stage, book);
        if (quality != QualityLevel.Low)
            Stage.Effects.Add(air = new(arena, book));
        Turn(0);
    }

    /// <summary>The ranges of degrees within which a fight may be turned here.</summary>
    public (FP Min, FP Max)[] Angles => [.. Arena.Record.Angles.Select(range => ((FP)range.X, (FP)range.Y))];

    /// <summary>Chooses among them.</summary>
    public int Seed { get; init; }

    public Arena Arena { get; }
    public Stage Stage { get; } = new();
    public StageEffects Effects { get; }
    public FXData FX => book.FX;

    /// <summary>What burns, steams or falls here, where it is in the turned arena.</summary>
    public IEnumerable<(string Name, Vector3 Place, Vector3 Color)> Burning =>
        Arena.Record.Burning.Select(fire => fire with { Place = Vector3.Transform(fire.Place, sceneryPlace) });

    /// <summary>The colour of dust here.</summary>
    public Vector3 Dust => Vector3.Lerp(Arena.Record.Color(Arena.Record.Light.Fog), Vector3.One, .3f);

    /// <summary>Lights or puts out everything that burns in the arena by itself.</summary>
    public void SetFires(bool isLit)
    {
        foreach (var fire in burning)
            fire?.End();
        burning = isLit ? [.. fires.Select(fire => Effects.Keep(fire.Name, fire.Place, tint: fire.Color))] : [];
    }

    /// <summary>
    /// Turns the fight in its arena. The fighters, the camera and their light stay on their line, and the scenery turns the other way.
    /// It arrives anew, so this belongs before the stage is first shown.
    /// </summary>
    public void Turn(float degrees)
    {
        if (degrees == angle)
            return;
        angle = degrees;
        var turn = Matrix4x4.CreateRotationY(-degrees * MathF.PI / 180);
        sceneryPlace = Matrix4x4.CreateScale(Scale) * turn;
        Stage.SetUp(Arena);
        foreach (var model in Stage.Models.Where(model => model.Role != ModelRole.Fighter))
            model.Place *= model.Role == ModelRole.Sky ? turn : sceneryPlace;
        var props = Stage.Models.Where(model => model is { Role: ModelRole.Prop, Picture: null });
        moving = [.. props.Zip(Arena.Props).Where(pair => pair.Second.IsMoving)];
        air?.Turn = turn;

        fires = [.. Burning];
        lights = [.. fires.Where(fire => book.Find(fire.Name)?.CastsLight == true).Take(FakeLight.Most)
            .Select(fire => new FakeLight(fire.Place + .3f * Vector3.UnitY, FireLight * fire.Color * fire.Color))];
        Stage.FakeLights = [.. lights];
        // What burns among the fighters stays there.
        if (quality == QualityLevel.Low)
            fires = [.. fires.Select(fire => fire.Place.Z < NearestScenery ? fire with { Place = SceneryCard.Find(fire.Place) } : fire)];
        Effects.Clear();
        SetFires(true);
    }

    /// <summary>Turns the key light to the front of a fighter who is shown alone.</summary>
    /// <param name="facing">1 when he looks to the right, -1 to the left; null for the arena's own light.</param>
    public void LightFrom(float? facing)
    {
        var own = Arena.Record.Light.KeyDir;
        Stage.Light = Stage.Light with { KeyDir = facing is { } side ? new(side * MathF.Abs(own.X), own.Y, MathF.Abs(own.Z)) : own };
    }

    /// <summary>Eyelids sink over the picture and rise again.</summary>
    public void CloseEyes() => eyelidAge = 0;

    /// <summary>One frame: effects go on, fires flicker, wheels turn, lanterns swing and banners wave.</summary>
    public void Advance(float seconds)
    {
        time += seconds;
        foreach (var (model, prop) in moving)
        {
            var phase = prop.Place.Translation.X;
            var turn = prop.Spin * time + prop.Swing * MathF.Sin(SwingSpeed * time + phase);
            model.Place = Matrix4x4.CreateRotationZ(turn) * prop.Place * sceneryPlace;
            model.Wave = new(prop.Wave, WaveSpeed * time + phase);
        }
        for (var i = 0; i < lights.Length; i++)
            Stage.FakeLights[i] = lights[i] with { Color = lights[i].Color * Flicker.At(time, lights[i].Position.X, FirePulse) };
        eyelidAge = Math.Min(EyelidTime, eyelidAge + seconds);
        Stage.Eyelids = EyelidDepth * Ease.InOut.At(Math.Min(1, 2.5f * Math.Min(eyelidAge, EyelidTime - eyelidAge) / EyelidTime));
        Effects.Advance(seconds);
    }

    /// <summary>Puts a figure on the stage for good, with its shadow and the trail of its blade.</summary>
    public void Add(FighterModel fighter)
    {
        Stage.Models.Add(fighter.Model);
        Stage.Effects.Add(new ContactShadow(fighter, book));
        Stage.Effects.Add(new BladeTrail(() => fighter, book));
    }
}
