namespace Quenvar.Lirra.Data;

/// <summary>A rating of the game with a comment, which the server stores for its owner.</summary>
public sealed class SendAppFeedbackRequest(int stars, string message) : GameRequest<NoData>("send_feedback")
{
    public const int MaxStars = 5;

    [Parameter("rating")] public int Stars => stars;
    [Parameter("feedback")] public string Message => message;

    public static bool IsValidMessage(string? message, GameData data) =>
        !string.IsNullOrWhiteSpace(message) && message.Length <= data.GameConfig.LowRatingCommentLength;
}

/// <summary>Redeems a coupon code, sent as it was typed. Its rewards come as an inbox message.</summary>
public sealed class RedeemCodeRequest(string couponCode) : GameRequest<NoData>("redeem_coupon")
{
    [Parameter("coupon_code")] public string CouponCode => couponCode;
}

/// <summary>The error codes of <see cref="RedeemCodeRequest"/>.</summary>
public enum RedeemFailedStatus { None, Invalid = 8001, Duplicated, Expired, FailureGuest, BadRequest, InternalServerError, UnknownError }
