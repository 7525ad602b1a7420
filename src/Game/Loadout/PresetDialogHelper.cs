namespace Quenvar.Lirra.Loadout;

/// <summary>The popup for an invalid preset.</summary>
public static class PresetDialogHelper
{
    public static void ShowValidationFailedDialog(Action? callback = null) =>
        LirraDialogHelper.ShowMessage("preset/invalid/title".Get(), "preset/invalid/description".Get(), callback);

    /// <summary>Saves the active preset for a battle. False when it is invalid: the player is told so and led to the inventory.</summary>
    public static bool SaveValidBattlePreset()
    {
        var isValid = CurrentPlayer.PresetManager.IsBattlePresetValid();
        if (isValid)
            CurrentPlayer.PresetManager.SaveForBattle();
        else
            ShowValidationFailedDialog(static () => LirraDialogHelper.ShowInventory());
        return isValid;
    }
}
