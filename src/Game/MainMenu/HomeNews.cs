namespace Quenvar.Lirra.MainMenu;

/// <summary>Tells the player at home what was decided while he was away.</summary>
static class HomeNews
{
    /// <summary>The rewards of the last season that he had left lying.</summary>
    public static void TellClaimedSeasonRewards()
    {
        if (CurrentPlayer.Profile.IsClaimedSeasonReward != true)
            return;
        LirraDialogHelper.ShowMessage("season-pass/auto-claim-dialog/title".Get(), "season-pass/auto-claim-dialog/message".Get());
        CurrentPlayer.Profile.IsClaimedSeasonReward = false;
    }

    /// <summary>Applications that were declined while the player was away. Repeated until the server has marked them as seen.</summary>
    public static void TellDeclinedClans()
    {
        var declined = CurrentPlayer.Data.DeclinedClanJoinRequests.ToArray();
        if (declined.Length == 0)
            return;
        foreach (var request in declined)
            Clans.ClanNotifications.Declined(request.ClanName);
        CurrentPlayer.Send(new MarkDeclinedSeenRequest([.. declined.Select(request => request.ClanID)]));
    }
}
