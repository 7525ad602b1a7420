namespace Quenvar.Lirra.Loadout;

/// <summary>The tab of one of a weapon type's numbered presets.</summary>
public sealed class PresetToggle : Toggle
{
    public int SequenceID { get; set; }
}

/// <summary>The tabs of the presets that the active preset's weapon type has.</summary>
public sealed class PresetTogglesPanel : Component
{
    PresetToggle[] toggles = [];

    /// <summary>The player has chosen the preset with this number.</summary>
    public event Action<int>? PresetChanged;

    public void RefreshUI()
    {
        foreach (var toggle in toggles)
            if (toggle.SequenceID == CurrentPlayer.PresetManager.ActivePreset.Sequence)
                toggle.SetWithoutReport(true);
    }

    protected override void OnWake()
    {
        toggles = [.. Object.GetAllInChildren<PresetToggle>(includeInactive: true)];
        foreach (var toggle in toggles)
            toggle.Changed += isOn =>
            {
                if (isOn)
                    PresetChanged?.Invoke(toggle.SequenceID);
            };
    }
}
