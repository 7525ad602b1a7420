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
        Follow(Refresh, player.PresetManager.ActivePresetChanged);
        Follow(Refresh, player.Data.UserDataChanged);
        Follow(Refresh, player.PresetManager.PresetUpdated);
        Follow(Refresh, player.EquipmentSkinManager.SkinPresetUpdated);
        Refresh();
    }

    void Refresh() => avatar.Wear(CurrentPlayer.Player.GetLook(CurrentPlayer.PresetManager.ActivePreset, FighterStudio.Instance.Wardrobe));
}
