using Quenvar.Lirra.BattleUI;

namespace Quenvar.Lirra.Match;

/// <summary>Whoever wanted another fight gets it as soon as he is home.</summary>
sealed class MatchmakingAutoOpen() : AutoOpen(AutoOpenStep.Matchmaking)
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

    /// <summary>The overlay keeps clicks off the opening menu, but not off a dialog above it, which the player must be able to close.</summary>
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

/// <summary>Leads to what the player chose after a battle, to get stronger.</summary>
sealed class GetStrongerAutoOpen() : AutoOpen(AutoOpenStep.GetStronger)
{
    public override bool TryOpen()
    {
        var hasDestination = GetStrongerDestinationHandler.HasDestination;
        if (hasDestination)
            GetStrongerDestinationHandler.GoToDestination();
        return hasDestination;
    }
}
