namespace Quenvar.Lirra.Loadout;

/// <summary>What the player reads about his presets.</summary>
public static class PresetDialogHelper
{
    /// <summary>Nobody fights without a weapon, five pieces of armour and cards that suit the weapon.</summary>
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
