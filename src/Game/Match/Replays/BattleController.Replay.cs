/*
 * Plays a recorded match as one routine of the battle controller: PlayReplay opens the arena,
 * creates the fight and plays the introduction, then runs ReplayRound over and over. Which round
 * comes next is kept in ReplayManager, so each pass plays whatever round its index points to.
 * ReplayRound moves the index on after a round that ran to its end, and ShowReplayResult sets it
 * back to the first. The loop has no exit of its own; the flow goes on until something outside
 * stops it.
 */
using Quenvar.GameState;
using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;

namespace Quenvar.Lirra.Match;

// A match that was fought before, round after round until the viewer leaves.
public sealed partial class BattleController
{
    const float PauseAfterRound = 2;

    internal void StartReplayFlow() => StartFlow(BattleType.Replay, PlayReplay());

    IEnumerator PlayReplay()
    {
        Enter(StateType.ReplayPreparation, GameStates.BattleReplayPreparation);
        var replay = ReplayManager.Instance;
        var match = replay.GetMatchmakingData();
        // A recorded scene that no row of the game data has falls back to the first row, so the
        // list must not be empty.
        var scene = GameData.Current.BattleScenes.FirstOrDefault(row => row.Scene == replay.MatchResultData.Scene) ?? GameData.Current.BattleScenes[0];
        (PlaceDialog place, FightStage stage) = (null!, null!);
        yield return OpenPlace(scene, (dialog, made) => (place, stage) = (dialog, made));
        var (mine, enemy) = (GetLook(match.PlayerData), GetLook(match.OpponentData));
        // The manager needs the gameplay that Loop.Begin returns, and needs it before the first
        // ReplayRound, because InitRound uses the playback created here.
        replay.InitBattleData(Loop.Begin(ReplayPlayback.CreateSetup(GameData.Current, moves.Value, replay.RoundReplayData, match.PlayerId), stage, mine, enemy));
        yield return Wait.Until(() => Loop.IsReady);
        place.Close();
        Loop.PlayAmbience();
        Loop.Sounds.PlayMusic();
        yield return BattleIntroductionController.Play(Describe(match.PlayerData, mine), Describe(match.OpponentData, enemy));
        Enter(StateType.BattleReplay, GameStates.BattleRound);
        while (true)
            yield return ReplayRound(replay, match);
    }

    IEnumerator ReplayRound(ReplayManager replay, MatchmakingData match)
    {
        var gameplay = Loop.Gameplay;
        replay.InitRound();
        var hud = DialogManager.Show<BattleDialog>();
        yield return new WaitDialogOpened(hud);
        hud.Init(NameOf(match.PlayerData), NameOf(match.OpponentData));
        var controls = hud.ShowForViewer<ReplayControllerPanel>(replay.BackToReplayDialog);
        hud.ShowGameMessageRound(replay.CurrentReplayRound + 1);
        yield return Wait.Seconds(BannerDuration);
        hud.HideGameMessage();
        controls.SetInteractable(true);
        gameplay.SendStartRoundSignal();
        yield return Wait.While(() => gameplay.IsRoundActive);
        controls.SetInteractable(false);
        // The manager has already moved its index when it aborts a round. Going back from 2 to 1,
        // a step forward here would land on 2 again.
        if (replay.IsAborted)
        {
            hud.Close();
            yield break;
        }
        yield return Wait.Seconds(PauseAfterRound);
        hud.Close();
        if (replay.IsLastRound)
            yield return ShowReplayResult(replay);
        else
            replay.ForwardToNextRound(false);
    }

    /// <summary>After it the match begins again; leaving is up to the viewer.</summary>
    static IEnumerator ShowReplayResult(ReplayManager replay)
    {
        new BattleFinale(Loop).Pose(replay.MatchResultData.WinState);
        var next = new YieldTrigger();
        var dialog = DialogManager.Show<BattleResultDialog>(dialog =>
        {
            dialog.Init(replay.GetBattleResult());
            dialog.SetButtonText("replay/result/button-text".Get());
        });
        dialog.NextClicked += _ => next.Finish();
        yield return next;
        dialog.Close();
        Loop.Enemy.Visible = true;
        Loop.Camera.SetPositionProvider(null, 0);
        // The speed is kept in the manager across rounds, so a viewer's faster setting would
        // otherwise carry over into the repeated match.
        replay.SetSpeed(1);
        replay.ResetToFirstRound(false);
    }
}
