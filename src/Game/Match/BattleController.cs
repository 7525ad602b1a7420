using Quenvar.GameState;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Tutorial;

namespace Quenvar.Lirra.Match;

/// <summary>The kinds of battle.</summary>
public enum BattleType { None, PVP, Replay, Singleplayer, FriendlyPVP, TournamentPVP, Campaign, CustomMatch, BossFight }

/// <summary>The states of a battle, in the order in which it goes through them.</summary>
public enum StateType
{
    None, Matchmaking, Introduction, ObserverIntroduction, BattleRound, BattleRoundResult, BattleResult, ReplayPreparation = 8, BattleReplay, BattleObserverRound, Singleplayer,
}

/// <summary>
/// Leads the player from the main menu through a battle and back. The whole way is one routine, <see cref="Fight"/>, and each
/// state a part of it; whatever goes wrong on it ends at home, with one message.
/// </summary>
public sealed partial class BattleController : MonoSingleton<BattleController>
{
    BattleDataManager data = null!;

    static BattleLoop Loop => BattleLoop.Instance;

    public event Action? BattleFlowStarted;
    public event Action<StateType>? StateStarted;

    public BattleType Type { get; private set; }
    public StateType CurrentStateType { get; private set; }

    /// <summary>A match for the rank, also with the computer.</summary>
    public bool IsPVP => Type is BattleType.PVP or BattleType.Singleplayer;
    public bool IsPVE => Type is BattleType.Campaign or BattleType.BossFight;
    public bool IsBossFight => Type is BattleType.BossFight;

    /// <summary>Its rounds are kept as a replay.</summary>
    public bool IsRecording => IsPVP || Type == BattleType.CustomMatch;

    /// <summary>The player may still go back.</summary>
    public bool CanAbort { get; private set; }

    /// <summary>He wants another opponent as soon as he is back in the main menu.</summary>
    public bool AutoStartMatchMaking { get; set; }

    protected override void OnWake()
    {
        base.OnWake();
        var backend = BackendService.Instance;
        WhileAlive<Action<ConnectionType, DisconnectionFlags>>(OnDisconnected, on => backend.Disconnected += on, off => backend.Disconnected -= off);
    }

    /// <summary>The game begins anew when the player has read why; until then nobody strikes him, and nothing closes that message.</summary>
    void OnDisconnected(ConnectionType type, DisconnectionFlags flags)
    {
        if (type != ConnectionType.GameServer || CurrentStateType == StateType.None)
            return;
        StopAllRoutines();
        LeaveOnlineMatch();
        if (Loop.IsPlaying)
            Loop.Gameplay.Pause();
    }

    /// <summary>Finds an opponent for a ranked match, or meets the one that a lesson wants.</summary>
    public void StartMatchmakingFlow(bool skipMatchmaking = false)
    {
        var computer = SinglePlayerManager.Instance;
        var teacher = computer.AIMatchmaking.GetTutorialAI(TutorialManager.Instance.ActiveSet?.CurrentCheckpointData);
        if ((teacher ?? computer.AIMatchmaking.RandomAIMatch()) is not { } opponent)
        {
            StartOnlineFlow();
            return;
        }
        computer.SetIsTutorialAI(teacher != null);
        computer.SetAI(opponent, isPracticeMatch: false, isCancelAllowed: teacher == null);
        StartFlow(BattleType.Singleplayer, Fight(skipMatchmaking ? null : FindOpponent()));
    }

    void StartFlow(BattleType type, IEnumerator states)
    {
        if (!Check.That(CurrentStateType == StateType.None, $"Invalid state, expect: {StateType.None}, actual: {CurrentStateType}"))
            return;
        Clock.Scale = 1;
        Type = type;
        CurrentPlayer.PresetManager.SaveForBattle();
        InGameNotificationManager.Instance.HideAllNotifications(true);
        BattleFlowStarted?.Invoke();
        StartRoutine(states, OnFailed);
    }

    IEnumerator Fight(IEnumerator? search)
    {
        if (search != null)
            yield return search;
        if (online == null)
            Enter(StateType.Singleplayer, GameStates.BattleTutorialStart);
        yield return Introduce();
        do
        {
            yield return FightRound();
            yield return ShowRoundResult();
        }
        while (!data.BattleFinished);
        yield return ShowResult();
        // Only who comes home from the big fights of a clan wants to see how it stands.
        CurrentPlayer.BossFightManager.IsAutoOpenDialog = IsBossFight;
        GoToMainMenu();
    }

    void Enter(StateType state, int gameState)
    {
        CurrentStateType = state;
        GameStateManager.Instance.GoToState(gameState);
        StateStarted?.Invoke(state);
    }

    /// <summary>Leaves the search for an opponent.</summary>
    public void CancelMatchMaking()
    {
        if (!CanAbort)
            return;
        LirraAnalyticsBattle.Instance.LogMatchmakingCancel(Type);
        GoToMainMenu();
    }

    void OnFailed(Exception exception)
    {
        SafeInvoke.LogException(exception);
        GoToMainMenu();
        LirraDialogHelper.ShowMessage("battle/matchmaking/error-title".Get(), "battle/connection/disconnect/description".Get());
    }

    /// <summary>Ends the battle wherever it is.</summary>
    public void GoToMainMenu()
    {
        var states = GameStateManager.Instance;
        var isInMenu = states.CurrentStateID is GameStates.MainMenu or GameStates.BattleMatchmaking or GameStates.BattleFriendlyMatchStart;
        CleanUp(isInMenu);
        // From here the menu has to be loaded, and only an interrupted battle leads there.
        if (states.CurrentStateID is GameStates.BattleReplayPreparation or GameStates.BattleTutorialStart)
            states.GoToState(GameStates.BattleIntroduction);
        if (states.CurrentStateID is GameStates.BattleIntroduction or GameStates.BattleRoundResult)
            states.GoToState(GameStates.BattleReconnection);
        states.GoToState(GameStates.MainMenu);
    }

    /// <summary>The computer waits for a player who has put the window away.</summary>
    protected override void OnAppPaused(bool isPaused)
    {
        if (online != null)
        {
            if (!isPaused)
                online.OnPlayerCameBack();
        }
        else if (CurrentStateType != StateType.None && isPaused)
            Clock.Scale = 0;
        else if (CurrentStateType != StateType.None)
            ReplayManager.Instance.ApplySpeed();
    }

    void CleanUp(bool isInMenu)
    {
        StopAllRoutines();
        LeaveOnlineMatch();
        (Type, CurrentStateType, CanAbort) = (BattleType.None, StateType.None, false);
        if (isInMenu)
            DialogManager.Instance.GetDialogByType<MatchmakingDialog>()?.Close();
        else
        {
            DialogManager.Instance.CloseAll();
            SoundManager.Instance.StopAll();
        }
        Loop.End();
        SinglePlayerManager.Instance.CleanUp();
        ReplayManager.Instance.CleanUp();
        Clock.Scale = 1;
        InGameNotificationManager.Instance.HideAllNotifications(false);
    }
}
