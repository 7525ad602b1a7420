using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Dialogs;

/// <summary>A screen on which the player's fighter celebrates what he has reached.</summary>
public abstract class BaseProgressDialog : LirraDialog
{
    [Element] AvatarRenderer avatarRenderer = null!;

    protected Stage Stage => avatarRenderer.Stage;

    protected override void OnActive()
    {
        base.OnActive();
        avatarRenderer.Show(CurrentPlayer.Player.GetLook(CurrentPlayer.PresetManager.ActivePreset, FighterStudio.Instance.Wardrobe));
    }
}
