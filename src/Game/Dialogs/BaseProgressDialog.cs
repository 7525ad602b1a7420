namespace Quenvar.Lirra.Dialogs;

/// <summary>A dialog that shows the player's fighter beside a new achievement.</summary>
public abstract class BaseProgressDialog : LirraDialog
{
    [Element] AvatarRenderer avatarRenderer = null!;

    /// <summary>
    /// The dialog has shown everything and begins to close. What opens now takes its place, and the screen below does not show in between.
    /// Not raised when a fight closes the dialog, except during the film of a new rank. The fight then also closes what opens here.
    /// </summary>
    public event Action? Finished;

    protected Stage Stage => avatarRenderer.Stage;

    protected void Celebrate() => avatarRenderer.Avatar.Play("Victory");

    protected void Finish()
    {
        Close();
        Finished?.Invoke();
    }

    protected override void OnActive() => avatarRenderer.Show(CurrentPlayer.Player.GetActiveLook());
}
