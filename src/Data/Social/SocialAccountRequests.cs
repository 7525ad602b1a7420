namespace Quenvar.Lirra.Data;

/// <summary>Asks which player a social account is linked to; the secret proves that the account is the caller's.</summary>
public sealed class CheckSocialAccountRequest(string publisherID, string secret) : GameRequest<CheckLinkResult>("check_social_account")
{
    [Parameter("publisher_id")] public string PublisherID => publisherID;
    [Parameter("secret")] public string Secret => secret;
}

public sealed class CheckLinkResult : ResponseData
{
    /// <summary>Empty when the account is not linked yet.</summary>
    [JsonPropertyName("player_id")] public string PlayerID { get; init; } = "";
}

/// <summary>Links a social account to the player, instead of the player before.</summary>
public sealed class LinkAccountRequest(string publisherID, string secret) : GameRequest<PlayerResponse>("link_account")
{
    [Parameter("publisher_id")] public string PublisherID => publisherID;
    [Parameter("secret")] public string Secret => secret;
}

/// <summary>Unlinks a social account from the player.</summary>
public sealed class UnlinkAccountRequest(string socialnetID) : GameRequest<PlayerResponse>("unlink_account")
{
    [Parameter("socialnet_id")] public string SocialnetID => socialnetID;
}
