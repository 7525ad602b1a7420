using System.Text.Json.Serialization;
using Quenvar.Json;

namespace Quenvar.Lirra.Loadout;

/// <summary>
/// The active preset. A local file keeps the choice until the server has confirmed it, and the last used preset of each weapon type.
/// </summary>
sealed class ActivePresetManager(LirraUser profile)
{
    const string DataFile = "localPreset";

    LocalPresetData data = new();

    public int ID { get; private set; } = profile.ActivePreset;

    public bool IsUnsaved => data.UnsavedActivePreset != null && data.UnsavedActivePreset != data.SavedActivePreset;

    /// <summary>An unsaved local choice wins, unless the server's active preset has changed since.</summary>
    public void Load()
    {
        data = FileWrapper.LoadJson<LocalPresetData>(DataFile);
        if (data.PlayerID != profile.PlayerId)
            data = new() { PlayerID = profile.PlayerId };
        if (data.SavedActivePreset == ID && data.UnsavedActivePreset is { } chosen)
            ID = chosen;
        else
            Confirm(ID);
    }

    public int GetSequence(WeaponType weapon) =>
        Math.Clamp(data.ActiveSequenceByWeapon.GetValueOrDefault(weapon.Value, 1), 1, PresetRules.PresetsPerWeapon);

    /// <summary>Stores the preset as the last used one of its weapon type.</summary>
    public void RememberSequence(Preset preset)
    {
        if (GetSequence(preset.WeaponType) == preset.Sequence)
            return;
        data.ActiveSequenceByWeapon[preset.WeaponType.Value] = preset.Sequence;
        Write();
    }

    public void Choose(Preset preset)
    {
        ID = preset.ID;
        data.UnsavedActivePreset = preset.ID;
        data.ActiveSequenceByWeapon[preset.WeaponType.Value] = preset.Sequence;
        Write();
    }

    /// <summary>Records the server's active preset. A choice made since the request stays unsaved.</summary>
    public void Confirm(int id)
    {
        data.SavedActivePreset = id;
        data.UnsavedActivePreset = id == ID ? null : ID;
        Write();
    }

    /// <summary>A failed write is ignored, since the choice still reaches the server.</summary>
    void Write() => FileWrapper.TrySave(DataFile, JsonText.Write(data));

    sealed class LocalPresetData
    {
        [JsonPropertyName("playerID")] public string PlayerID { get; set; } = "";
        [JsonPropertyName("savedActivePreset")] public int? SavedActivePreset { get; set; }
        [JsonPropertyName("unsavedActivePreset")] public int? UnsavedActivePreset { get; set; }
        [JsonPropertyName("activeSequenceByWeapon")] public Dictionary<string, int> ActiveSequenceByWeapon { get; set; } = [];
    }
}
