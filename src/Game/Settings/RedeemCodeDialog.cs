namespace Quenvar.Lirra.SettingsManagement;

/// <summary>Takes one coupon code. Whatever the server answers, the dialog closes and a popup tells the outcome.</summary>
public sealed class RedeemCodeDialog : SettingsPopup
{
    [Element] TextField inputField = null!;
    [Element] Button redeemButton = null!;

    /// <summary>The title and the description of an outcome.</summary>
    internal static (string Title, string Description) Describe(RedeemFailedStatus status)
    {
        var outcome = status switch
        {
            RedeemFailedStatus.None => "success",
            RedeemFailedStatus.Invalid => "invalid-code",
            RedeemFailedStatus.Duplicated => "duplicated-code",
            RedeemFailedStatus.Expired => "expired-code",
            RedeemFailedStatus.FailureGuest => "failure-guest",
            _ => "failure",
        };
        return ($"setting/redeem-code-response-dialog/{outcome}-title".Get(),
            $"setting/redeem-code-response-dialog/{outcome}-description".Get());
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        redeemButton.Clicked += Redeem;
        inputField.Submitted += _ => Redeem();
        inputField.Changed += text => redeemButton.Interactable = text != "";
    }

    protected override void OnActive() => inputField.Focus();

    void Redeem()
    {
        var code = inputField.Text;
        if (code == "" || IsClosing)
            return;
        Ask(new RedeemCodeRequest(code), _ => Finish(code, RedeemFailedStatus.None), explain: refusal =>
        {
            Finish(code, (RedeemFailedStatus)refusal.StatusCode);
            return true;
        });
    }

    void Finish(string code, RedeemFailedStatus status) => CloseWithCallback(() =>
    {
        var (title, description) = Describe(status);
        LirraDialogHelper.ShowMessage(title, description);
        LirraAnalyticsGeneral.Instance.LogCodeRedeem(code, status == RedeemFailedStatus.None, status);
    });
}

public enum RedeemCodeResponse { Success, Failure, InvalidCode }

/// <summary>Tells the outcome of a coupon code, with a way into the inbox after a success. Only the gallery shows it.</summary>
public sealed class RedeemCodeResponseDialog : LirraDialog
{
    [Element] Label titleText = null!;
    [Element] Label descriptionText = null!;
    [Element] Button okayButton = null!;
    [Element] Button goToInboxButton = null!;

    public void Init(RedeemCodeResponse response)
    {
        (titleText.Text, descriptionText.Text) = RedeemCodeDialog.Describe(response switch
        {
            RedeemCodeResponse.Success => RedeemFailedStatus.None,
            RedeemCodeResponse.InvalidCode => RedeemFailedStatus.Invalid,
            _ => RedeemFailedStatus.UnknownError,
        });
        goToInboxButton.Visible = response == RedeemCodeResponse.Success;
    }

    protected override void OnCreated()
    {
        okayButton.Clicked += Close;
        goToInboxButton.Clicked += () => CloseWithCallback(() => GameLocations.Instance.GoToLocation(GameLocation.Inbox));
    }
}
