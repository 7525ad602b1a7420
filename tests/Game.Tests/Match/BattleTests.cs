/*
 * Runs a fight without matchmaking and checks how quickly keys take effect and whether the timer
 * shows overtime. StartRound begins the fight on the loop, opens the battle dialog and starts a
 * round. The tests then move time themselves, either by frames of the world or by steps of the
 * gameplay alone.
 */
using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Tests;

public sealed class BattleTests
{
    [Fact]
    public void A_player_walks_and_strikes_in_the_next_step_and_sees_it_in_the_same_frame()
    {
        using var game = new TestGame().SignIn();
        var (world, loop, dialog) = (game.World, BattleLoop.Instance, StartRound(game));
        Run(30);
        Assert.True(loop.Mine.X < loop.Enemy.X);

        var start = loop.Mine.X;
        // The own fighter stands on the left, so D leads towards the opponent and X grows.
        world.Input.KeyDown(Key.D);
        Run(25);
        world.Input.KeyUp(Key.D);
        Assert.True(loop.Mine.X > start + .3f, "Forward is towards the opponent");
        Assert.StartsWith("WalkForward", loop.Mine.Avatar.Animator!.State);

        Run(15);
        var holder = dialog.PlayerCardPanel.CardHolders[1];
        var card = holder.Card!;
        var fighter = loop.Gameplay.MyController;
        // With too little stamina the key could not play the card, and the checks below would fail
        // for another reason.
        Assert.True(fighter.BattleController.CurrentStamina >= card.BattleStaminaCost);
        // Key 2 belongs to the holder with index 1.
        world.Input.KeyDown(Key.D2);
        // After this one frame the fighter has the card and the holder shows another. The
        // animation is given one frame more.
        Run(1);
        Assert.Equal(card, fighter.LatestCard);
        Assert.NotEqual(card, holder.Card);
        Run(1);
        Assert.DoesNotContain("Idle", loop.Mine.Avatar.Animator.State);

        // Exactly one fixed step in each frame.
        void Run(int frames)
        {
            for (var i = 0; i < frames; i++)
                world.RunFrame(Clock.FixedStep);
        }
    }

    [Fact]
    public void Who_changes_sides_in_overtime_still_sees_it()
    {
        using var game = new TestGame().SignIn();
        var dialog = StartRound(game);
        var timer = dialog.Object.GetInChildren<TimerPanel>()!;
        var gameplay = BattleLoop.Instance.Gameplay;
        Assert.False(timer.IsOvertime);

        // No frame of the world runs in this loop, so the panel has to show overtime without one.
        while (gameplay.TimerStateMachine!.CurrentState != BattleTimerStateType.Overtime)
            gameplay.FixedStep();
        Assert.True(timer.IsOvertime);

        // Swapping the names sets the dialog up again in the middle of overtime. The panel must
        // not fall back to normal time.
        dialog.Init("B", "A");
        Assert.True(timer.IsOvertime);
    }

    /// <summary>The player's own fighter is the second one, and stands on the left all the same.</summary>
    static BattleDialog StartRound(TestGame game)
    {
        SoundLibrary.Instance.Open();
        game.World.Quality = QualityLevel.Low;
        var (loop, studio) = (BattleLoop.Instance, FighterStudio.Instance);
        // Fighters and figures come in opposite orders: the master carries sword and shield, but
        // his figure is the second one.
        var gameplay = loop.Begin(new()
        {
            Data = GameData.Current,
            Moves = Move.ReadAll(),
            Master = SparringMatch.CreateFighter(GameData.Current, WeaponType.SwordAndShield),
            Slave = SparringMatch.CreateFighter(GameData.Current, WeaponType.LongSword),
            IsLocalMaster = false,
        }, new FightStage(studio.Arenas.Build(studio.Arenas.Names.First(), studio.Quality), studio.Effects, game.World.Quality),
            FighterCast.Find("sword"), FighterCast.Find("swordAndShield"));
        // The order matters from here on: the loop is ready before the dialog opens, and the
        // dialog has its names before the signal starts the round.
        game.Until(() => loop.IsReady, 60);
        var dialog = DialogManager.Show<BattleDialog>();
        game.Until(() => dialog.IsOpened);
        // Fixed seeds, set before the round is initialised, keep chance the same in each run.
        gameplay.SetSeed(1, 2, 3);
        gameplay.InitRound();
        dialog.Init("A", "B");
        gameplay.SendStartRoundSignal();
        return dialog;
    }
}
