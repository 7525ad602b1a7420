using Quenvar.Forge;
using Quenvar.Lirra.Effects;
using Quenvar.Lirra.Fighters;
using Quenvar.Numerics;

namespace Quenvar.Lirra.Arenas;

/// <summary>The stage of a fight: the arena with its fires and air, the fighters with their shadows and trails, and all effects.</summary>
public sealed class FightStage
{
    /// <summary>Enlarges the scenery, which is built around its centre, to the full width of a fight.</summary>
    const float Scale = 1.45f;
    const float NearestScenery = -2.5f;
    const float FireLight = 2.2f, FirePulse = .25f, SwingSpeed = 1.3f, WaveSpeed = 2.1f;

    /// <summary>How long the eyelids take to close and open, in seconds, and how far they close.</summary>
    const float EyelidTime = 2.4f, EyelidDepth = .78f;

    readonly EffectBook book;
    readonly QualityLevel quality;
    readonly ArenaAir? air;
    (Model Model, ArenaProp Prop)[] movingProps = [];
    (string Name, Vector3 Place, Vector3 Color)[] fires = [];
    FakeLight[] lights = [];
    LiveEffect?[] fireEffects = [];
    Matrix4x4 sceneryPlace;
    float time, eyelidAge = EyelidTime;
    float? angle;

    public FightStage(Arena arena, EffectBook book, QualityLevel quality)
    {
        Arena = arena;
        this.book = book;
        this.quality = quality;
        Effects = new(Stage, book);
        if (quality != QualityLevel.Low)
            Stage.Effects.Add(air = new(arena, book));
        Turn(0);
    }

    /// <summary>The ranges of degrees within which a fight may be turned here.</summary>
    public (FP Min, FP Max)[] Angles => [.. Arena.Look.Angles.Select(range => ((FP)range.X, (FP)range.Y))];

    /// <summary>Seeds the choice of an angle from <see cref="Angles"/>.</summary>
    public int Seed { get; init; }

    public Arena Arena { get; }
    public Stage Stage { get; } = new();
    public StageEffects Effects { get; }
    public FXData FX => book.FX;

    /// <summary>The arena's continuous effects, such as fire and steam, at their places in the turned arena.</summary>
    public IEnumerable<(string Name, Vector3 Place, Vector3 Color)> Burning =>
        Arena.Look.Burning.Select(fire => fire with { Place = Vector3.Transform(fire.Place, sceneryPlace) });

    /// <summary>The colour of dust here.</summary>
    public Vector3 Dust => Vector3.Lerp(Arena.Look.Color(Arena.Look.Light.Fog), Vector3.One, .3f);

    /// <summary>Starts or stops the arena's own continuous effects.</summary>
    public void SetFires(bool isLit)
    {
        foreach (var fire in fireEffects)
            fire?.End();
        fireEffects = isLit ? [.. fires.Select(fire => Effects.Keep(fire.Name, fire.Place, tint: fire.Color))] : [];
        foreach (var fire in fireEffects)
            fire?.IsScenery = true;
    }

    /// <summary>
    /// Turns the fight in its arena. The fighters, the camera and their light stay on their line, and the scenery turns the other way.
    /// All models are set up again, so call it before the stage is first shown.
    /// </summary>
    public void Turn(float degrees)
    {
        if (degrees == angle)
            return;
        angle = degrees;
        var turn = Matrix4x4.CreateRotationY(-degrees * MathF.PI / 180);
        sceneryPlace = Matrix4x4.CreateScale(Scale) * turn;
        Stage.SetUp(Arena, hasReflections: quality != QualityLevel.Low);
        foreach (var model in Stage.Models.Where(model => model.Role != ModelRole.Fighter))
            model.Place *= model.Role == ModelRole.Sky ? turn : sceneryPlace;
        var props = Stage.Models.Where(model => model is { Role: ModelRole.Prop, Picture: null });
        movingProps = [.. props.Zip(Arena.Props).Where(pair => pair.Second.IsMoving)];
        air?.Turn = turn;

        fires = [.. Burning];
        lights = [.. fires.Where(fire => book.Find(fire.Name)?.CastsLight == true).Take(FakeLight.MaxCount)
            .Select(fire => new FakeLight(fire.Place + .3f * Vector3.UnitY, FireLight * fire.Color * fire.Color))];
        Stage.FakeLights = [.. lights];
        // At low quality the scenery is one flat picture; its fires move onto it, while those among the fighters stay.
        if (quality == QualityLevel.Low)
            fires = [.. fires.Select(fire => fire.Place.Z < NearestScenery ? fire with { Place = SceneryCard.Find(fire.Place) } : fire)];
        Effects.Clear();
        SetFires(true);
    }

    /// <summary>Turns the key light to the front of a fighter who is shown alone.</summary>
    /// <param name="facing">1 when he looks to the right, -1 to the left; null for the arena's own light.</param>
    public void LightFrom(float? facing)
    {
        var own = Arena.Look.Light.KeyDir;
        Stage.Light = Stage.Light with { KeyDir = facing is { } side ? new(side * MathF.Abs(own.X), own.Y, MathF.Abs(own.Z)) : own };
    }

    /// <summary>Closes eyelids over the picture and opens them again, as the player's fighter falls.</summary>
    public void CloseEyes() => eyelidAge = 0;

    /// <summary>Advances effects, flickering light and moving props such as wheels, lanterns and banners.</summary>
    public void Advance(float seconds)
    {
        time += seconds;
        foreach (var (model, prop) in movingProps)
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

    /// <summary>Adds a fighter with its contact shadow and blade trail.</summary>
    public void Add(FighterModel fighter)
    {
        Stage.Models.Add(fighter.Model);
        Stage.Effects.Add(new ContactShadow(fighter, book));
        Stage.Effects.Add(new BladeTrail(() => fighter, book));
    }
}
