namespace Quenvar.Lirra.Startup;

/// <summary>What a new player agrees to before his first sign-in. There is no way past it.</summary>
public sealed class TermsOfUseDialog : LirraDialog
{
    const string AgreeTermsOfUseKey = "AgreeTermsOfUse";

    [Element] Button agreeButton = null!;
    [Element] Button cancelButton = null!;

    /// <summary>Asks whoever has not agreed yet on this machine, and ends when he has.</summary>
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
            LirraDialogHelper.ShowMessage("settings/dialog/button/terms".Get(), "title/terms-of-use-popup/cancel-message".Get(), () => Visible = true);
        };
    }

    public override void OnBackButton() => ShowCloseGamePopup();
}
