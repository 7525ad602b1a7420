namespace Quenvar.Lirra.Loadout;

/// <summary>What the player reads about his presets.</summary>
public static class PresetDialogHelper
{
    /// <summary>Nobody fights without weapon, armour and a full deck.</summary>
    public static void ShowValidationFailedDialog(Action? callback = null) =>
        LirraDialogHelper.ShowMessage("preset/invalid/title".Get(), "preset/invalid/description".Get(), callback);
}
