/*
 * Checks what surrounds a fighter: the glow of auras, effects tied to clips, the face and the
 * shadow. The constructor dresses one avatar on a stage of its own and waits until it is loaded;
 * xUnit builds this set-up anew for each test. Play starts a clip together with its effects, and
 * Run then moves animation and effects on by the same small steps, so a test picks a moment of a
 * clip by its seconds.
 */
using Quenvar.Lirra.Effects;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Tests;

public sealed class FighterEffectsTests : IDisposable
{
    /// <summary>
    /// Field initialisers run before the constructor's body, so the player is signed in before
    /// FighterStudio is used there.
    /// </summary>
    readonly TestGame game = new TestGame().SignIn();
    readonly Stage stage = new();
    readonly StageEffects effects;
    readonly Avatar avatar;
    readonly FXController fx;

    public FighterEffectsTests()
    {
        game.World.Quality = QualityLevel.Low;
        effects = new(stage, FighterStudio.Instance.Effects);
        avatar = game.World.Create("Avatar").Add<Avatar>();
        avatar.Stage = stage;
        avatar.Wear(FighterCast.Find("sword"));
        // Model and animator are needed by the helpers below, so no test starts before they are
        // there.
        game.Until(() => avatar.IsReady, 60);
        fx = new(avatar, effects, Vector3.One);
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Auras_glow_together_and_return_after_a_hit()
    {
        fx.Auras.Show("attack");
        fx.Auras.Show("smoulder");
        Run(1);
        Assert.Equal((ColorOf("attack"), ColorOf("smoulder")), (Glow(GlowSlot.Weapon).Color, Glow(GlowSlot.Armor).Color));

        fx.Auras.HideOnGetHit();
        Run(.1f);
        // While the hit hides "attack", the weapon takes the colour of "smoulder". That aura thus
        // covers both slots and merely yields the weapon to the other one.
        Assert.Equal(ColorOf("smoulder"), Glow(GlowSlot.Weapon).Color);
        Run(1);
        Assert.Equal(ColorOf("attack"), Glow(GlowSlot.Weapon).Color);

        fx.Auras.Hide("smoulder");
        Run(.2f);
        // An aura fades instead of vanishing: after .2 seconds it is partly there, and a second
        // later its strength is 0.
        Assert.InRange(Glow(GlowSlot.Armor).Strength, .1f, .7f);
        Run(1);
        Assert.Equal(0, Glow(GlowSlot.Armor).Strength);
        Assert.Equal(["attack"], fx.Auras.Shown);
    }

    [Fact]
    public void A_move_that_is_cut_short_casts_nothing()
    {
        // Here .3 + .4 = .7 seconds pass in all, as long as the undisturbed run below that does
        // cast. The empty list is therefore due to the interruption and not to a lack of time.
        Play("Focus");
        Run(.3f);
        Play("GetHit_Light_Middle");
        Run(.4f);
        Assert.Empty(fx.Auras.Shown);

        Play("Focus");
        Run(.7f);
        Assert.NotEmpty(fx.Auras.Shown);
    }

    [Fact]
    public void A_stunned_loser_half_closes_his_eyes_over_the_grimace_and_recovers_with_the_next_clip()
    {
        Play("ExecutionSS1_Lose");
        Run(1.2f);
        Assert.Equal((100, 55), (avatar.Face[FaceExpression.Hit], avatar.Face[FaceExpression.Blink]));
        Play("Idle");
        // No time has passed since Play, so the new clip must free the face at once.
        Assert.False(avatar.Face.IsManual);
    }

    [Fact]
    public void Nothing_of_a_hidden_fighter_is_drawn()
    {
        stage.Effects.Add(new AvatarShadow(avatar));
        fx.Auras.Show("stun");
        Run(.5f);
        // Guards the check below, which a stage with nothing on it would pass as well.
        Assert.NotEqual(0, CountDrawn());
        avatar.Visible = false;
        Assert.Equal(0, CountDrawn());
    }

    [Fact]
    public void Every_support_card_and_execution_has_effects()
    {
        // Two sources are joined: the moves that have an activation, and the loser's clip of each
        // execution. A clip passes with at least one entry that has an effect.
        var clips = FighterStudio.Instance.Moves.Where(move => move.Activate != null).Select(move => $"{move.State}")
            .Concat(GameData.Current.Executions.Select(execution => execution.AnimationName + "_Lose"));
        Assert.All(clips, clip => Assert.Contains(effects.Book.FX.States[clip], item => item.Effect != null));
    }

    SurfaceGlow Glow(GlowSlot slot) => avatar.Fighter!.Model.Glows[(int)slot];
    Vector3 ColorOf(string aura) => effects.Book.FX.Auras[aura].Color;

    /// <summary>
    /// Avatar and effects are started separately and must get the same clip. The weapon name
    /// matches the figure worn in the constructor.
    /// </summary>
    void Play(string clip)
    {
        avatar.Play(clip);
        fx.LoadFX(FighterMotion.FindMove(FighterStudio.Instance.Moves, "sword", clip));
    }

    void Run(float seconds)
    {
        // Time moves in whole steps, so Run(.1f) takes about five, and any positive time takes at
        // least one.
        for (var time = 0f; time < seconds; time += .02f)
        {
            avatar.Animator!.Advance(.02f);
            fx.Advance(.02f);
            effects.Advance(.02f);
        }
    }

    /// <summary>
    /// Counts vertices and not effects, because the effects of a hidden fighter stay in the stage's
    /// list.
    /// </summary>
    int CountDrawn()
    {
        var batch = new EffectBatch();
        batch.Begin(stage.Camera);
        stage.Effects.ForEach(effect => effect.Draw(batch));
        return batch.Vertices.Length;
    }
}
