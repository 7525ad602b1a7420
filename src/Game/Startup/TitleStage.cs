using Quenvar.Engine;
using Quenvar.Forge;
using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Startup;

/// <summary>The fighter behind the title, in an arena at sunset. A curtain hides both until they are made.</summary>
sealed class TitleStage : Component
{
    const string Scene = "Zevozur";
    const float FadeSeconds = .8f;

    static readonly Look look = new Look { Body = "male", Skin = "7A4A34", Weapon = new("sword", 3) }
        .Wearing(new("plate", 3) { Colors = new() { Cloth = "1F8487", Cloth2 = "0D4046", Trousers = "54404A", Accent = "46E0D8", Set = "C3CEDB" } });

    Task<(FightStage, FighterModel)> making = null!;
    FightStage? place;
    FighterModel fighter = null!;

    public Panel Curtain { get; set; } = null!;

    protected override void OnWake()
    {
        var studio = FighterStudio.Instance;
        var (arena, model, quality) = (studio.MakeArena(Scene), studio.Make(look), World.Quality);
        making = Task.Run(async () => (new FightStage(await arena, studio.Effects, quality), await model));
    }

    protected override void OnDisable()
    {
        if (World.Stage == place?.Stage)
            World.Stage = null;
    }

    protected override void OnFrame()
    {
        if (place == null && making.IsCompletedSuccessfully)
            Show();
        if (place == null)
            return;
        fighter.Animator.Update(Clock.Delta);
        place.Effects.Advance(Clock.Delta);
        Curtain.Alpha -= Clock.UnscaledDelta / FadeSeconds;
    }

    void Show()
    {
        (place, fighter) = making.Result;
        fighter.Place(0, looksLeft: false);
        fighter.Animator.Play("TitleUI");
        place.Add(fighter);
        (place.Stage.Camera.Position, place.Stage.Camera.Target, place.Stage.Camera.FieldOfView) = (new(.95f, 1.1f, 5.6f), new(.95f, 1.16f, 0), 25);
        World.Stage = place.Stage;
    }
}
