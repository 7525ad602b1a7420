namespace Quenvar.Lirra.Loadout;

/// <summary>A player's presets, the active one, and their upload to the server.</summary>
public sealed class PresetManager
{
    readonly Player player;
    readonly ActivePresetManager active;

    /// <summary>The versions whose upload is under way, by the ids of their presets.</summary>
    readonly Dictionary<int, int> saving = [];
    bool isFailureShown;

    internal PresetManager(Player player)
    {
        this.player = player;
        active = new(player.Profile);
        Presets = [.. Enumerable.Range(1, GameData.Current.GameConfig.Presets).Select(id => new Preset(player, id))];
    }

    /// <summary>A preset's equipment or deck has changed.</summary>
    public Signal<Preset> PresetUpdated { get; } = new();

    /// <summary>Another preset is active.</summary>
    public Signal ActivePresetChanged { get; } = new();

    public IReadOnlyList<Preset> Presets { get; }
    public Preset ActivePreset => GetPreset(active.ID);

    /// <summary>Restores the locally stored choice of preset; only for the current player.</summary>
    internal void Init()
    {
        active.Load();
        if (active.ID > 0 && active.ID <= Presets.Count && IsUsable(ActivePreset.WeaponType))
            active.RememberSequence(ActivePreset);
        else
            active.Choose(Presets[0]);
    }

    public Preset GetPreset(int id) => Presets[Check.That(id > 0 && id <= Presets.Count, $"Invalid presetID: {id}") ? id - 1 : 0];
    public IEnumerable<Preset> GetPresets(WeaponType weapon) => Presets.Where(preset => preset.WeaponType == weapon);
    public IEnumerable<Preset> GetUnlockedPresets() => Presets.Where(preset => !IsWeaponTypeLocked(preset.WeaponType));

    /// <summary>The preset that was last active with a weapon.</summary>
    public Preset GetActiveSequenceByWeaponType(WeaponType weapon) => GetPresets(weapon).ElementAt(active.GetSequence(weapon) - 1);

    /// <summary>The player owns no such weapon.</summary>
    public bool IsWeaponTypeLocked(WeaponType weapon) => !player.Data.HasWeapon(weapon, GameData.Current);

    /// <summary>The player owns such a weapon, but has never made a preset for it.</summary>
    public bool IsNewWeaponPreset(WeaponType weapon) =>
        !IsWeaponTypeLocked(weapon) && !GetPresets(weapon).Any(preset => preset.IsEquipmentValid);

    /// <summary>Both the game and the server let the player fight with the active preset.</summary>
    public bool IsBattlePresetValid()
    {
        var local = ActivePreset.IsValid;
        var backend = !player.Profile.PresetValidationFailedDict.GetValueOrDefault(ActivePreset.ID);
        Check.That(local == backend,
            $"Preset validation result is out of sync, preset: {ActivePreset.ID}, local valid: {local}, backend valid: {backend}");
        return local && backend;
    }

    public bool IsInAnyPreset(PlayerEquipment equipment) => Presets.Any(preset => preset.Has(equipment));

    /// <summary>Equips a piece in every preset that it fits: a weapon in those of its type, armour in all.</summary>
    public void ChangeEquipmentAllPresets(PlayerEquipment equipment)
    {
        foreach (var preset in GetUnlockedPresets().Where(preset => preset.IsEquipmentValid && preset.IsCompatible(equipment)).ToArray())
        {
            preset.Equip(equipment);
            preset.FillDeck();
        }
    }

    public void SetActivePreset(int id)
    {
        if (!player.IsCurrentPlayer || id == active.ID)
            return;
        active.Choose(GetPreset(id));
        LirraAnalyticsInventory.Instance.LogPresetSelect();
        ActivePresetChanged.Raise();
    }

    /// <summary>Activates the last used preset of a weapon type, and completes it if necessary.</summary>
    public void ChangePresetByWeaponType(WeaponType weapon)
    {
        var preset = GetActiveSequenceByWeaponType(weapon);
        PopulatePresets(preset, ActivePreset);
        SetActivePreset(preset.ID);
        SaveDirtyPresets(saveOnlyValidPreset: true);
    }

    /// <summary>Completes a preset from another one and from what the player owns; nothing without a weapon of its type.</summary>
    public void PopulatePresets(Preset preset, Preset? source = null)
    {
        if (IsWeaponTypeLocked(preset.WeaponType))
            return;
        preset.FillEquipment(source);
        preset.RemoveExcessCards();
        preset.FillDeck(source);
    }

    /// <summary>Uploads changed presets, then the active choice: the server refuses to activate a preset that it lacks.</summary>
    public void SaveForBattle()
    {
        PopulatePresets(ActivePreset);
        SaveDirtyPresets();
        SaveActivePreset();
    }

    public void SaveActivePreset(Action<bool>? saved = null)
    {
        if (!player.IsCurrentPlayer || !active.IsUnsaved || !ActivePreset.IsValid)
            return;
        var id = active.ID;
        CurrentPlayer.Send(new MarkActivePresetRequest(id), response =>
        {
            if (response.IsSuccess)
                active.Confirm(id);
            else
                LirraDialogHelper.ShowResponseError(response);
            saved?.Invoke(response.IsSuccess);
        });
    }

    public void SaveDirtyPresets(bool saveOnlyValidPreset = false)
    {
        foreach (var preset in Presets.Where(preset => preset.IsDirty && (!saveOnlyValidPreset || preset.IsValid)))
            Save(preset);
    }

    /// <summary>Uploads a changed preset, unless this version is already being uploaded.</summary>
    public void Save(Preset preset)
    {
        var version = preset.Version;
        if (!preset.IsDirty || saving.GetValueOrDefault(preset.ID) == version
            || !Check.That(player.IsCurrentPlayer, "An opponent's preset is not ours to save"))
            return;
        saving[preset.ID] = version;
        var request = new UploadPresetRequest(preset.ID,
            [.. preset.Cards.Select(card => card.GameDataID)], [.. preset.Equipments.Select(equipment => equipment.EquipmentDbId)]);
        CurrentPlayer.Send(request, response =>
        {
            if (saving.GetValueOrDefault(preset.ID) == version)
                saving.Remove(preset.ID);
            if (!response.IsSuccess)
                ShowSaveFailed();
            else if (preset.Version == version)
                Reload(preset);
        });
    }

    /// <summary>The preset stays dirty and is uploaded again with the next save.</summary>
    void ShowSaveFailed()
    {
        if (isFailureShown)
            return;
        isFailureShown = true;
        LirraDialogHelper.ShowMessage("preset/save-failed/title".Get(), "preset/save-failed/description".Get(),
            () => isFailureShown = false);
    }

    void Reload(Preset preset)
    {
        preset.Load();
        RaiseUpdated(preset);
    }

    internal void RaiseUpdated(Preset preset) => PresetUpdated.Raise(preset);

    bool IsUsable(WeaponType weapon) => !IsWeaponTypeLocked(weapon) && !IsNewWeaponPreset(weapon);
}
