using Quenvar.Engine;
using Quenvar.GameState;

namespace Quenvar.GameScene;

/// <summary>The scene that belongs to a change of the game's state. Derived classes may load it in their own way.</summary>
public class GameSceneTransition
{
    public GameSceneTransition(int fromGameStateID, int toGameStateID, string targetSceneName)
    {
        Check.That(
            fromGameStateID != GameStateModel.AnyState && toGameStateID != GameStateModel.AnyState,
            "GameSceneTransition don't support GameStateModel.AnyState");
        Check.That(targetSceneName.Length > 0);
        StateTransitionKey = new(fromGameStateID, toGameStateID);
        TargetSceneName = targetSceneName;
    }

    public GameStateTransitionKey StateTransitionKey { get; }
    public string TargetSceneName { get; }

    /// <summary>False for those that load several scenes and say themselves when they are done.</summary>
    public virtual bool UseEngineSceneEvent => true;

    public virtual void LoadScene() => World.Current.LoadScene(TargetSceneName);

    public override string ToString() => $"TransitionKey: {StateTransitionKey}, TargetSceneName: {TargetSceneName}";
}
