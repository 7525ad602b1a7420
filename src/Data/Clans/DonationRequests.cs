namespace Quenvar.Lirra.Data;

/// <summary>Asks the clan for copies of a card; the server chooses how many.</summary>
public sealed class RequestCardDonation(string clanID, string cardID)
    : GameRequest<RequestCardDonationResponse>("request_card_donation"), IClanRequest
{
    [Parameter("clan_id")] public string ClanID => clanID;
    [Parameter("card_code")] public string CardID => cardID;
}

public sealed class RequestCardDonationResponse : ResponseData
{
    [JsonPropertyName("clan_member")] public ClanMemberData RequesterClanMemberData { get; init; } = new();
}

public sealed class SendCardDonation(string clanID, string requesterID, int amount)
    : GameRequest<SendCardDonationResponse>("send_card_donation"), IClanRequest
{
    [Parameter("clan_id")] public string ClanID => clanID;
    [Parameter("requester_id")] public string RequesterID => requesterID;
    [Parameter("card_amount")] public int Amount => amount;
    [Parameter("donor_id")] public string? ActorID => PlayerID;
}

public sealed class SendCardDonationResponse : PlayerResponse
{
    /// <summary>The donor's card with the copies that are left.</summary>
    [JsonPropertyName("donated_card"), UpdatesPlayer] public PlayerCard DonatedCard { get; init; } = new();
    [JsonPropertyName("donor_clan_member")] public ClanMemberData DonorClanMemberData { get; init; } = new();
    [JsonPropertyName("requester_clan_member")] public ClanMemberData RequesterClanMemberData { get; init; } = new();
}

/// <summary>Claims the copies received for a request that is complete or has expired.</summary>
public sealed class ClaimDonation(string clanID) : GameRequest<ClaimDonationResponse>("claim_card_donation"), IClanRequest
{
    [Parameter("clan_id")] public string ClanID => clanID;
}

public sealed class ClaimDonationResponse : PlayerResponse
{
    /// <summary>The player's card with all its copies.</summary>
    [JsonPropertyName("received_card"), UpdatesPlayer] public PlayerCard ClaimedCard { get; init; } = new();
}
