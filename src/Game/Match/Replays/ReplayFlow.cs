using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;

namespace Quenvar.Lirra.Match;

/// <summary>Shows a recorded match, round after round until the viewer leaves.</summary>
sealed class ReplayFlow(ReplayManager replay) : BattleFlow
{
    const float PauseAfterRound = 2;

    public override BattleType Type => BattleType.Replay;

    public override IEnumerator Run()
    {
        Controller.Enter(StateType.ReplayPreparation, GameStates.BattleReplayPreparation);
        var (match, rules) = (replay.GetMatchmakingData(), GameData.Current.Snapshot());
        yield return OpenPlace(match.GetScene(replay.MatchResultData.Scene));
        var (mine, enemy) = (match.PlayerData.GetLook(), match.OpponentData.GetLook());
        var setup = ReplayPlayback.CreateSetup(rules, Moves, replay.RoundReplayData, match.PlayerId);
        replay.InitBattleData(Loop.Begin(setup, Stage, mine, enemy));
        yield return Wait.Until(() => Loop.IsReady);
        ShowPlace();
        Loop.PlayAmbience();
        Loop.Sounds.PlayMusic();
        yield return BattleIntroductionController.Play(match.PlayerData.Introduce(mine), match.OpponentData.Introduce(enemy));
        Controller.Enter(StateType.BattleReplay, GameStates.BattleRound);
        while (true)
            yield return PlayRound(match);
    }

    public override void OnAppPaused(bool isPaused)
    {
        if (isPaused)
            Controller.Clock.Scale = 0;
        else
            replay.ApplySpeed();
    }

    IEnumerator PlayRound(MatchmakingData match)
    {
        var gameplay = Loop.Gameplay;
        replay.InitRound();
        var hud = DialogManager.Show<BattleDialog>();
        yield return new WaitDialogOpened(hud);
        hud.Init(match.PlayerData.User.GetShownName(), match.OpponentData.User.GetShownName());
        var controls = hud.ShowForViewer<ReplayControllerPanel>(replay.BackToReplayDialog);
        yield return AnnounceRound(hud, replay.CurrentReplayRound + 1);
        controls.SetInteractable(true);
        gameplay.SendStartRoundSignal();
        yield return Wait.While(() => gameplay.IsRoundActive);
        controls.SetInteractable(false);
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

    /// <summary>After the result the match begins again.</summary>
    IEnumerator ShowResult()
    {
        new BattleFinale(Loop).Pose(replay.MatchResultData.WinState);
        var dialog = DialogManager.Show<BattleResultDialog>(dialog =>
        {
            dialog.Init(replay.GetBattleResult());
            dialog.SetButtonText("replay/result/button-text".Get());
        });
        yield return WaitForNext(dialog);
        dialog.Close();
        Loop.Enemy.Visible = true;
        Loop.Camera.SetPositionProvider(null, 0);
        replay.SetSpeed(1);
        replay.ResetToFirstRound(false);
    }
}
