using System.Text.Json;
using System.Text.Json.Serialization;
using Quenvar.Json;

namespace Quenvar.Lirra.Loadout;

/// <summary>
/// The choice of the active preset. It holds at once; a file keeps it until the server has confirmed it, together with
/// the preset that was last used with each weapon.
/// </summary>
sealed class ActivePresetManager(LirraUser profile)
{
    const string dataFile = "localPreset";

    LocalPresetData data = new();

    public int ID { get; private set; } = profile.ActivePreset;

    public bool IsUnsaved => data.UnsavedActivePreset != null && data.UnsavedActivePreset != data.SavedActivePreset;

    /// <summary>The machine's choice counts as long as the server has not got another one meanwhile.</summary>
    public void Load()
    {
        data = Read();
        if (data.PlayerID != profile.PlayerId)
            data = new() { PlayerID = profile.PlayerId };
        if (data.SavedActivePreset == ID && data.UnsavedActivePreset is { } chosen)
            ID = chosen;
        else
            Confirm(ID);
    }

    public int GetSequence(WeaponType weapon) =>
        Math.Clamp(data.ActiveSequenceByWeapon.GetValueOrDefault(weapon.Value, 1), 1, PresetRules.PresetsPerWeapon);

    /// <summary>Coming back to the weapon later leads to this preset again.</summary>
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

    /// <summary>The server has this one now. What was chosen after it was asked stays unsaved.</summary>
    public void Confirm(int id)
    {
        data.SavedActivePreset = id;
        data.UnsavedActivePreset = id == ID ? null : ID;
        Write();
    }

    /// <summary>A missing or damaged file is as good as none: the server's choice holds.</summary>
    static LocalPresetData Read()
    {
        try
        {
            return FileWrapper.IsExist(dataFile) ? JsonText.Read<LocalPresetData>(FileWrapper.LoadAsString(dataFile)) ?? new() : new();
        }
        catch (Exception failure) when (failure is JsonException or IOException)
        {
            EngineLog.Warning($"The local preset file cannot be read: {failure.Message}");
            return new();
        }
    }

    void Write() => FileWrapper.Save(dataFile, JsonText.Write(data));

    sealed class LocalPresetData
    {
        [JsonPropertyName("playerID")] public string PlayerID { get; set; } = "";
        [JsonPropertyName("savedActivePreset")] public int? SavedActivePreset { get; set; }
        [JsonPropertyName("unsavedActivePreset")] public int? UnsavedActivePreset { get; set; }
        [JsonPropertyName("activeSequenceByWeapon")] public Dictionary<string, int> ActiveSequenceByWeapon { get; set; } = [];
    }
}
