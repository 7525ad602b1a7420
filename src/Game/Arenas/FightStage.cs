using Quenvar.Forge;
using Quenvar.Lirra.Effects;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Arenas;

/// <summary>A stage on which fighters meet: an arena with its fires and its air, their shadows and trails, and the door to all effects.</summary>
public sealed class FightStage
{
    /// <summary>Arenas are built around their middle; a fight needs the whole line from one end to the other.</summary>
    const float Scale = 1.45f;
    const float NearestScenery = -2.5f;

    readonly EffectBook book;
    readonly (Model Model, ArenaProp Prop)[] wheels;
    readonly (string Name, Vector3 Place, Vector3 Color)[] fires;
    LiveEffect?[] burning = [];
    float time;

    public FightStage(Arena arena, EffectBook book, QualityLevel quality)
    {
        this.book = book;
        Arena = arena;
        Stage.SetUp(arena);
        foreach (var model in Stage.Models)
            if (model.Role != ModelRole.Sky)
                model.Place *= Matrix4x4.CreateScale(Scale);
        var props = Stage.Models.Where(model => model is { Role: ModelRole.Prop, Picture: null });
        wheels = [.. props.Zip(arena.Props).Where(pair => pair.Second.Spin != 0)];
        Effects = new(Stage, book);
        fires = [.. arena.Record.Burning.Select(fire => fire with { Place = Find(fire.Place * Scale) })];
        SetFires(true);
        if (quality != QualityLevel.Low)
            Stage.Effects.Add(new ArenaAir(arena, book));

        // What burns among the fighters stays there.
        Vector3 Find(Vector3 place) => quality == QualityLevel.Low && place.Z < NearestScenery ? SceneryCard.Find(place) : place;
    }

    public Arena Arena { get; }
    public Stage Stage { get; } = new();
    public StageEffects Effects { get; }
    public FXData FX => book.FX;

    /// <summary>The colour of dust here.</summary>
    public Vector3 Dust => Vector3.Lerp(Arena.Record.Color(Arena.Record.Light.Fog), Vector3.One, .3f);

    /// <summary>Lights or puts out everything that burns in the arena by itself.</summary>
    public void SetFires(bool isLit)
    {
        foreach (var fire in burning)
            fire?.End();
        burning = isLit ? [.. fires.Select(fire => Effects.Keep(fire.Name, fire.Place, tint: fire.Color))] : [];
    }

    /// <summary>One frame: effects go on, wheels turn.</summary>
    public void Advance(float seconds)
    {
        time += seconds;
        foreach (var (model, prop) in wheels)
            model.Place = Matrix4x4.CreateRotationZ(prop.Spin * time) * prop.Place * Matrix4x4.CreateScale(Scale);
        Effects.Advance(seconds);
    }

    /// <summary>Returns the trail of his blade, to colour it or to switch it off.</summary>
    public BladeTrail Add(FighterModel fighter)
    {
        var trail = new BladeTrail(fighter, book);
        Stage.Models.Add(fighter.Model);
        Stage.Effects.Add(new ContactShadow(fighter, book));
        Stage.Effects.Add(trail);
        return trail;
    }
}
