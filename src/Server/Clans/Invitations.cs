namespace Quenvar.Lirra.Server;

/// <summary>Finds players without a clan and invites them.</summary>
sealed class Invitations : ServerFeature
{
    const int MaxResults = 30;

    /// <summary>People before residents, and within each by rating.</summary>
    static readonly DocumentIndex<Account, ClanSearchInviteItemData> clanless = new(account =>
        account.Data.User is { ClanID: "", Name: not "" } user
            ? [new(new() { PlayerId = user.PlayerId, PlayerName = user.Name, Level = user.Level, PvpRating = user.PVPRating })
                { Score = account.IsResident ? 0 : 1, TieBreak = user.PVPRating, Text = user.Name }]
            : []);

    /// <summary>Players without a clan whose level and rating would let them into this one.</summary>
    public IEnumerable<ClanSearchInviteItemData> Recommend(StoredClan clan, Func<string, bool>? where = null) => Documents.Query(clanless)
        .Top(MaxResults, row => row.Level >= GameData.GameConfigLive.ClanUnlockLevel && row.PvpRating >= clan.Data.PvpRatingRequired
            && where?.Invoke(row.PlayerId) != false)
        .Select(found => found.Row);

    public IEnumerable<ClanSearchInviteItemData> Search(string nameOrID) => Documents.Query(clanless).Find(nameOrID) is { } exact
        ? [exact.Row] : Documents.Query(clanless).Containing(nameOrID, MaxResults).Select(found => found.Row);

    /// <summary>A person holds an invitation while its link is in the inbox and has not been used.</summary>
    public bool Holds(Account player, StoredClan clan) => clan.Invited.Contains(player.ID) && (player.IsResident || HasLink(player, clan));

    bool HasLink(Account player, StoredClan clan) => player.Data.HasInvitationTo(clan.ID, Now);

    public void Invite(Membership sender, string receiverID)
    {
        var clan = sender.Clan;
        if (Documents.Find<Account>(receiverID) is not { Data.User.ClanID: "" } receiver)
            throw new Refused(ErrorCode.NotFound, "refused/clan-invitee-taken");
        if (clan.Data.Type == ClanType.Closed)
            throw new Refused(ErrorCode.BadRequest, "refused/clan-closed");
        clan.Invited.Add(receiverID);
        if (receiver.IsResident || HasLink(receiver, clan))
            return;
        SendMail(receiver, new PlayerInboxItem
        {
            Tag = InboxTag.Clan, Type = InboxItemType.Link, Location = GameLocation.ClanInfo, Message = "clans/invite-dialog/inbox-message",
            SenderPlayerId = sender.ID, SenderPlayerName = sender.Member.PlayerName,
            SenderClanId = clan.ID, SenderClanName = clan.Data.Name,
        });
    }
}

/// <summary>An action of a member who may invite.</summary>
abstract class InviteAction<TRequest, TResponse> : MemberAction<TRequest, TResponse> where TRequest : GameRequest<TResponse>
    where TResponse : class
{
    protected sealed override TResponse Answer(TRequest request, Membership actor) => actor.Role.CanInviteMember()
        ? Answer(request, actor, Feature<Invitations>()) : throw new Refused(ErrorCode.BadRequest, "refused/clan-role");

    protected abstract TResponse Answer(TRequest request, Membership actor, Invitations invitations);
}

sealed class RecommendedInviteAction : InviteAction<ClanRecommendedInviteRequest, ClanSearchInviteModel>
{
    protected override ClanSearchInviteModel Answer(ClanRecommendedInviteRequest request, Membership actor, Invitations invitations) =>
        new() { ClanSearchInviteItems = [.. invitations.Recommend(actor.Clan)] };
}

sealed class SearchPlayerToInviteAction : InviteAction<ClanSearchInviteRequest, ClanSearchInviteModel>
{
    protected override ClanSearchInviteModel Answer(ClanSearchInviteRequest request, Membership actor, Invitations invitations) =>
        request.Search.Trim() is { Length: > 0 } text
            ? new() { ClanSearchInviteItems = [.. invitations.Search(text)] } : throw new Refused(ErrorCode.BadRequest);
}

sealed class InvitePlayerAction : InviteAction<ClanInviteRequest, ClanInviteResult>
{
    protected override ClanInviteResult Answer(ClanInviteRequest request, Membership actor, Invitations invitations)
    {
        invitations.Invite(actor, request.ReceiverID);
        return new() { Invited = true };
    }
}
