/*
 * Has one store purchase judged by the game server and reports the outcome through a callback. The
 * result starts without a payload, which counts as failed, and each outcome adds either a payload
 * or an error. PurchaseService holds back its queue until the callback comes.
 */
using System.Text.Json;

namespace Quenvar.Lirra.Shop;

/// <summary>Sends a store's receipt to the game server, and turns the reply into a <see cref="PurchaseResult"/>.</summary>
public sealed class PurchaseRequestManager
{
    /// <summary>Builds the request in place of the platform's rule.</summary>
    public Func<StoreTransaction, ReceiptValidationRequest>? RequestParametersOverride { get; set; }

    /// <summary>Every purchase succeeds at once with an empty reply: the server is not asked, and grants nothing.</summary>
    public bool IsOfflineMode { get; set; }

    public void SendToBackend(string playerID, StoreTransaction purchase, Action<PurchaseResult> callback)
    {
        var result = new PurchaseResult(playerID, purchase.ProductID, purchase.TransactionID);
        if (IsOfflineMode)
        {
            // Even an empty payload makes Success true, so PurchaseService goes on to confirm the
            // purchase in the store.
            callback(result with { Payload = new() });
            return;
        }
        ReceiptValidationRequest request;
        try
        {
            // The platform's rule also applies when the override returns null.
            request = RequestParametersOverride?.Invoke(purchase)
                ?? ReceiptValidationRequest.For(purchase, PurchasePlatform.GetPlatformString());
        }
        catch (Exception failure)
            when (failure is JsonException or KeyNotFoundException or InvalidOperationException or NotSupportedException)
        {
            // No request has gone out yet. ErrorReason keeps its default of Unknown, so the
            // purchase is not closed in the store.
            callback(result with { ErrorMessage = "Empty Backend Response", Exception = failure });
            return;
        }
        BackendService.Instance.SendRequest(request, response => callback(ValidateResult(result, response)));
    }

    static PurchaseResult ValidateResult(PurchaseResult result, Response<StoreResponseModel> response)
    {
        if (response is { IsSuccess: true, ModelData: { } reply })
            return result with { Payload = reply };
        // The reason decides what PurchaseService does next: SignatureInvalid and
        // DuplicateTransaction close the purchase in the store, while Unknown leaves it open to be
        // delivered again.
        var (reason, message) = response.StatusCode switch
        {
            ReceiptValidationRequest.InvalidReceiptCode => (PurchaseFailureReason.SignatureInvalid, "Invalid Receipt"),
            ReceiptValidationRequest.InvalidAppIDCode => (PurchaseFailureReason.SignatureInvalid, "Invalid App ID"),
            ReceiptValidationRequest.AlreadyUsedReceiptCode => (PurchaseFailureReason.DuplicateTransaction, "Already used"),
            _ => (PurchaseFailureReason.Unknown, response.IsSuccess ? "Empty response data" : response.ToString()),
        };
        return result with { ErrorReason = reason, ErrorMessage = message };
    }
}
