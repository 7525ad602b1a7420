using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Appearance;

/// <summary>Keeps the avatar of the same object in what the signed-in player wears in his active preset.</summary>
public sealed class PlayerAvatar : Component
{
    Avatar avatar = null!;

    protected override void OnWake()
    {
        avatar = Object.GetOrAdd<Avatar>();
        var player = CurrentPlayer.Player;
        WhileAlive(Refresh, on => player.PresetManager.ActivePresetChanged += on, off => player.PresetManager.ActivePresetChanged -= off);
        WhileAlive(Refresh, on => player.Data.UserDataChanged += on, off => player.Data.UserDataChanged -= off);
        WhileAlive<Action<Preset>>(_ => Refresh(), on => player.PresetManager.PresetUpdated += on, off => player.PresetManager.PresetUpdated -= off);
        WhileAlive<Action<EquipmentSkinPreset>>(_ => Refresh(), on => player.EquipmentSkinManager.SkinPresetUpdated += on, off => player.EquipmentSkinManager.SkinPresetUpdated -= off);
        Refresh();
    }

    void Refresh() => avatar.Wear(CurrentPlayer.Player.GetLook(CurrentPlayer.PresetManager.ActivePreset, FighterStudio.Instance.Wardrobe));
}
