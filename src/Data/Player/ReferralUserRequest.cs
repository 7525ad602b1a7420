namespace Quenvar.Lirra.Data;

/// <summary>Says who invited a new player.</summary>
public sealed class ReferralUserRequest(string referralCode) : GameRequest<PlayerResponse>("register_referral")
{
    /// <summary>Codes with which the server refuses.</summary>
    public const int UnknownCode = 4014, InvalidCode = 288701, TooLate = 288702;

    [Parameter("referral_code")] public string ReferralCode => referralCode;
}
