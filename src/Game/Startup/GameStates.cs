using Quenvar.GameState;

namespace Quenvar.Lirra.Startup;

/// <summary>The top-level states of the game, the transitions between them, and the scenes that some of these load.</summary>
public static class GameStates
{
    public const int Loading = 1, MainMenu = 2, BattleMatchmaking = 3, BattleIntroduction = 4, BattleRound = 5, BattleRoundResult = 6,
        BattleResult = 7, BattleReconnection = 8, BattleReplayPreparation = 9, BattleReconnectionMatchmaking = 10, InAppPurchase = 11,
        SpecialOffers = 12, BattleTutorialStart = 13, BattleFriendlyMatchStart = 14, ObserverRound = 16;

    static readonly GameStateModel[] states =
    [
        new(Loading, nameof(Loading)), new(MainMenu, nameof(MainMenu)), new(BattleMatchmaking, nameof(BattleMatchmaking)),
        new(BattleIntroduction, nameof(BattleIntroduction)), new(BattleRound, nameof(BattleRound)),
        new(ObserverRound, nameof(ObserverRound)), new(BattleRoundResult, nameof(BattleRoundResult)),
        new(BattleResult, nameof(BattleResult)), new(BattleReconnection, nameof(BattleReconnection)),
        new(BattleReplayPreparation, nameof(BattleReplayPreparation)),
        new(BattleReconnectionMatchmaking, nameof(BattleReconnectionMatchmaking)), new(InAppPurchase, nameof(InAppPurchase)),
        new(SpecialOffers, nameof(SpecialOffers)), new(BattleTutorialStart, nameof(BattleTutorialStart)),
        new(BattleFriendlyMatchStart, nameof(BattleFriendlyMatchStart)),
    ];

    /// <summary>The states that may follow each state; all others are refused.</summary>
    static readonly Dictionary<int, int[]> transitions = new()
    {
        [Loading] = [MainMenu],
        [MainMenu] =
        [
            BattleMatchmaking, BattleIntroduction, BattleReplayPreparation, InAppPurchase, SpecialOffers, BattleTutorialStart,
            BattleFriendlyMatchStart,
        ],
        [BattleMatchmaking] = [MainMenu, BattleIntroduction, BattleReconnectionMatchmaking, BattleTutorialStart],
        [BattleIntroduction] = [BattleRound, ObserverRound, BattleReconnection],
        [BattleRound] = [BattleRoundResult, BattleReconnection, MainMenu],
        [BattleRoundResult] = [BattleRound, BattleResult, BattleReconnection, MainMenu],
        [BattleResult] = [MainMenu, BattleTutorialStart],
        [BattleReconnection] = [MainMenu],
        [BattleReplayPreparation] = [BattleIntroduction],
        [BattleReconnectionMatchmaking] = [MainMenu],
        [InAppPurchase] = [MainMenu],
        [SpecialOffers] = [MainMenu],
        [BattleTutorialStart] = [BattleIntroduction],
        [BattleFriendlyMatchStart] = [MainMenu, BattleIntroduction],
        [ObserverRound] = [BattleResult, BattleReconnection, MainMenu],
    };

    /// <summary>The states from which the main menu or a fight has to be loaded; between the others the scene stays.</summary>
    static readonly int[] toMainMenu = [Loading, BattleReconnection, BattleResult, BattleRound, ObserverRound],
        toBattle = [MainMenu, BattleMatchmaking, BattleTutorialStart, BattleFriendlyMatchStart, BattleReplayPreparation];

    /// <summary>Registers the states and their scenes for this run, and enters the first state.</summary>
    internal static void Register()
    {
        GameStateManager.Instance.Init(
            states, transitions.SelectMany(from => from.Value.Select(to => new GameStateTransition(from.Key, to))), Loading);
        GameSceneManager.Instance.Init(toMainMenu.Select(from => new GameSceneTransition(from, MainMenu, GameScenes.MainMenu))
            .Concat(toBattle.Select(from => new GameSceneTransition(from, BattleIntroduction, GameScenes.Battle))));
        GameSceneManager.Instance.SetSceneLoadHandler(new SceneTransitionHandler
        {
            // The dialog before a fight covers the screen already.
            WaitWithoutOverlay = transition =>
                transition.TargetSceneName == GameScenes.Battle ? Wait.While(() => DialogManager.IsTransitionRunning) : null,
            // The title stays behind the message about a lost connection.
            KeepsOldScene = () => ConnectionWatch.Instance.HasFailed && World.Current.ActiveScene.Name == GameScenes.Loader,
            BeforeUncovering = WaitForDialogs,
        }.LoadScene);
    }

    /// <summary>Lets the dialogs that a new scene opens appear before the player sees it.</summary>
    static IEnumerator WaitForDialogs()
    {
        yield return null;
        yield return Wait.While(() => DialogManager.IsTransitionRunning);
    }
}
