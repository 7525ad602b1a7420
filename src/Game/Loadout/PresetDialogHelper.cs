namespace Quenvar.Lirra.Loadout;

/// <summary>The popup for an invalid preset.</summary>
public static class PresetDialogHelper
{
    /// <summary>Whether the active preset is fit for a battle; if not, the player is led to the loadout.</summary>
    public static bool CheckBattlePreset()
    {
        var isValid = CurrentPlayer.PresetManager.IsBattlePresetValid();
        if (!isValid)
            ShowValidationFailedDialog(() => LirraDialogHelper.ShowInventory());
        return isValid;
    }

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
