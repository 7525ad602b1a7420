namespace Quenvar.Lirra.Dialogs;

/// <summary>A dialog that shows the player's fighter beside a new achievement.</summary>
public abstract class BaseProgressDialog : LirraDialog
{
    [Element] AvatarRenderer avatarRenderer = null!;

    protected Stage Stage => avatarRenderer.Stage;

    protected void Celebrate() => avatarRenderer.Avatar.Play("Victory");

    protected override void OnActive() => avatarRenderer.Show(CurrentPlayer.Player.GetActiveLook());
}
