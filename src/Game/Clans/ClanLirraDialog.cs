namespace Quenvar.Lirra.Clans;

/// <summary>A clan screen. All of them close together when the player enters a clan or is kicked.</summary>
public abstract class ClanLirraDialog : LirraDialog
{
    /// <summary>Also closes what lies above them, such as a question about a member or a profile.</summary>
    public static void CloseAllClanDialogs()
    {
        if (DialogManager.Instance.GetDialogByType<ClanLirraDialog>(topDown: false) is { } lowest)
            DialogManager.Instance.CloseAll(lowest);
    }
}
