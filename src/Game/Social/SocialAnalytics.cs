namespace Quenvar.Lirra.Analytics;

/// <summary>Reports that a player was linked to a social account, and on which screen.</summary>
public sealed class LirraAnalyticsAccount : BaseLirraAnalyticsModule<LirraAnalyticsAccount>
{
    /// <summary>Set by a sign-in on the title, until the player is there to report it.</summary>
    public bool IsAccountLinkedFromTitle { get; set; }

    /// <summary>Both are set by the screen that leads to the sign-in.</summary>
    public string? LinkedSource { get; set; }
    public string PreviousDialogID { get; set; } = "";

    public void LogAccountLinkedFromTitle()
    {
        if (IsAccountLinkedFromTitle)
            Log("accountLinked", () => [.. Describe("TITLE"), Platform]);
        IsAccountLinkedFromTitle = false;
    }

    public void LogAccountLinked() => Log("accountLinked", () => [.. Describe(LinkedSource), Rating, Level, Platform, SeasonLevel]);

    static Field Platform => ("platform", World.Current.Device.OperatingSystem);

    static IEnumerable<Field> Describe(string? screen) =>
        [("accountID", Player.User.PublisherID), ("linkedScreen", screen)];
}

/// <summary>Reports the referral codes that a player enters and copies.</summary>
public sealed class LirraAnalyticsReferral : BaseLirraAnalyticsModule<LirraAnalyticsReferral>
{
    public void LogReferCodeEntered(string referCode) => LogCode("referCodeEntered", referCode);
    public void LogReferCodeCopied(string referCode) => LogCode("referCodeCopied", referCode);

    static void LogCode(string eventName, string referCode) => Log(eventName, () => [.. PlayerInfo, ("referCode", referCode), SeasonLevel]);
}
