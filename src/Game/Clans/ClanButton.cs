namespace Quenvar.Lirra.Clans;

/// <summary>The main menu's way to the player's clan, or to the search for one.</summary>
sealed class ClanButton : MenuButton
{
    protected override void OnClicked() => LirraDialogHelper.ShowClanDialog();
}

/// <summary>After a friendly match the clan screen is back.</summary>
sealed class FriendlyMatchAutoOpen() : AutoOpen(AutoOpenStep.FriendlyMatch)
{
    public override bool TryOpen()
    {
        if (ClanSystem.Instance.PlayerClan is not { FriendlyMatch.PlayedFriendlyMatch: true } clan)
            return false;
        ClanDialog.Show(clan);
        return true;
    }
}
