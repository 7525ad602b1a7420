using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Relay;

namespace Quenvar.Lirra.Match;

// A match of others, watched while they fight it.
public sealed partial class BattleController
{
    const int StepsPerSecond = 50;
    const float EmotePatience = 10;

    bool isViewSwitched;

    /// <summary>The rounds that were seen to their end.</summary>
    readonly List<(BattleRoundResult Master, BattleRoundResult Slave)> observedRounds = [];

    /// <summary>Watches the match of a relay room that was entered as a spectator.</summary>
    public void StartObserverFlow(MatchmakingData match, IRelayClient relay) => StartFlow(BattleType.CustomMatch, Observe(match, relay));

    IEnumerator Observe(MatchmakingData match, IRelayClient relay)
    {
        data = new(Type, match);
        isViewSwitched = false;
        observedRounds.Clear();
        using var observed = new ObservedMatch(relay);
        var master = relay.MasterActor;
        // Whoever watches with a delay may still see a match to its end that the fighters have left.
        bool IsLost() => observed.WinnerEmoteID == null && (!relay.InRoom || relay.MasterActor != master);
        // After the winner's greeting no round follows, also for somebody who came too late for all of them.
        bool IsAwaited(int round) => observed.FindRound(round) == null && observed.WinnerEmoteID == null && !IsLost();

        FightStage stage = null!;
        yield return OpenPlace(data.GetScene(), (_, made) => stage = made);
        while (IsAwaited(0))
        {
            observed.Ask();
            yield return Wait.RealSeconds(1);
        }
        for (var finished = 0; !IsLost() && !(Loop.IsPlaying && Loop.Gameplay.Score.IsFinished); finished++)
        {
            yield return Wait.While(() => IsAwaited(finished));
            if (observed.FindRound(finished) is not { } round)
                break;
            finished = round.EarlierRounds.Length;
            yield return ObserveRound(round, stage, match.ObserverDelay * StepsPerSecond, IsLost);
        }
        var isDecided = Loop.IsPlaying && Loop.Gameplay.Score.IsFinished;
        if (isDecided)
        {
            var patience = Clock.UnscaledTime + EmotePatience;
            yield return Wait.Until(() => observed.WinnerEmoteID != null || IsLost() || Clock.UnscaledTime > patience);
            yield return ShowObservedResult(observed.WinnerEmoteID);
        }
        var lost = relay.InRoom ? "observation-mode" : "observer";
        GoToMainMenu();
        if (!isDecided)
            LirraDialogHelper.ShowMessage("misc/common/disconnected".Get(), $"battle/connection/disconnect/{lost}-disconnected-description".Get());
    }

    IEnumerator ObserveRound(RoundReplayData round, FightStage stage, int delay, Func<bool> isLost)
    {
        ShowFrom(round, stage, delay, steps: 0);
        yield return Wait.Until(() => Loop.IsReady);
        if (CurrentStateType != StateType.BattleObserverRound)
            yield return BeginToWatch(GetSide(round, true).Player, GetSide(round, false).Player);
        BattleRoundResult? result = null;
        var hud = DialogManager.Show<BattleDialog>();
        yield return new WaitDialogOpened(hud);
        Follow();
        var panel = hud.ShowForViewer<BattlePanelObserver>(AskToLeave);
        panel.ExitButtonClicked += AskToLeave;
        panel.SwitchViewButtonClicked += () =>
        {
            if (!Loop.Gameplay.IsRoundActive)
                return;
            isViewSwitched = !isViewSwitched;
            ShowFrom(round, stage, delay, Loop.Gameplay.CurrentNetworkFrame);
            Follow();
        };
        hud.ShowGameMessageRound(round.EarlierRounds.Length + 1);
        yield return Wait.Seconds(BannerDuration);
        hud.HideGameMessage();
        Loop.Gameplay.SendStartRoundSignal();
        yield return Wait.While(() => Loop.Gameplay.IsRoundActive && !isLost());
        hud.Close();
        if (result == null)
            yield break;
        var dialog = DialogManager.Show<RoundResultDialog>(dialog => dialog.Init(result, false));
        yield return Wait.Seconds(RoundResultDuration);
        dialog.Close();

        void Follow()
        {
            hud.Init(NameOf(GetSide(round, true).Player), NameOf(GetSide(round, false).Player));
            Loop.Gameplay.RoundEnded += (mine, enemy) =>
            {
                result = mine;
                observedRounds.Add(isViewSwitched ? (enemy, mine) : (mine, enemy));
            };
        }
    }

    IEnumerator BeginToWatch(MatchmakingUserData left, MatchmakingUserData right)
    {
        Enter(StateType.BattleObserverRound, GameStates.ObserverRound);
        DialogManager.Instance.CloseAll();
        Loop.PlayAmbience();
        Loop.Sounds.PlayMusic();
        yield return BattleIntroductionController.Play(Describe(left, GetLook(left)), Describe(right, GetLook(right)));
    }

    PlayerReplayData GetSide(RoundReplayData round, bool isLeft) => isLeft != isViewSwitched ? round.Master : round.Slave;

    /// <summary>The other side sees the same fight: it is fought again up to where it stands, which takes no time.</summary>
    void ShowFrom(RoundReplayData round, FightStage stage, int delay, int steps)
    {
        var (mine, enemy) = (GetSide(round, true), GetSide(round, false));
        Loop.Begin(ReplayPlayback.CreateSetup(GameData.Current, moves.Value, round, mine.Player.User.PlayerId), stage, GetLook(mine.Player), GetLook(enemy.Player), gameplay =>
        {
            new ReplayPlayback(gameplay, round, delay).InitRound(round);
            if (steps > 0)
                gameplay.SendStartRoundSignal();
            for (var step = 0; step < steps; step++)
                gameplay.FixedStep();
        });
    }

    static void AskToLeave() => LirraDialogHelper.ShowConfirmation("custom-room/lobby-dialog/exit-popup-header".Get(), "custom-room/lobby-dialog/exit-popup-message".Get(), isYes =>
    {
        if (isYes && Instance.CurrentStateType == StateType.BattleObserverRound)
            Instance.GoToMainMenu();
    });

    IEnumerator ShowObservedResult(string? emoteID)
    {
        Enter(StateType.BattleResult, GameStates.BattleResult);
        var (score, isMaster) = (Loop.Gameplay.Score, Loop.Gameplay.MyController.IsMasterClient);
        var (won, lost) = (score.GetLosses(!isMaster) + score.Draws, score.GetLosses(isMaster) + score.Draws);
        var (winner, finale) = (won > lost ? Loop.Mine : Loop.Enemy, new BattleFinale(Loop));
        var lastBlow = (observedRounds[^1].Master.RoundWon ? observedRounds[^1].Master : observedRounds[^1].Slave).FinalHitCardId;
        if (won != lost && score.RoundCount == 2 && BattleDataManager.FindExecution(lastBlow) is { } execution)
            yield return Skippable(finale.PlayExecution(winner, execution));
        if (won != lost && emoteID is { Length: > 0 } && GameData.Current.GetGameDataEmoteById(emoteID) is { } emote)
            yield return Skippable(finale.PlayEmote(winner, emote));
        Loop.Sounds.StopPlayingMusic();
        var state = won > lost ? BattleWinState.Win : won < lost ? BattleWinState.Lose : BattleWinState.Draw;
        finale.Pose(state);
        var next = new YieldTrigger();
        var rounds = observedRounds.Select(round => isMaster ? round.Master : round.Slave).ToArray();
        var dialog = DialogManager.Show<BattleResultDialog>(dialog => dialog.Init(new(state)
        {
            RoundsWon = won, RoundsLost = lost, DamageDone = rounds.Sum(round => round.DamageDone), DamageAvoided = rounds.Sum(round => round.DamageAvoided),
        }));
        dialog.NextClicked += _ => next.Finish();
        yield return next;
    }
}
