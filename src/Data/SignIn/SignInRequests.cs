using System.Security.Cryptography;
using System.Text;

namespace Quenvar.Lirra.Data;

/// <summary>Makes a new player. With a social account, its secret opens the player from now on, besides the player's own.</summary>
public sealed class RegisterUserRequest(string region, string bundleID, string? publisherID = null, string? secret = null)
    : GameRequest<PlayerData>("register_user")
{
    [Parameter("region")] public string Region => region;
    [Parameter("bundle_id")] public string BundleID => bundleID;
    [Parameter("publisher_id")] public string? PublisherID => publisherID;
    [Parameter("secret")] public string? Secret => secret;
}

/// <summary>Signs in by player id, or by social account; the secret proves that it is the caller's.</summary>
public sealed class GetUserRequest(string secret, string? publisherID = null) : GameRequest<PlayerData>("get_user")
{
    [Parameter("secret")] public string Secret => secret;
    [Parameter("publisher_id")] public string? PublisherID => publisherID;
}

/// <summary>
/// Asks whether the server knows a player. Any server could say yes, so it has to prove it, without learning his secret. The reply has
/// a proof for each machine of the player.
/// </summary>
public sealed class RecognisePlayerRequest(string challenge) : GameRequest<string[]>("recognise_player")
{
    [Parameter("challenge")] public string Challenge => challenge;

    /// <summary>The proof that takes one of the player's secrets, or its hash.</summary>
    public string Prove(string secretHash) =>
        Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(secretHash), Encoding.UTF8.GetBytes(Challenge)));
}

/// <summary>Ends the player's session on another machine, so that this one can sign in.</summary>
public sealed class ForceLogoutRequest(string secret, string? publisherID = null) : GameRequest<NoData>("force_logout")
{
    /// <summary>The event that the other machine gets.</summary>
    public const string Event = "FORCE_LOGOUT";

    [Parameter("secret")] public string Secret => secret;
    [Parameter("publisher_id")] public string? PublisherID => publisherID;
}
