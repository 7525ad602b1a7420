namespace Quenvar.Lirra.Appearance;

/// <summary>The skins that a player shows with each weapon type.</summary>
public sealed class EquipmentSkinManager
{
    const string HidesHelmetKey = "hidesHelmet";

    readonly Player player;
    readonly EquipmentSkinPreset[] presets;

    internal EquipmentSkinManager(Player player)
    {
        this.player = player;
        presets = [.. WeaponType.Members!.Select(weapon => new EquipmentSkinPreset(player, weapon))];
        foreach (var preset in presets)
            preset.PresetUpdated += changed => SkinPresetUpdated.Raise(changed);
    }

    public Signal<EquipmentSkinPreset> SkinPresetUpdated { get; } = new();

    /// <summary>Whether this machine shows the current player's fighter without a helmet. Always false for other players.</summary>
    public bool HidesHelmet
    {
        get => player.Profile.PlayerId == CurrentPlayer.Profile.PlayerId && Preferences.GetInt(HidesHelmetKey) == 1;
        set
        {
            Preferences.SetInt(HidesHelmetKey, value ? 1 : 0);
            Preferences.Save();
            SkinPresetUpdated.Raise(GetCurrentPreset());
        }
    }

    public EquipmentSkinPreset GetPreset(WeaponType weapon) => presets.First(preset => preset.PresetType == weapon);
    public EquipmentSkinPreset GetCurrentPreset() => GetPreset(player.PresetManager.ActivePreset.WeaponType);

    public IEnumerable<PlayerEquipmentSkin> GetSkinsBySlot(EquipmentSlotType slot) =>
        player.Data.EquipmentSkins.Where(skin => skin.GetSlotType() == slot);

    /// <summary>The owned skins that a slot can show with a weapon type.</summary>
    public IEnumerable<PlayerEquipmentSkin> GetSkinsBySlot(EquipmentSlotType slot, WeaponType weapon) =>
        GetSkinsBySlot(slot).Where(skin => skin.GetGameData() is not GameDataEquipmentWeapon other || other.WeaponType == weapon);

    /// <summary>Puts the configuration's initial skins that the player owns into the current preset, and uploads it.</summary>
    public void EquipInitialSkins()
    {
        var preset = GetCurrentPreset();
        var fitting = Enum.GetValues<EquipmentSlotType>().SelectMany(slot => GetSkinsBySlot(slot, preset.PresetType));
        foreach (var skin in fitting.Where(skin => GameData.Current.GameConfig.InitialSkins.Contains(skin.CosmeticID)))
            preset.ActivateSkin(skin);
        Save(preset);
    }

    /// <summary>Uploads a preset. A failure shows an error and resets the preset to the server's copy.</summary>
    public void Save(EquipmentSkinPreset preset, Action<Response<ChangeEquipmentSkinResponse>>? answered = null)
    {
        var version = preset.Version;
        CurrentPlayer.Send(new ChangeEquipmentSkinRequest(preset.PresetType.Value, [.. preset.SkinIDs], preset.FullBodySkinSet), response =>
        {
            if (preset.Version == version)
                preset.Load();
            if (!response.IsSuccess)
                LirraDialogHelper.ShowResponseError(response);
            answered?.Invoke(response);
        });
    }
}
