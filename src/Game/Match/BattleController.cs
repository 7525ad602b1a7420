using Quenvar.GameState;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.ErrorReports;

namespace Quenvar.Lirra.Match;

/// <summary>How analytics name a battle. No rule depends on it: those are in each <see cref="BattleKind"/>.</summary>
public enum BattleType { None, PVP, Replay, Singleplayer, FriendlyPVP, TournamentPVP, Campaign, CustomMatch, BossFight }

/// <summary>The states of a battle, in the order in which it goes through them.</summary>
public enum StateType
{
    None, Matchmaking, Introduction, ObserverIntroduction, BattleRound, BattleRoundResult, BattleResult,
    ReplayPreparation = 8, BattleReplay, BattleObserverRound, Singleplayer,
}

/// <summary>
/// Runs one <see cref="BattleFlow"/> at a time, from the main menu through a battle and back. Any failure leads back to
/// the main menu, with one message.
/// </summary>
public sealed class BattleController : MonoSingleton<BattleController>
{
    BattleFlow? flow;

    static BattleLoop Loop => BattleLoop.Instance;

    public event Action? BattleFlowStarted;
    public event Action<StateType>? StateStarted;

    public BattleType Type => flow?.Type ?? BattleType.None;
    public bool IsRunning => flow != null;
    public string? RoomID => flow?.RoomID;
    public StateType CurrentStateType { get; private set; }

    /// <summary>The search for an opponent can be cancelled now.</summary>
    public bool CanAbort { get; internal set; }

    /// <summary>Leaves the server's queue, and reports whether no match was made meanwhile; null while the player is in none.</summary>
    internal Action<Action<bool>>? LeaveQueue { get; set; }

    /// <summary>The main menu starts the next ranked match as soon as it opens; set until that match begins.</summary>
    public bool AutoStartMatchMaking { get; set; }

    /// <summary>The connection to the relay, made on first use.</summary>
    public OnlineMatch Relay => Object.Get<OnlineMatch>() ?? Object.Add<OnlineMatch>();

    protected override void OnWake()
    {
        base.OnWake();
        ConnectionWatch.Instance.Failed += PauseBattle;
    }

    /// <summary>Starts a battle that the player fights.</summary>
    public void StartFlow(BattleKind kind) => StartFlow(new FightFlow(kind));

    public void StartFlow(BattleFlow next)
    {
        if (!Check.That(CurrentStateType == StateType.None, $"Invalid state, expect: {StateType.None}, actual: {CurrentStateType}"))
            return;
        Clock.Scale = 1;
        World.TargetFrameRate = SettingsManagement.SettingsManager.Instance.FrameRate;
        // A custom match begins without a search, and leaves the screen to the system's setting.
        World.Platform.KeepsAwake = next.Type != BattleType.CustomMatch;
        flow = next;
        LirraDialog.SetExitStatusOfAll(DialogExitStatus.EnterBattle);
        CurrentPlayer.PresetManager.SaveForBattle();
        InGameNotificationManager.Instance.HideAllNotifications(true);
        BattleFlowStarted?.Invoke();
        StartRoutine(next.Run(), OnFailed);
    }

    /// <summary>Goes from the result of a battle straight into the next one, without the main menu.</summary>
    public void ContinueWith(BattleKind kind)
    {
        CleanUp(isInMenu: false);
        StartFlow(kind);
    }

    /// <summary>Enters a state of the battle, and with it the game state that belongs to it.</summary>
    internal void Enter(StateType state)
    {
        CurrentStateType = state;
        GameStateManager.Instance.GoToState(state switch
        {
            StateType.Matchmaking when Type == BattleType.FriendlyPVP => GameStates.BattleFriendlyMatchStart,
            StateType.Matchmaking => GameStates.BattleMatchmaking,
            StateType.Introduction => GameStates.BattleIntroduction,
            StateType.BattleRound or StateType.BattleReplay => GameStates.BattleRound,
            StateType.BattleRoundResult => GameStates.BattleRoundResult,
            StateType.BattleResult => GameStates.BattleResult,
            StateType.ReplayPreparation => GameStates.BattleReplayPreparation,
            StateType.BattleObserverRound => GameStates.ObserverRound,
            StateType.Singleplayer => GameStates.BattleTutorialStart,
            _ => throw new ArgumentOutOfRangeException(nameof(state), state, null),
        });
        StateStarted?.Invoke(state);
    }

    /// <summary>Leaves the search for an opponent. A match that was made in the same moment is fought.</summary>
    public void CancelMatchMaking()
    {
        if (!CanAbort)
            return;
        if (LeaveQueue == null)
            Leave(true);
        else
            LeaveQueue(Leave);

        void Leave(bool isOver)
        {
            if (!isOver || CurrentStateType != StateType.Matchmaking)
                return;
            LirraAnalyticsBattle.Instance.LogMatchmakingCancel(Type);
            GoToMainMenu();
        }
    }

    /// <summary>Ends the battle wherever it is. A step of the flow that calls this runs only to its next yield.</summary>
    public void GoToMainMenu()
    {
        var states = GameStateManager.Instance;
        CleanUp(isInMenu: states.CurrentStateID
            is GameStates.MainMenu or GameStates.BattleMatchmaking or GameStates.BattleFriendlyMatchStart);
        // These states have no transition that loads the main menu; the state of an interrupted battle has one.
        if (states.CurrentStateID is GameStates.BattleReplayPreparation or GameStates.BattleTutorialStart)
            states.GoToState(GameStates.BattleIntroduction);
        if (states.CurrentStateID is GameStates.BattleIntroduction or GameStates.BattleRoundResult)
            states.GoToState(GameStates.BattleReconnection);
        states.GoToState(GameStates.MainMenu);
    }

    /// <summary>Ends the battle and tells the player why.</summary>
    /// <param name="message">A text key.</param>
    public void Abort(string message)
    {
        GoToMainMenu();
        LirraDialogHelper.ShowMessage("battle/matchmaking/error-title".Get(), message.Get());
    }

    /// <summary>Ends the battle because the server refused a request.</summary>
    public void Abort(Response refusal)
    {
        GoToMainMenu();
        LirraDialogHelper.ShowMessage("battle/matchmaking/error-title".Get(), LirraDialogHelper.GetReason(refusal));
    }

    /// <summary>Closes the relay connection, unless a battle is using it.</summary>
    public void DisconnectRelay()
    {
        if (CurrentStateType == StateType.None)
            Relay.Leave();
    }

    protected override void OnAppPaused(bool isPaused) => flow?.OnAppPaused(isPaused);

    void OnFailed(Exception exception)
    {
        SafeInvoke.LogException(exception);
        Abort("battle/connection/disconnect/description");
    }

    /// <summary>Stops the battle behind a message that leads to a restart.</summary>
    void PauseBattle()
    {
        if (!IsRunning)
            return;
        StopFlow();
        if (Loop.IsPlaying)
            Loop.Gameplay.Pause();
    }

    void StopFlow()
    {
        StopAllRoutines();
        World.Platform.KeepsAwake = false;
        Object.Get<OnlineMatch>()?.Leave();
    }

    void CleanUp(bool isInMenu)
    {
        StopFlow();
        flow = null;
        CurrentStateType = StateType.None;
        CanAbort = false;
        LeaveQueue = null;
        if (isInMenu)
            DialogManager.Instance.GetDialogByType<MatchmakingDialog>()?.Close();
        else
        {
            DialogManager.Instance.CloseAll();
            SoundManager.Instance.StopAll();
        }
        Loop.End();
        ReplayManager.Instance.CleanUp();
        LirraErrorTrackerHelper.SetRoomID(null);
        Clock.Scale = 1;
        World.TargetFrameRate = SettingsManagement.SettingsManager.Instance.MenuFrameRate;
        InGameNotificationManager.Instance.HideAllNotifications(false);
    }
}
