using System.Collections;
using Quenvar.Engine;
using Quenvar.Forge;
using Quenvar.Lirra.Data;

namespace Quenvar.Lirra.Battles;

/// <summary>What the winner does when all is decided: he ends the loser, or says what he thinks. To be waited for.</summary>
public sealed class BattleFinale(BattleLoop loop)
{
    /// <summary>Where both halves of an execution meet, in metres.</summary>
    const float Reach = 1.35f;
    const float Blend = .25f;

    /// <summary>Metres by which the fighter makes room for the result, and degrees by which he turns to the viewer unless he has lost.</summary>
    const float Aside = 1.55f, Turn = 40;

    public IEnumerator PlayExecution(BattleFighter winner, GameDataExecution execution)
    {
        var loser = winner == loop.Mine ? loop.Enemy : loop.Mine;
        var middle = (winner.X + loser.X) / 2;
        loop.Camera.SetPositionProvider(new ExecutionCamera(loop.Clock, middle), 0);
        winner.Perform(execution.AnimationName + "_Win", middle - winner.Facing * Reach / 2);
        loser.Perform(execution.AnimationName + "_Lose", middle - loser.Facing * Reach / 2);
        var animator = winner.Avatar.Animator!;
        animator.Cued += OnCue;
        winner.Avatar.Face.SetExpressionBicubic(Appearance.FaceExpression.AngryAh, .3f, 80);
        winner.Sounds.PlayExecution(execution, isWinner: true);
        loser.Sounds.PlayExecution(execution, isWinner: false);
        try
        {
            yield return WaitForEnd(animator);
        }
        finally
        {
            // Also when it is skipped: the same figure strikes in the next battle.
            animator.Cued -= OnCue;
            winner.Avatar.Face.ResetExpressionsBicubic(Blend);
        }

        void OnCue(Clip.Cue cue)
        {
            if (cue.Name != "hit")
                return;
            loop.Place.Effects.Burst("hit deadly", loser.FindContact(), winner.Facing);
            loser.Effects.ShowBlood(loser.FindContact(), winner.Facing);
            loser.ShowPain();
            loser.Sounds.PlayHit();
        }
    }

    public IEnumerator PlayEmote(BattleFighter fighter, GameDataEmote emote)
    {
        (fighter == loop.Mine ? loop.Enemy : loop.Mine).Visible = false;
        loop.Camera.SetPositionProvider(new BattleResultCamera(fighter, 0), 0);
        fighter.Avatar.ShowsWeapon = false;
        fighter.Perform(emote.AnimationStateName, fighter.X, Blend, Turn);
        yield return WaitForEnd(fighter.Avatar.Animator!);
    }

    /// <summary>What stays beside the figures: the player's own fighter, alone with what he has reached.</summary>
    public void Pose(BattleWinState state)
    {
        (loop.Mine.Visible, loop.Enemy.Visible, loop.Mine.Avatar.ShowsWeapon) = (true, false, true);
        loop.Camera.SetPositionProvider(new BattleResultCamera(loop.Mine, Aside), 0);
        loop.Mine.Perform(GetPose(state), loop.Mine.X, Blend, state == BattleWinState.Lose ? 0 : Turn);
    }

    static string GetPose(BattleWinState state) => state switch { BattleWinState.Win => "Victory", BattleWinState.Lose => "Defeat", _ => "Idle" };

    static Wait WaitForEnd(FighterAnimator animator)
    {
        var hasEnded = false;
        animator.Ended += OnEnded;
        return Wait.Until(() => hasEnded || animator.IsLooping);

        void OnEnded(Clip clip)
        {
            hasEnded = true;
            animator.Ended -= OnEnded;
        }
    }
}
