namespace Quenvar.Lirra.Ranks;

/// <summary>The ladder of ranks, with the rewards of the one in the middle. After a rank-up it moves to the new rank.</summary>
public sealed class PVPRankInfoDialog : LirraDialog
{
    [Element] AvatarBackdrop backdrop = null!;
    [Element] PVPRankIconPanel rankIconPanel = null!;
    [Element] PVPRankRewardInfoPanel infoPanel = null!;
    [Element] TopBar topBar = null!;

    /// <summary>Hides the home button and the currencies.</summary>
    public static void ShowInBattle() =>
        DialogManager.Show<PVPRankInfoDialog>(dialog => dialog.topBar.ShowCurrency = dialog.topBar.HomeButton.Visible = false);

    protected override void OnCreated()
    {
        rankIconPanel.SelectedRankChanged += rank =>
        {
            backdrop.Scene = rank.RankInfoBackgroundSpriteName;
            infoPanel.RefreshUI(rank);
        };
        var player = CurrentPlayer.Player;
        var current = CurrentPlayer.Profile.GetPVPRank()!;
        // A new rank that was lost again is not shown.
        if (player.RankUpData?.RankAfterBattle.Rank != current.Rank)
            player.RankUpData = null;
        rankIconPanel.Init(player.RankUpData?.RankBeforeBattle ?? current);
    }

    protected override void OnStart()
    {
        if (CurrentPlayer.Player.RankUpData is { } rankUp)
            rankIconPanel.StartRankUpTransition(rankUp.RankAfterBattle, arrived: () => CurrentPlayer.Player.RankUpData = null);
    }

    protected override void OnClosed() => QuickMenuManager.Instance.ReturnActivePopup();
}

/// <summary>The player's rank in the main menu.</summary>
public sealed class RankInfoButton : MenuButton
{
    protected override void OnClicked() => DialogManager.Show<PVPRankInfoDialog>();
}
