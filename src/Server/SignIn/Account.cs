namespace Quenvar.Lirra.Server;

/// <summary>A player's account: the data that his game receives, and what only the server knows.</summary>
[Stored("account")]
sealed partial class Account
{
    [JsonPropertyName("data")] public PlayerData Data { get; set; } = new();

    /// <summary>Each machine of the player has a secret of its own.</summary>
    [JsonPropertyName("secret_hashes")] public List<string> SecretHashes { get; set; } = [];
    [JsonIgnore] public string ID => Data.User.PlayerId;

    /// <summary>A banned player can still sign in, to be told so.</summary>
    public Account UnlessBanned() => Data.User.IsBan ? throw new Refused(ErrorCode.BadRequest, "title/ban-popup/message") : this;
}

/// <summary>Links a social account to its player.</summary>
[Stored("social_link")]
sealed record SocialLink(
    [property: JsonPropertyName("player_id")] string PlayerID, [property: JsonPropertyName("secret_hash")] string SecretHash);

static class AccountLookup
{
    /// <summary>The player to whom an id or a social account leads, if the secret is his.</summary>
    public static Account Open(this Documents documents, string? playerID, string? publisherID, string? secret)
    {
        var link = string.IsNullOrEmpty(publisherID) ? null : documents.Find<SocialLink>(publisherID);
        if (string.IsNullOrEmpty(playerID) && link == null)
            throw new Refused(ErrorCode.SocialUserNotFound);
        var id = string.IsNullOrEmpty(playerID) ? link!.PlayerID : playerID;
        // A game offers to replace an unknown player by a new one. The player of a damaged account must stay.
        var account = documents.Find<Account>(id) ?? throw (documents.IsUnreadable<Account>(id)
            ? new Refused(ErrorCode.BadRequest, "refused/account-damaged") : new Refused(ErrorCode.UnknownPlayer));
        var given = AccountSecret.Hash(secret ?? "");
        return account.SecretHashes.Contains(given) || link?.PlayerID == account.ID && given == link.SecretHash
            ? account : throw new Refused(ErrorCode.BadRequest);
    }
}
