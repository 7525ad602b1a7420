namespace Quenvar.Lirra.Server;

sealed class CheckSocialAccountAction : GameAction<CheckSocialAccountRequest, CheckLinkResult>
{
    protected override CheckLinkResult Answer(CheckSocialAccountRequest request, Account player) =>
        new() { PlayerID = Documents.Find<SocialLink>(request.PublisherID) == null
            ? "" : Documents.Open(null, request.PublisherID, request.Secret).ID };
}

sealed class LinkAccountAction : GameAction<LinkAccountRequest, PlayerResponse>
{
    protected override PlayerResponse Answer(LinkAccountRequest request, Account player)
    {
        Documents.Unlink(player);
        Documents.Link(request.PublisherID, request.Secret, player);
        return new() { User = player.Data.User };
    }
}

sealed class UnlinkAccountAction : GameAction<UnlinkAccountRequest, PlayerResponse>
{
    protected override PlayerResponse Answer(UnlinkAccountRequest request, Account player)
    {
        if (request.SocialnetID != player.Data.User.PublisherID)
            throw new Refused(ErrorCode.NotFound);
        Documents.Unlink(player);
        return new() { User = player.Data.User };
    }
}

static class SocialLinks
{
    /// <summary>Limited, because every list of friends repeats the id.</summary>
    const int MaxIDLength = 128;

    /// <summary>Links a social account to the player; refused when it is linked already.</summary>
    public static void Link(this Documents documents, string publisherID, string? secret, Account player)
    {
        if (publisherID.Length is 0 or > MaxIDLength || string.IsNullOrEmpty(secret) || documents.Find<SocialLink>(publisherID) != null)
            throw new Refused(ErrorCode.BadRequest, "refused/social-account");
        documents.Add(publisherID, new SocialLink(player.ID, AccountSecret.Hash(secret)));
        player.Data.User.PublisherID = publisherID;
    }

    public static void Unlink(this Documents documents, Account player)
    {
        if (player.Data.User.PublisherID is { Length: > 0 } publisherID)
            documents.Remove<SocialLink>(publisherID);
        player.Data.User.PublisherID = "";
    }
}
