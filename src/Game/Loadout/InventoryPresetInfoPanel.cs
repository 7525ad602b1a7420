/*
 * Fills one header for two screens: both public methods pass the same preset to Setup and differ
 * in the text for the weapon name, which is either the plain name or that name set into a card
 * deck phrase. Either call overwrites all three elements.
 */
namespace Quenvar.Lirra.Loadout;

/// <summary>Names the preset that is being edited: weapon icon, weapon name and number.</summary>
public sealed class InventoryPresetInfoPanel : Component
{
    [Element] Icon weaponIcon = null!;
    [Element] Label weaponNameText = null!;
    [Element] Label presetText = null!;

    public void SetupEquipmentInventoryPresetInfo(Preset preset) => Setup(preset, preset.WeaponType.NameLocalizationKey.Get());

    public void SetupCardInventoryPresetInfo(Preset preset) =>
        Setup(preset, "inventory/preset-info-panel/preset-card-deck".Format(preset.WeaponType.NameLocalizationKey.Get()));

    void Setup(Preset preset, string weaponName)
    {
        weaponIcon.Symbol = preset.WeaponType.Symbol;
        weaponIcon.Color = World.Screen.Painter.FindColor(preset.WeaponType.ColorName);
        weaponNameText.Text = weaponName;
        presetText.Text = $"{"inventory/preset-info-panel/preset".Get()} {preset.Sequence}";
    }
}
