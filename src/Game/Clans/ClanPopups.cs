namespace Quenvar.Lirra.Clans;

/// <summary>The messages and questions of the clan screens. Those that return true fit the "explain" argument of Ask.</summary>
static class ClanPopups
{
    public static bool ShowError(string messageKey) => LirraDialogHelper.Explain("common/misc/error", messageKey);

    public static bool ShowCannotKick() => LirraDialogHelper.Explain(
        "clans/edit-member-popup/unable-to-kick-minimum-title", "clans/edit-member-popup/unable-to-kick-minimum-message");

    public static void ShowCannotJoin(string message) =>
        LirraDialogHelper.ShowMessage("clans/common/error/failed-to-join-clan".Get(), message);

    public static void Confirm(string titleKey, string message, Action confirmed) =>
        LirraDialogHelper.ShowConfirmation(titleKey.Get(), message, isYes =>
        {
            if (isYes)
                confirmed();
        });

    /// <summary>Hours and minutes, rounded up so that a running cooldown never reads as zero.</summary>
    public static string FormatCooldown(TimeSpan time) =>
        TimeFormat.Format(TimeSpan.FromMinutes(Math.Ceiling(time.TotalMinutes)), TimeFormat.Component.Hour, TimeFormat.Component.Minute);
}

/// <summary>The in-game notifications about clans.</summary>
static class ClanNotifications
{
    public static void Accepted(string clanName) => Show(clanName, "notification/in-game-notification/clan/accepted".Get(), isGood: true);
    public static void Declined(string clanName) => Show(clanName, "notification/in-game-notification/clan/declined".Get(), isGood: false);
    public static void Kicked(string clanName) =>
        Show(clanName, "notification/in-game-notification/clan/kicked".Format(clanName), isGood: false);

    /// <summary>Another member may answer the application while the banner waits for the end of a battle.</summary>
    public static void Applied(JoinRequestEvent request) =>
        Show(request.Member.PlayerName, "notification/in-game-notification/clan/request-to-join".Get(), isGood: true,
            () => ClanSystem.Instance.PlayerClan?.GetAnswerableJoinRequests().Any(open => open.OwnerID == request.OwnerID) != true);

    public static void Donated(string name) => Show(name, "notification/in-game-notification/clan/donated".Get(), isGood: true);

    public static void RoleChanged(ChangedMemberRoleEvent change)
    {
        var key = change.IsPromotion()
            ? "notification/in-game-notification/clan/promoted" : "notification/in-game-notification/clan/demoted";
        Show(change.ManagerName, key.Format(change.Role.GetName()), change.IsPromotion());
    }

    static void Show(string title, string info, bool isGood, Func<bool>? isOutdated = null) => InGameNotificationManager.Instance
        .EnqueueNotification(InGameNotification.Clan(title, info, isGood) with { IsOutdated = isOutdated });
}
