using System.Numerics;
using Quenvar.Engine;
using Quenvar.Forge;
using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Startup;

/// <summary>The fighter behind the title, in an arena at sunset. Until both are made, a curtain hides that they are not.</summary>
sealed class TitleStage : Component
{
    const float Fade = .8f;

    readonly Stage stage = new() { HasVignette = true };
    FighterModel? fighter;
    Task<(Arena, FighterModel)> making = null!;

    public Panel Curtain { get; set; } = null!;

    protected override void OnWake()
    {
        (stage.Camera.Position, stage.Camera.Target, stage.Camera.FieldOfView) = (new(1.05f, 1.05f, 5.6f), new(1.05f, 1.12f, 0), 25);
        var studio = FighterStudio.Instance;
        var quality = studio.Quality;
        making = Task.Run(() => (studio.Arenas.Build(studio.Arenas.Names.First(), quality), studio.Fighter("sword", quality)));
    }

    protected override void OnDisable()
    {
        if (World.Stage == stage)
            World.Stage = null;
    }

    protected override void OnFrame()
    {
        if (fighter == null && making.IsCompletedSuccessfully)
        {
            var (arena, made) = making.Result;
            fighter = made;
            stage.SetUp(arena);
            stage.Models.Add(fighter.Model);
            fighter.Place(0, false);
            fighter.Animator.Play("PosesUI_m");
            World.Stage = stage;
        }
        if (fighter == null)
            return;
        fighter.Animator.Update(Clock.Delta);
        Curtain.Alpha -= Clock.UnscaledDelta / Fade;
    }
}
