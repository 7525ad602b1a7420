namespace Quenvar.Lirra.PlayerManagement;

/// <summary>A new player says whose friend he is.</summary>
public static class ReferralManager
{
    /// <param name="answered">Hears whether the code was accepted, after the player has read why not.</param>
    public static void SendReferralUserRequest(string referralCode, Action<bool> answered) => CurrentPlayer.Send(new ReferralUserRequest(referralCode), response =>
    {
        if (response.IsSuccess)
            answered(true);
        else
            ErrorHandler(response, () => answered(false));
    });

    static void ErrorHandler(Response response, Action callback)
    {
        var reason = (int)response.StatusCode switch
        {
            ReferralUserRequest.UnknownCode or ReferralUserRequest.InvalidCode => "invalid-code",
            ReferralUserRequest.TooLate => "invalid-time",
            _ => "",
        };
        if (reason == "")
            LirraDialogHelper.ShowResponseError(response, callback);
        else
            LirraDialogHelper.ShowMessage($"referral-code/popup/{reason}-title".Get(), $"referral-code/popup/{reason}-message".Get(), callback);
    }
}
