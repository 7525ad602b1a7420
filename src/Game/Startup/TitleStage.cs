using Quenvar.Engine;
using Quenvar.Forge;
using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Startup;

/// <summary>The fighter behind the title, in an arena at sunset. A curtain hides both until they are made.</summary>
sealed class TitleStage : Component
{
    const float FadeSeconds = .8f;

    static readonly Look look = new Look { Body = "male", Skin = "7A4A34", Weapon = new("sword", 3) }
        .Wearing(new("plate", 3) { Colors = new() { Cloth = "1F8487", Cloth2 = "0D4046", Trousers = "54404A", Accent = "46E0D8", Set = "C3CEDB" } });

    Task<(Arena, FighterModel)> making = null!;
    FightStage? place;
    FighterModel fighter = null!;

    public Panel Curtain { get; set; } = null!;

    protected override void OnWake()
    {
        var studio = FighterStudio.Instance;
        making = Make(studio.MakeArena(studio.Arenas.Names.First()), studio.Make(look));

        static async Task<(Arena, FighterModel)> Make(Task<Arena> arena, Task<FighterModel> fighter) => (await arena, await fighter);
    }

    protected override void OnDisable()
    {
        if (World.Stage == place?.Stage)
            World.Stage = null;
    }

    protected override void OnFrame()
    {
        if (place == null && making.IsCompletedSuccessfully)
            Show(making.Result);
        if (place == null)
            return;
        fighter.Animator.Update(Clock.Delta);
        place.Effects.Advance(Clock.Delta);
        Curtain.Alpha -= Clock.UnscaledDelta / FadeSeconds;
    }

    void Show((Arena Arena, FighterModel Fighter) made)
    {
        fighter = made.Fighter;
        fighter.Place(0, looksLeft: false);
        fighter.Animator.Play("TitleUI");
        place = new(made.Arena, FighterStudio.Instance.Effects, World.Quality);
        place.Add(fighter);
        (place.Stage.Camera.Position, place.Stage.Camera.Target, place.Stage.Camera.FieldOfView) = (new(.95f, 1.1f, 5.6f), new(.95f, 1.16f, 0), 25);
        World.Stage = place.Stage;
    }
}
