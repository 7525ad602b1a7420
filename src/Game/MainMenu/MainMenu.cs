using Quenvar.GameState;
using Quenvar.Lirra.Tutorial;

namespace Quenvar.Lirra.MainMenu;

/// <summary>Drives the scene of the main menu: opens it and whatever the player should see first, and follows notifications.</summary>
public sealed class MainMenu : Component
{
    protected override void OnWake()
    {
        var dialogs = DialogManager.Instance;
        var tutorial = TutorialManager.Instance;
        tutorial.InitTutorial();
        // These tutorials go straight into a battle, without the menu.
        if (!tutorial.IsInitialBattleTutorial() && !tutorial.IsPVPBattleTutorial())
        {
            DialogManager.Show<MainMenuDialog>();
            AutoOpen.Arrive();
        }
        tutorial.StartTutorial();
        Shop.QVStoreService.Instance.SetGameReady(true);
        WhileAlive<Action<BaseDialog>>(PlayPageForwardSound, on => dialogs.DialogOpened += on, off => dialogs.DialogOpened -= off);
        var states = GameStateManager.Instance;
        WhileAlive<Action<GameStateModel, GameStateModel, GameStateTransition>>((_, state, _) => OnStateChanged(state),
            on => states.StateChanged += on, off => states.StateChanged -= off);
        OpenPendingLocation();
    }

    /// <summary>After a cancelled search for an opponent the scene is still the same.</summary>
    static void OnStateChanged(GameStateModel state)
    {
        if (state.StateID == GameStates.MainMenu)
            OpenPendingLocation();
    }

    /// <summary>Opens the location that a notification or a link has named. During a tutorial set it stays pending.</summary>
    public static void OpenPendingLocation()
    {
        if (!BackendService.Instance.IsConnected(ConnectionType.GameServer) || GameRestart.IsRestarting
            || TutorialManager.Instance.ActiveSet != null)
            return;
        var locations = GameLocations.Instance;
        var target = locations.NotificationTargetLocation;
        locations.NotificationTargetLocation = "";
        if (target.Length == 0)
            return;
        // An offer is named with its product: "offer_ID".
        var words = target.StartsWith(GameLocation.Offer.Value + "_", StringComparison.Ordinal) ? target.Split('_', 2) : [target, ""];
        locations.GoToLocation(GameLocation.FromString(words[0]), words[1]);
    }

    static void PlayPageForwardSound(BaseDialog dialog)
    {
        if (dialog is not LirraDialog { IsQuiet: true })
            InterfaceSounds.Play("PageForward");
    }
}
