using Quenvar.Forge;

namespace Quenvar.Lirra.BattleUI;

/// <summary>Shows a fighter in the rectangle of a <see cref="StageView"/>, on a transparent background.</summary>
public sealed class FighterView : Component
{
    const float FieldOfView = 18;

    readonly Stage stage = new();

    public Avatar Avatar { get; private set; } = null!;

    /// <summary>The height of the view in metres, and the height above the floor at its centre.</summary>
    public float Shown { get; set; } = 2.4f;
    public float Middle { get; set; } = 1;
    public bool LooksLeft { get; set; }

    protected override void OnWake()
    {
        Get<StageView>()!.Stage = stage;
        Avatar = Object.Create("Avatar").Add<Avatar>();
        Avatar.Stage = stage;
        Avatar.IsCloseUp = true;
        Avatar.Face.StartIdle();
    }

    public void Show(Look look, AnimationState pose)
    {
        Avatar.Placement.LocalScale = new(LooksLeft ? -1 : 1, 1, 1);
        Avatar.Placement.LocalEuler = new(0, LooksLeft ? 22 : -22, 0);
        stage.Camera.FieldOfView = FieldOfView;
        stage.Camera.Target = new(0, Middle, 0);
        stage.Camera.Position = new(0, Middle + .1f, Shown / 2 / MathF.Tan(FieldOfView * MathF.PI / 360));
        Avatar.Wear(look);
        Avatar.Play(pose);
    }

    /// <summary>Plays the greeting once the model is built, and then returns to the pose.</summary>
    public void Greet() => StartRoutine(GreetWhenDressed());

    IEnumerator GreetWhenDressed()
    {
        yield return Wait.Until(() => Avatar.IsReady);
        Avatar.Play(AnimationState.IntroTransit, 0);
    }
}
