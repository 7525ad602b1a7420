using Quenvar.Engine;
using Quenvar.GameState;

namespace Quenvar.GameScene;

/// <summary>Loads the scene that belongs to a change of the game's state.</summary>
public sealed class GameSceneManager : Singleton<GameSceneManager>
{
    readonly Dictionary<GameStateTransitionKey, GameSceneTransition> transitions = [];
    Action<GameSceneTransition> sceneLoadHandler = transition => transition.LoadScene();
    GameSceneTransition? currentTransition;
    GameStateManager? states;
    World? world;

    /// <summary>The name of the scene that is about to be loaded.</summary>
    public event Action<string>? SceneChanging;

    /// <summary>The name of the scene that was loaded.</summary>
    public event Action<string>? SceneChanged;

    public bool IsLoading { get; private set; }

    public void Init(IEnumerable<GameSceneTransition> transitions)
    {
        foreach (var transition in transitions)
            this.transitions.Add(transition.StateTransitionKey, transition);
        states = GameStateManager.Instance;
        states.StateChanged += OnGameStateChange;
        world = World.Current;
        world.ActiveSceneChanged += OnActiveSceneChanged;
        if (states.IsInitialized)
            OnGameStateChange(GameStateModel.ZeroState, states.CurrentState, GameStateTransition.ZeroTransition);
    }

    /// <summary>Lets something else start the loading, a screen that covers it for example.</summary>
    public void SetSceneLoadHandler(Action<GameSceneTransition> handler) => sceneLoadHandler = handler;

    void OnGameStateChange(GameStateModel oldState, GameStateModel newState, GameStateTransition _)
    {
        if (!transitions.TryGetValue(new(oldState.StateID, newState.StateID), out var transition))
            return;
        SceneChanging?.Invoke(transition.TargetSceneName);
        currentTransition = transition;
        IsLoading = true;
        sceneLoadHandler(transition);
    }

    void OnActiveSceneChanged(string newScene)
    {
        if (currentTransition is not { UseEngineSceneEvent: false })
            OnSceneChanged(newScene);
    }

    /// <summary>Ends the loading; called by those transitions that load in their own way.</summary>
    public void OnSceneChanged(string newScene)
    {
        IsLoading = false;
        currentTransition = null;
        SceneChanged?.Invoke(newScene);
    }

    public override void Clear()
    {
        states?.StateChanged -= OnGameStateChange;
        world?.ActiveSceneChanged -= OnActiveSceneChanged;
        base.Clear();
    }
}

/// <summary>Lets a routine wait for the next scene that has been loaded.</summary>
public sealed class WaitSceneChanged : Wait
{
    readonly GameSceneManager manager = GameSceneManager.Instance;
    bool isSceneChanged;

    public WaitSceneChanged() => manager.SceneChanged += OnSceneChanged;

    public override bool KeepWaiting => !isSceneChanged;

    void OnSceneChanged(string _)
    {
        manager.SceneChanged -= OnSceneChanged;
        isSceneChanged = true;
    }
}
