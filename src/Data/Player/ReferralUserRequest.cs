namespace Quenvar.Lirra.Data;

/// <summary>Enters the referral code of the player who invited this one.</summary>
public sealed class ReferralUserRequest(string referralCode) : GameRequest<PlayerResponse>("register_referral")
{
    /// <summary>Codes with which the server refuses.</summary>
    public const int UnknownCode = 4014, InvalidCode = 288701, TooLate = 288702;

    /// <summary>Pushed to the inviter, with the inviter's profile.</summary>
    public const string InviteeEvent = "REFERRAL_INVITEE";

    [Parameter("referral_code")] public string ReferralCode => referralCode;
}
