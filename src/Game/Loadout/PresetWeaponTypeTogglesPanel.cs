namespace Quenvar.Lirra.Loadout;

/// <summary>The looks of a weapon tab, from the one drawn on top to the one drawn lowest.</summary>
public enum PresetToggleActiveType { Selected, Unselected, Disable }

/// <summary>The tab of one weapon type.</summary>
public sealed class PresetWeaponTypeToggle : Toggle
{
    public WeaponType WeaponType { get; set; } = WeaponType.LongSword;
    public float IconSize { set => Icon.Size = value; }

    public PresetToggleActiveType ActiveType =>
        !Interactable ? PresetToggleActiveType.Disable : IsOn ? PresetToggleActiveType.Selected : PresetToggleActiveType.Unselected;

    internal void Refresh(PresetManager presets, WeaponType shown)
    {
        var isLocked = presets.IsWeaponTypeLocked(WeaponType);
        Interactable = !isLocked;
        Symbol = isLocked ? "lock" : WeaponType.Symbol;
        IsOn = shown == WeaponType;
        Object.GetInChildren<Badge>(includeInactive: true)?.Count = presets.IsNewWeaponPreset(WeaponType) ? 1 : 0;
    }
}

/// <summary>A row of weapon tabs. It only reports taps; its owner decides what a choice means.</summary>
public sealed class PresetWeaponTypeTogglesPanel : Component
{
    PresetWeaponTypeToggle[] toggles = [];
    PresetWeaponTypeToggle? selected;

    /// <summary>A tab was switched on, by the player or by <see cref="RefreshUI"/>, or tapped while on.</summary>
    public event Action<WeaponType>? PresetToggleSelected;

    /// <summary>Does not report a tap on the tab that is already on.</summary>
    public bool DisableReselected { get; set; }

    public PresetWeaponTypeToggle? GetWeaponTypeToggle(WeaponType weapon) => Array.Find(toggles, toggle => toggle.WeaponType == weapon);

    /// <summary>Locks the tabs of weapon types that the player lacks, and switches one on.</summary>
    /// <param name="shown">Null for the weapon type of the active preset.</param>
    public void RefreshUI(WeaponType? shown = null)
    {
        foreach (var toggle in toggles)
            toggle.Refresh(CurrentPlayer.PresetManager, shown ?? CurrentPlayer.PresetManager.ActivePreset.WeaponType);
        // Sibling order is drawing order; the tabs' places are fixed in the layout.
        foreach (var toggle in toggles.OrderBy(toggle => toggle.ActiveType))
            toggle.Object.SetFirst();
    }

    protected override void OnWake()
    {
        toggles = [.. Object.GetAllInChildren<PresetWeaponTypeToggle>(includeInactive: true)];
        foreach (var toggle in toggles)
            toggle.Changed += isOn =>
            {
                if (!isOn || DisableReselected && toggle == selected)
                    return;
                selected = toggle;
                PresetToggleSelected?.Invoke(toggle.WeaponType);
            };
    }
}
