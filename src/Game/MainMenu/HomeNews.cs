namespace Quenvar.Lirra.MainMenu;

/// <summary>Messages in the main menu about what happened while the player was offline.</summary>
static class HomeNews
{
    /// <summary>Tells that unclaimed rewards of the last season were claimed automatically.</summary>
    public static void TellClaimedSeasonRewards()
    {
        if (CurrentPlayer.Profile.IsClaimedSeasonReward != true)
            return;
        LirraDialogHelper.ShowMessage("season-pass/auto-claim-dialog/title".Get(), "season-pass/auto-claim-dialog/message".Get());
        CurrentPlayer.Profile.IsClaimedSeasonReward = false;
    }

    /// <summary>Tells which clans declined the player. Repeated until the server has marked the answers as seen.</summary>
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
