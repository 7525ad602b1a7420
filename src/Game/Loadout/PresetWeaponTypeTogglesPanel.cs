namespace Quenvar.Lirra.Loadout;

/// <summary>The tab of one class of weapon.</summary>
public sealed class PresetWeaponTypeToggle : Toggle
{
    const float IconSize = 42;

    string symbol = "";

    public WeaponType? WeaponType { get; set; }

    internal void Refresh(PresetManager presets)
    {
        symbol = symbol.Length == 0 ? Symbol : symbol;
        var isLocked = presets.IsWeaponTypeLocked(WeaponType!);
        Interactable = !isLocked;
        Symbol = isLocked ? "lock" : symbol;
        Icon.Size = IconSize;
        IsOn = presets.ActivePreset.WeaponType == WeaponType;
        Object.GetInChildren<Badge>(includeInactive: true)?.Count = presets.IsNewWeaponPreset(WeaponType!) ? 1 : 0;
    }
}

/// <summary>Lets the player take up another weapon, with the preset that he last used with it.</summary>
public sealed class PresetWeaponTypeTogglesPanel : Component
{
    PresetWeaponTypeToggle[] toggles = [];
    PresetWeaponTypeToggle? selected;

    /// <summary>The player has tapped a weapon, perhaps the one that he holds.</summary>
    public event Action<WeaponType>? PresetToggleSelected;

    /// <summary>Says nothing of a tap on the weapon that he holds.</summary>
    public bool DisableReselected { get; set; }

    public PresetWeaponTypeToggle? GetWeaponTypeToggle(WeaponType weapon) => Array.Find(toggles, toggle => toggle.WeaponType == weapon);

    public void DisablePresetToggles(bool disable)
    {
        foreach (var toggle in toggles)
            toggle.Interactable = !disable;
    }

    public void RefreshUI()
    {
        foreach (var toggle in toggles)
            toggle.Refresh(CurrentPlayer.PresetManager);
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
                PresetToggleSelected?.Invoke(toggle.WeaponType!);
            };
    }
}
