using Quenvar.Forge;

namespace Quenvar.Lirra.BattleUI;

/// <summary>Plays the winner's execution or emote after the last round. The caller waits for its routines.</summary>
public sealed class BattleFinale(BattleLoop loop)
{
    /// <summary>The distance between the fighters in an execution, in metres.</summary>
    const float ExecutionDistance = 1.35f;
    const float Blend = .25f;

    /// <summary>The fighter's offset beside the result in metres, and his turn towards the viewer in degrees, unless he has lost.</summary>
    const float Aside = 1.2f, Turn = 40;

    public IEnumerator PlayExecution(BattleFighter winner, GameDataExecution execution)
    {
        var loser = winner == loop.Mine ? loop.Enemy : loop.Mine;
        var middle = (winner.X + loser.X) / 2;
        var animator = winner.Avatar.Animator!;
        var apart = ExecutionDistance + winner.Setback + loser.Setback;
        loser.Avatar.ShowsWeapon = false;
        winner.Perform(execution.AnimationName + "_Win", middle - winner.Facing * apart / 2);
        loser.Perform(execution.AnimationName + "_Lose", middle - loser.Facing * apart / 2);
        var shot = CameraShot.Find(execution.AnimationName, "execution");
        loop.Camera.SetPositionProvider(
            new ShotCamera(winner, shot, () => animator.NormalizedTime) { Center = middle, Scale = Math.Max(winner.Size, loser.Size) }, 0);
        winner.Sounds.PlayExecution(execution, isWinner: true);
        var isStruck = false;
        yield return WaitForClip(winner, OnCue);

        void OnCue(Clip.Cue cue)
        {
            if (cue.Name != "hit")
                return;
            loser.ShowPain();
            loser.Sounds.PlayHit();
            if (!isStruck)
                loser.Sounds.PlayExecution(execution, isWinner: false);
            isStruck = true;
        }
    }

    public IEnumerator PlayEmote(BattleFighter fighter, GameDataEmote emote)
    {
        (fighter == loop.Mine ? loop.Enemy : loop.Mine).Visible = false;
        var own = fighter.Avatar.Override;
        var animator = fighter.Avatar.Animator!;
        var sound = own?.EmoteSound ?? emote.AnimationStateName;
        var shot = CameraShot.Find(own?.EmoteCamera ?? emote.AnimationStateName, "emote");
        loop.Camera.SetPositionProvider(new ShotCamera(fighter, shot, () => animator.NormalizedTime), 0);
        loop.Arena.LightFrom(fighter.Facing);
        fighter.Avatar.ShowsWeapon = false;
        fighter.Perform(fighter.Avatar.GetEmoteState(emote.AnimationStateName), fighter.X, Blend, Turn);
        // The sound plays at the clip's cues, such as each clap; without cues it plays from the start.
        if (!animator.HasCues)
            fighter.Sounds.PlayEmote(sound);
        yield return WaitForClip(fighter, _ => fighter.Sounds.PlayEmote(sound));
    }

    /// <summary>Shows the player's own fighter in a pose beside the battle's result.</summary>
    public void Pose(BattleWinState state)
    {
        loop.Mine.Visible = true;
        loop.Enemy.Visible = false;
        loop.Mine.Avatar.ShowsWeapon = true;
        loop.Arena.LightFrom(null);
        loop.Camera.SetPositionProvider(new BattleResultCamera(loop.Mine, Aside), 0);
        loop.Mine.Perform(GetPose(state), loop.Mine.X, Blend, state == BattleWinState.Lose ? 0 : Turn);
        if (state == BattleWinState.Win)
            loop.Mine.FX.Auras.Show("victory");
    }

    static string GetPose(BattleWinState state) =>
        state switch { BattleWinState.Win => "Victory", BattleWinState.Lose => "Defeat", _ => "Idle" };

    /// <summary>Waits until the clip ends or is skipped. It always stops listening, because the animator outlives the battle.</summary>
    IEnumerator WaitForClip(BattleFighter fighter, Action<Clip.Cue> onCue)
    {
        var animator = fighter.Avatar.Animator!;
        animator.Cued += onCue;
        try
        {
            yield return Wait.Until(() => animator.NormalizedTime >= 1 || animator.IsLooping);
        }
        finally
        {
            animator.Cued -= onCue;
            loop.Mine.Sounds.FadeOut();
            loop.Enemy.Sounds.FadeOut();
        }
    }
}
