namespace Quenvar.GameState;

/// <summary>Knows the app's top-level state and changes it along registered transitions only.</summary>
public sealed class GameStateManager : Singleton<GameStateManager>
{
    Dictionary<int, GameStateModel> states = [];
    Dictionary<GameStateTransitionKey, GameStateTransition> transitions = [];

    /// <summary>Old state, new state, transition. The new state already holds.</summary>
    public event Action<GameStateModel, GameStateModel, GameStateTransition>? StateChanged;

    public bool IsInitialized { get; private set; }
    public GameStateModel CurrentState { get; private set; } = GameStateModel.ZeroState;
    public int CurrentStateID => CurrentState.StateID;

    /// <summary>Registers everything and enters the initial state; only the first call counts.</summary>
    public void Init(IEnumerable<GameStateModel> states, IEnumerable<GameStateTransition> transitions, int initialStateID)
    {
        if (!Check.That(!IsInitialized, "Re-initialization not allowed"))
            return;
        this.states = states.ToDictionary(state => state.StateID);
        this.transitions = transitions.ToDictionary(transition => transition.Key);
        GoToState(initialStateID);
        IsInitialized = true;
    }

    public void GoToState(int stateID)
    {
        Check.That(IsInitialized || CurrentState == GameStateModel.ZeroState, "GameStateManager not initialized");
        if (Check.That(states.TryGetValue(stateID, out var state), $"Invalid state: {stateID}"))
            GoToState(state!);
    }

    public void GoToState(GameStateModel state)
    {
        if (!Check.That(state != GameStateModel.ZeroState, "Assigning zero state not allowed"))
            return;
        var transition = GetTransitionFromCurrentState(state);
        if (Check.That(!IsInitialized || transition.IsValid(), $"Invalid transition: {CurrentState} > {state}"))
            SetState(state, transition);
    }

    /// <summary>Changes the state whether or not a transition allows it.</summary>
    public void SetState(GameStateModel newState, GameStateTransition transition)
    {
        var oldState = CurrentState;
        CurrentState = newState;
        StateChanged?.Invoke(oldState, newState, transition);
    }

    /// <summary>The exact pair counts before "from anywhere", and that before "to anywhere"; the first one found decides alone.</summary>
    GameStateTransition GetTransitionFromCurrentState(GameStateModel toState)
    {
        if (CurrentState == GameStateModel.ZeroState || toState == CurrentState)
            return GameStateTransition.ZeroTransition;
        return transitions.GetValueOrDefault(new(CurrentStateID, toState.StateID))
            ?? transitions.GetValueOrDefault(new(GameStateModel.AnyState, toState.StateID))
            ?? transitions.GetValueOrDefault(new(CurrentStateID, GameStateModel.AnyState))
            ?? GameStateTransition.ZeroTransition;
    }
}
