namespace Quenvar.Lirra.Clans;

/// <summary>Opens the player's clan from the main menu, or the search for one.</summary>
sealed class ClanButton : MenuButton
{
    protected override void OnClicked() => LirraDialogHelper.ShowClanDialog();
}

/// <summary>Reopens the clan screen after a friendly match.</summary>
sealed class FriendlyMatchAutoOpen() : AutoOpen(order: 50)
{
    public override bool TryOpen()
    {
        if (ClanSystem.Instance.PlayerClan is not { FriendlyMatch.PlayedFriendlyMatch: true } clan)
            return false;
        ClanDialog.Show(clan);
        return true;
    }
}
