using Quenvar.Lirra.BattleUI;

namespace Quenvar.Lirra.Match;

/// <summary>Starts the next ranked match in the main menu, if the player chose so after the last one.</summary>
sealed class MatchmakingAutoOpen() : AutoOpen(order: 20)
{
    public override bool TryOpen()
    {
        var controller = BattleController.Instance;
        if (!controller.AutoStartMatchMaking)
            return false;
        var menu = DialogManager.Instance.GetDialogByType<MainMenuDialog>()!;
        // Not a routine of the menu itself, which would end when another dialog hides it.
        controller.StartRoutine(StartWhenOnTop(menu));
        return true;
    }

    /// <summary>The overlay only blocks clicks while the menu opens: a dialog above it can be closed.</summary>
    static IEnumerator StartWhenOnTop(MainMenuDialog menu)
    {
        var dialogs = DialogManager.Instance;
        using (LoadingOverlay.Show(menu))
            yield return Wait.Until(() => dialogs.IsSettled);
        yield return Wait.Until(() => !menu.IsAlive || dialogs.IsSettled && dialogs.GetTopDialog() == menu);
        BattleController.Instance.AutoStartMatchMaking = false;
        if (menu.IsAlive && BattleController.Instance.CurrentStateType == StateType.None)
            BattleController.Instance.StartMatchmakingFlow();
    }
}

/// <summary>Opens the screen that the player chose after a battle in order to get stronger.</summary>
sealed class GetStrongerAutoOpen() : AutoOpen(order: 30)
{
    public override bool TryOpen()
    {
        var hasDestination = GetStrongerDestinationHandler.HasDestination;
        if (hasDestination)
            GetStrongerDestinationHandler.GoToDestination();
        return hasDestination;
    }
}
