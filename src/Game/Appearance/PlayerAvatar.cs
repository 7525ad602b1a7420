namespace Quenvar.Lirra.Appearance;

/// <summary>Keeps the avatar on the same object dressed in the current player's active preset.</summary>
public sealed class PlayerAvatar : Component
{
    Avatar avatar = null!;

    protected override void OnWake()
    {
        avatar = Object.GetOrAdd<Avatar>();
        var player = CurrentPlayer.Player;
        Follow(Refresh, player.PresetManager.ActivePresetChanged, player.PresetManager.PresetUpdated, player.Data.UserDataChanged,
            player.EquipmentSkinManager.SkinPresetUpdated);
        Refresh();
    }

    void Refresh() => avatar.Wear(CurrentPlayer.Player.GetActiveLook());
}
