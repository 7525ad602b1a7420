using Quenvar.Forge;
using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Effects;
using Quenvar.Lirra.Fighters;
using Quenvar.Lirra.SettingsManagement;

namespace Quenvar.Lirra.Startup;

/// <summary>The fighter behind the title, in the arena of the last player's background. A curtain hides both until they are made.</summary>
sealed class TitleStage : Component
{
    const string DefaultScene = "Zevozur";
    const float FadeSeconds = .8f;

    static readonly Look look = new Look { Body = "male", Skin = "7A4A34", Weapon = new("sword", 2) }
        .Wearing(new("plate", 2)
        {
            Colors = new() { Cloth = "1F8487", Cloth2 = "0D4046", Trousers = "54404A", Accent = "46E0D8", Set = "C3CEDB" },
        });

    Task<FightStage> building = null!;
    Task<FighterModel> dressing = null!;
    ContactShadow? shadow;
    LiveEffect? backlight;

    public Panel Curtain { get; set; } = null!;

    protected override void OnWake()
    {
        building = FighterStudio.Instance.MakeArena(SettingsManager.Instance.GetBackground(DefaultScene));
        dressing = FighterStudio.Instance.Make(look, isCloseUp: true);
    }

    protected override void OnFrame()
    {
        if (!building.IsCompletedSuccessfully || !dressing.IsCompletedSuccessfully)
            return;
        if (shadow == null)
            Enter(building.Result, dressing.Result);
        dressing.Result.Animator.Update(Clock.Delta);
        building.Result.Advance(Clock.Delta);
        Curtain.Alpha -= Clock.UnscaledDelta / FadeSeconds;
    }

    void Enter(FightStage arena, FighterModel fighter)
    {
        fighter.Place(0, looksLeft: false);
        fighter.Animator.Play("TitleUI");
        var stage = arena.Stage;
        stage.Models.Add(fighter.Model);
        stage.Effects.Add(shadow = new(fighter, FighterStudio.Instance.Effects));
        backlight = arena.Effects.Keep("backlight", Vector3.UnitY);
        stage.Camera.Position = new(.95f, 1.1f, 5.6f);
        stage.Camera.Target = new(.95f, 1.16f, 0);
        stage.Camera.FieldOfView = 25;
        World.Stage = stage;
    }

    /// <summary>Removes the fighter, since the main menu may use the same stage.</summary>
    protected override void OnDisable()
    {
        if (shadow == null)
            return;
        var stage = building.Result.Stage;
        stage.Models.Remove(dressing.Result.Model);
        stage.Effects.Remove(shadow);
        shadow = null;
        backlight?.End();
        if (World.Stage == stage)
            World.Stage = null;
    }
}
