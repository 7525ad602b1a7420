/*
 * Runs the fight of two other players for a spectator, from round records that arrive through the
 * relay. Run asks for the match until something arrives, then hands each round it finds to
 * ShowRound until the score is decided or the match is lost. ShowFrom creates a fight from the
 * left fighter's side and Follow listens for its end, so they are called in that order, for a new
 * round as well as when SwitchView rebuilds the running one. The chosen side holds across rounds,
 * and ShowResult adds up the results collected on the way.
 */
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Relay;

namespace Quenvar.Lirra.Match;

/// <summary>Shows the match of two others while they fight it.</summary>
/// <param name="entering">Enters the relay room of the match; null when the spectator is in it already.</param>
sealed class ObserverFlow(MatchmakingData match, IRelayClient relay, IEnumerator? entering = null) : BattleFlow
{
    /// <summary>
    /// Turns the match's observer delay into steps of the fight: a delay of 3 becomes 150 steps.
    /// </summary>
    const int StepsPerSecond = 50;
    const float EmoteTimeout = 10;

    /// <summary>Each round and each switch of the view creates a new fight, always on the game data of the match's start.</summary>
    readonly GameData rules = GameData.Current.Snapshot();

    /// <summary>The rounds that were seen to their end.</summary>
    readonly List<(BattleRoundResult Host, BattleRoundResult Guest)> observedRounds = [];
    /// <summary>
    /// Taken from the unscaled clock, so the time watched doesn't depend on the clock's scale.
    /// </summary>
    readonly double startTime = Controller.Clock.UnscaledTime;
    bool isViewSwitched;
    int roundNumber;

    /// <summary>For the fighter on the left; null until the round has ended.</summary>
    BattleRoundResult? roundResult;

    public override BattleType Type => BattleType.CustomMatch;

    float SecondsWatched => (float)(Controller.Clock.UnscaledTime - startTime);
    /// <summary>
    /// The score is read only while the loop is playing; until then the match counts as undecided.
    /// </summary>
    static bool IsDecided => Loop.IsPlaying && Loop.Gameplay.Score.IsFinished;

    public override IEnumerator Run()
    {
        if (entering != null)
            yield return entering;
        using var observed = new ObservedMatch(relay);
        // Read after entering, when the spectator is in the room. If another actor becomes master
        // later, the match counts as lost.
        var master = relay.MasterActor;
        // With a delay, a match that the fighters have left may still be seen to its end.
        bool IsLost() => observed.WinnerEmoteID == null && (!relay.InRoom || relay.MasterActor != master);
        // No round follows the winner's emote, also for a spectator who came too late for all of them.
        bool IsAwaited(int round) => observed.FindRound(round) == null && observed.WinnerEmoteID == null && !IsLost();

        yield return OpenArena(match.GetScene(CustomBattle.GetHostScene(match)), match);
        while (IsAwaited(0))
        {
            observed.Ask();
            yield return Wait.RealSeconds(1);
        }
        var next = 0;
        while (!IsLost() && !IsDecided)
        {
            // Ends when the round is there, but also when the winner's emote arrives or the match
            // is lost, so the next line has to look again.
            yield return Wait.While(() => IsAwaited(next));
            if (observed.FindRound(next) is not { } round)
                break;
            yield return ShowRound(round, IsLost);
            // Counted from the round that was shown, not from the one asked for: a round with 2
            // earlier ones has index 2, so index 3 comes next.
            next = round.EarlierRounds.Length + 1;
        }
        // Reached without a decided score when the match was lost or the emote came with no
        // further round to show. Being still in the room selects the text for "observation-mode",
        // otherwise the one for "observer".
        if (!IsDecided)
        {
            var lost = relay.InRoom ? "observation-mode" : "observer";
            Controller.GoToMainMenu();
            LirraDialogHelper.ShowMessage("misc/common/disconnected".Get(), $"battle/connection/disconnect/{lost}-disconnected-description"
                .Format(match.PlayerData.User.GetShownName(), match.OpponentData.User.GetShownName()));
            yield break;
        }
        var end = Controller.Clock.UnscaledTime + EmoteTimeout;
        // The result is shown whichever condition ends the wait; without an emote ShowResult
        // leaves that scene out.
        yield return Wait.Until(() => observed.WinnerEmoteID != null || IsLost() || Controller.Clock.UnscaledTime > end);
        yield return ShowResult(observed.WinnerEmoteID);
        Controller.GoToMainMenu();
    }

    IEnumerator ShowRound(RoundReplayData round, Func<bool> isLost)
    {
        roundNumber = round.EarlierRounds.Length + 1;
        // With 0 steps the round is only set up; it starts with the signal sent after the
        // announcement below.
        ShowFrom(round, steps: 0);
        yield return Wait.Until(() => Loop.IsReady);
        // Introduce enters this state, so the check holds for the first round shown and skips the
        // introduction for later ones.
        if (Controller.CurrentStateType != StateType.BattleObserverRound)
            yield return Introduce(GetSide(round, isLeft: true), GetSide(round, isLeft: false));
        // Cleared before Follow, so that null after the wait means the round broke off and has no
        // result to show.
        roundResult = null;
        var hud = DialogManager.Show<BattleDialog>();
        yield return new WaitDialogOpened(hud);
        Follow(round, hud);
        var panel = hud.ShowForViewer<BattlePanelObserver>(AskToLeave);
        panel.ExitButtonClicked += AskToLeave;
        panel.SwitchViewButtonClicked += () => SwitchView(round, hud);
        yield return AnnounceRound(hud, roundNumber);
        Loop.Gameplay.SendStartRoundSignal();
        // Loop.Gameplay is read anew on each check, so after a switch of the view the wait goes on
        // with the new fight.
        yield return Wait.While(() => Loop.Gameplay.IsRoundActive && !isLost());
        hud.Close();
        if (roundResult == null)
            yield break;
        // The result belongs to the left fighter, so RoundWon picks the left side and a lost round
        // the right one.
        var winner = roundResult.RoundDraw ? null : GetSide(round, isLeft: roundResult.RoundWon).User.GetShownName();
        var dialog = DialogManager.Show<RoundResultDialog>(dialog => dialog.Init(roundResult, false, winner: winner));
        yield return Wait.Seconds(RoundResultDuration);
        dialog.Close();
    }

    void SwitchView(RoundReplayData round, BattleDialog hud)
    {
        if (!Loop.Gameplay.IsRoundActive)
            return;
        // Must change before the calls below, which find the fighters through GetSide. Unswitched,
        // the left is match.PlayerId; switched, it is match.OpponentId.
        isViewSwitched = !isViewSwitched;
        // The step is read from the old fight before ShowFrom replaces it. A switch at step 700
        // runs the new fight through 700 steps at once, so the viewer stays at the same moment.
        ShowFrom(round, Loop.Gameplay.CurrentNetworkFrame);
        Follow(round, hud);
        LirraAnalyticsCustomMatch.Instance.LogObserverSwitchViewSide(
            GetSide(round, isLeft: true).User.PlayerId, roundNumber, SecondsWatched);
    }

    /// <summary>Shows the fight that <see cref="ShowFrom"/> created, and waits for its result.</summary>
    void Follow(RoundReplayData round, BattleDialog hud)
    {
        hud.Init(GetSide(round, isLeft: true).User.GetShownName(), GetSide(round, isLeft: false).User.GetShownName());
        Loop.Gameplay.RoundEnded += (mine, enemy) =>
        {
            roundResult = mine;
            // Stored with the host first whichever side is watched, so results from before and
            // after a switch can be added up together.
            observedRounds.Add(isViewSwitched ? (enemy, mine) : (mine, enemy));
        };
    }

    static IEnumerator Introduce(MatchmakingUserData left, MatchmakingUserData right)
    {
        Controller.Enter(StateType.BattleObserverRound);
        DialogManager.Instance.CloseAll();
        Loop.PlayAmbience();
        Loop.Sounds.PlayMusic();
        yield return BattleIntroductionController.Play(left.Introduce(left.GetLook()), right.Introduce(right.GetLook()));
    }

    /// <summary>The host stands on the left, as in the room, until the viewer switches sides.</summary>
    MatchmakingUserData GetSide(RoundReplayData round, bool isLeft) =>
        round.Players[isLeft != isViewSwitched ? match.PlayerId : match.OpponentId].Player;

    /// <summary>Sets the round up from the chosen side, and runs its first steps at once.</summary>
    void ShowFrom(RoundReplayData round, int steps)
    {
        var mine = GetSide(round, isLeft: true);
        var enemy = GetSide(round, isLeft: false);
        Loop.Begin(ReplayPlayback.CreateSetup(rules, Moves, round, mine.User.PlayerId), Stage, mine.GetLook(), enemy.GetLook(), gameplay =>
        {
            // A playback is bound to one gameplay, so each new fight gets its own.
            new ReplayPlayback(gameplay, round, match.ObserverDelay * StepsPerSecond).InitRound(round);
            // A rebuilt fight must be started before it can catch up; a fresh round is left
            // waiting for ShowRound's signal.
            if (steps > 0)
                gameplay.SendStartRoundSignal();
            for (var step = 0; step < steps; step++)
                gameplay.FixedStep();
        });
    }

    void AskToLeave() => LirraDialogHelper.ShowConfirmation(
        "custom-room/lobby-dialog/exit-popup-header".Get(), "custom-room/lobby-dialog/exit-popup-message".Get(), isYes =>
        {
            // The answer may come long after the question. Once the flow has moved on to the
            // result or the menu, a yes does nothing.
            if (!isYes || Controller.CurrentStateType != StateType.BattleObserverRound)
                return;
            LirraAnalyticsCustomMatch.Instance.LogObserverExit(LobbyRoomManager.Instance.Room?.RoomID ?? "", roundNumber, SecondsWatched);
            Controller.GoToMainMenu();
        });

    IEnumerator ShowResult(string? emoteID)
    {
        Controller.Enter(StateType.BattleResult);
        Loop.StopWeaponAmbience();
        var score = Loop.Gameplay.Score;
        var isMaster = Loop.Gameplay.MyController.IsMasterClient;
        // The left side's wins are the other side's losses, and a draw counts for both: with 1
        // loss of the enemy, none of its own and 1 draw, it stands 2 to 1.
        var won = score.GetLosses(!isMaster) + score.Draws;
        var lost = score.GetLosses(isMaster) + score.Draws;
        var winner = won > lost ? Loop.Mine : Loop.Enemy;
        var finale = new BattleFinale(Loop);
        // Takes the card from the winner of the last round, and needs at least one round that was
        // followed to its end.
        var lastHit = (observedRounds[^1].Host.RoundWon ? observedRounds[^1].Host : observedRounds[^1].Guest).FinalHitCardId;
        if (won != lost && score.RoundCount == 2 && BattleDataManager.FindExecution(lastHit) is { } execution)
            yield return Skippable(finale.PlayExecution(winner, execution));
        if (won != lost && emoteID is { Length: > 0 } && GameData.Current.GetGameDataEmoteById(emoteID) is { } emote)
            yield return Skippable(finale.PlayEmote(winner, emote));
        Loop.Sounds.StopPlayingMusic();
        var state = won > lost ? BattleWinState.Win : won < lost ? BattleWinState.Lose : BattleWinState.Draw;
        finale.Pose(state);
        // Picks the left fighter's half of each pair. Damage covers only the rounds seen here,
        // while the round counts come from the score.
        var rounds = observedRounds.Select(round => isViewSwitched ? round.Guest : round.Host).ToArray();
        // The winner's name undoes the switch: if the left side lost while the view is switched,
        // false != true gives match.PlayerData, who then stands on the right.
        yield return WaitForNext(DialogManager.Show<BattleResultDialog>(dialog => dialog.Init(new(state)
        {
            Winner = won == lost ? null : (won > lost != isViewSwitched ? match.PlayerData : match.OpponentData).User.GetShownName(),
            RoundsWon = won, RoundsLost = lost,
            DamageDone = rounds.Sum(round => round.DamageDone), DamageAvoided = rounds.Sum(round => round.DamageAvoided),
        })));
    }
}
