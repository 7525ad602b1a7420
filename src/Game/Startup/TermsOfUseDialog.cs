namespace Quenvar.Lirra.Startup;

/// <summary>The terms that a new player must accept before his first sign-in.</summary>
public sealed class TermsOfUseDialog : LirraDialog
{
    const string AgreeTermsOfUseKey = "AgreeTermsOfUse";

    [Element] Button agreeButton = null!;
    [Element] Button cancelButton = null!;

    /// <summary>Shows the terms unless they were accepted on this machine, and waits until they are.</summary>
    public static IEnumerator Agree()
    {
        if (Preferences.GetInt(AgreeTermsOfUseKey) != 1)
            yield return new WaitDialogClosed(DialogManager.Show<TermsOfUseDialog>());
    }

    protected override void OnWake()
    {
        base.OnWake();
        agreeButton.Clicked += () =>
        {
            Preferences.SetInt(AgreeTermsOfUseKey, 1);
            Close();
        };
        cancelButton.Clicked += () =>
        {
            Visible = false;
            LirraDialogHelper.ShowMessage(
                "settings/dialog/button/terms".Get(), "title/terms-of-use-popup/cancel-message".Get(), () => Visible = true);
        };
    }

    public override void OnBackButton() => ShowCloseGamePopup();
}
