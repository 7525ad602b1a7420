namespace Quenvar.Lirra.Data;

/// <summary>Challenges the clan to a friendly match.</summary>
public sealed class SendFriendlySparringRequest(int presetID, string region)
    : GameRequest<SendFriendlySparringRequestResponse>("send_friendly_sparring_request")
{
    [Parameter("preset_id")] public int PresetID => presetID;
    [Parameter("region")] public string Region => region;
}

public sealed class SendFriendlySparringRequestResponse : ResponseData
{
    [JsonPropertyName("request_status")] public string RequestStatus { get; init; } = "SENT";

    /// <summary>Seconds until the challenge lapses.</summary>
    [JsonPropertyName("request_remaining_time")] public int RequestRemainingTime { get; init; }
}

/// <summary>Takes the clan's pending challenge. The match is pushed to both fighters, possibly before the reply.</summary>
public sealed class AcceptFriendlySparringRequest(int presetID)
    : GameRequest<AcceptFriendlySparringRequestResponse>("accept_friendly_sparring_request")
{
    [Parameter("preset_id")] public int PresetID => presetID;
}

public sealed class AcceptFriendlySparringRequestResponse : ResponseData
{
    /// <summary>False if another member accepted first or the challenge has expired.</summary>
    [JsonPropertyName("accepted")] public bool Accepted { get; init; }
}

public sealed class CancelFriendlySparringRequest()
    : GameRequest<CancelFriendlySparringRequestResponse>("cancel_friendly_sparring_request");

public sealed class CancelFriendlySparringRequestResponse : ResponseData
{
    [JsonPropertyName("cancelled")] public bool Cancelled { get; init; }
}
