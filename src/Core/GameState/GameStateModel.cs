namespace Quenvar.GameState;

/// <summary>One of the few top-level states in which the whole app can be.</summary>
public sealed class GameStateModel(int stateID, string stateName)
{
    /// <summary>Stands for every state in a transition.</summary>
    public const int AnyState = int.MinValue;
    public const int InvalidState = int.MaxValue;

    /// <summary>The state before the first one; nobody can return to it.</summary>
    public static readonly GameStateModel ZeroState = new(InvalidState, "ZeroState");

    public int StateID => stateID;
    public string StateName => stateName;

    public override string ToString() => $"{StateName}[{StateID}]";
}

/// <summary>From which state to which.</summary>
public readonly record struct GameStateTransitionKey(int FromStateID, int ToStateID)
{
    public override string ToString() => $"({FromStateID}, {ToStateID})";
}

/// <summary>An allowed change of state, which a function may still refuse at the moment it is asked for.</summary>
public sealed class GameStateTransition(int fromState, int toState, Func<bool>? validationFunction = null)
{
    public static readonly GameStateTransition ZeroTransition = new(GameStateModel.InvalidState, GameStateModel.InvalidState, () => false);

    public GameStateTransitionKey Key { get; } = new(fromState, toState);

    public bool IsValid() => validationFunction?.Invoke() ?? true;

    public override string ToString() => $"<GameStateTransition> {Key.FromStateID} > {Key.ToStateID}";
}
