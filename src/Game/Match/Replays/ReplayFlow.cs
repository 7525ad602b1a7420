/*
 * Plays a recorded match for a viewer who can change sides in the middle of a round. Run prepares
 * the arena and the first fight, then repeats PlayRound without an exit of its own. ReplayManager
 * holds the current round, the speed and the playback, while this flow holds only the side that is
 * watched. SwitchView replaces the running fight and hands the new one to the manager, so that the
 * manager's controls keep acting on the fight on screen.
 */
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;

namespace Quenvar.Lirra.Match;

/// <summary>Shows a recorded match, round after round until the viewer leaves.</summary>
sealed class ReplayFlow(ReplayManager replay) : BattleFlow
{
    const float PauseAfterRound = 2;

    /// <summary>
    /// A switch of the view creates a new fight in mid-match; the snapshot gives it the same rules
    /// as the first one.
    /// </summary>
    readonly GameData rules = GameData.Current.Snapshot();
    /// <summary>
    /// Read from the manager's current round, so the match must be loaded before this flow is
    /// created.
    /// </summary>
    readonly MatchmakingData match = replay.GetMatchmakingData();
    bool isViewSwitched;

    MatchmakingUserData Left => isViewSwitched ? match.OpponentData : match.PlayerData;
    MatchmakingUserData Right => isViewSwitched ? match.PlayerData : match.OpponentData;

    public override BattleType Type => BattleType.Replay;

    public override IEnumerator Run()
    {
        Controller.Enter(StateType.ReplayPreparation);
        yield return OpenArena(match.GetScene(replay.MatchResultData.Scene), match);
        var mine = match.PlayerData.GetLook();
        var enemy = match.OpponentData.GetLook();
        var setup = ReplayPlayback.CreateSetup(rules, Moves, replay.RoundReplayData, match.PlayerId);
        // PlayRound begins with the manager's InitRound, which needs the playback created here.
        replay.InitBattleData(Loop.Begin(setup, Stage, mine, enemy));
        yield return Wait.Until(() => Loop.IsReady);
        yield return ShowArena();
        Loop.PlayAmbience();
        Loop.Sounds.PlayMusic();
        yield return BattleIntroductionController.Play(
            match.PlayerData.Introduce(mine), match.OpponentData.Introduce(enemy), canWait: true);
        Controller.Enter(StateType.BattleReplay);
        while (true)
            yield return PlayRound();
    }

    public override void OnAppPaused(bool isPaused)
    {
        // Stops the clock without touching the manager's own pause. On return ApplySpeed restores
        // what the viewer had chosen: 2 at double speed, 0 if the replay was paused.
        if (isPaused)
            Controller.Clock.Scale = 0;
        else
            replay.ApplySpeed();
    }

    IEnumerator PlayRound()
    {
        replay.InitRound();
        var hud = DialogManager.Show<BattleDialog>();
        yield return new WaitDialogOpened(hud);
        hud.Init(Left.User.GetShownName(), Right.User.GetShownName());
        var controls = hud.ShowForViewer<ReplayControllerPanel>(replay.BackToReplayDialog);
        controls.SwitchViewButtonClicked += () =>
        {
            SwitchView();
            // The dialog stays open through a switch, so its names have to be set again.
            hud.Init(Left.User.GetShownName(), Right.User.GetShownName());
        };
        yield return AnnounceRound(hud, replay.CurrentReplayRound + 1);
        controls.SetInteractable(true);
        Loop.Gameplay.SendStartRoundSignal();
        // Reads Loop.Gameplay on each check, because SwitchView may have replaced the fight
        // meanwhile.
        yield return Wait.While(() => Loop.Gameplay.IsRoundActive);
        controls.SetInteractable(false);
        // The manager's index already points to the round the viewer chose, so it must not be
        // moved on here.
        if (replay.IsAborted)
        {
            hud.Close();
            yield break;
        }
        yield return Wait.Seconds(PauseAfterRound);
        hud.Close();
        if (replay.IsLastRound)
            yield return ShowResult();
        else
            replay.ForwardToNextRound(false);
    }

    /// <summary>Sets the round up from the other side, and runs it to the same step.</summary>
    void SwitchView()
    {
        isViewSwitched = !isViewSwitched;
        // Read before Loop.Begin puts a new fight, which starts from step 0, in place of this one.
        var steps = Loop.Gameplay.CurrentNetworkFrame;
        var setup = ReplayPlayback.CreateSetup(rules, Moves, replay.RoundReplayData, Left.User.PlayerId);
        Loop.Begin(setup, Stage, Left.GetLook(), Right.GetLook(), gameplay =>
        {
            // The manager must get the new gameplay first, since InitRound and a later abort act
            // on its playback. The fight then starts and catches up step by step.
            replay.InitBattleData(gameplay);
            replay.InitRound();
            gameplay.SendStartRoundSignal();
            for (var step = 0; step < steps; step++)
                gameplay.FixedStep();
        });
    }

    /// <summary>After the result the match begins again, unless the viewer leaves.</summary>
    IEnumerator ShowResult()
    {
        var result = replay.GetBattleResult(isViewSwitched);
        new BattleFinale(Loop).Pose(result.WinState);
        var dialog = DialogManager.Show<BattleResultDialog>(dialog =>
        {
            dialog.Init(result);
            dialog.SetButtonText("replay/result/button-text".Get());
            dialog.AllowLeaving(replay.BackToReplayDialog, replay.ExitReplay);
        });
        yield return WaitForNext(dialog);
        dialog.Close();
        Loop.Enemy.Visible = true;
        Loop.Camera.SetPositionProvider(null, 0);
        replay.SetSpeed(1);
        // Only the index moves, as no round is running. The chosen side and its fight stay, so the
        // match begins again from the side last watched.
        replay.ResetToFirstRound(false);
    }
}
