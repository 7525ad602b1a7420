namespace Quenvar.Lirra.Server;

static class ClanSettings
{
    /// <summary>The clan's data with the settings of a request, which is refused if the form would not have sent it.</summary>
    public static ClanData With<T>(this ClanData clan, ClanSettingsRequest<T> request, GameData data) where T : class
    {
        var description = request.Description.Trim();
        if (ClanRules.FindDescriptionProblem(description, data.GameConfig) is { } problem)
            throw new Refused(ErrorCode.BadRequest, $"{problem}/description");
        if (request.Badge?.IsKnown(data) != true || data.GetGameDataCountry(request.Country) == null || request.PvpRatingRequired < 0
            || request.Type is not (ClanType.Open or ClanType.Request or ClanType.Closed))
            throw new Refused(ErrorCode.BadRequest);
        return clan with
        {
            Description = description, Badge = request.Badge, Country = request.Country, PvpRatingRequired = request.PvpRatingRequired,
            Type = request.Type,
        };
    }
}

sealed class CreateClanAction : GameAction<ClanCreate, ClanCreateResult>
{
    protected override ClanCreateResult Answer(ClanCreate request, Account player)
    {
        var name = request.Name.Trim();
        if (Feature<Memberships>().FindObstacle(player.Data.User) is { } obstacle)
            throw new Refused(ErrorCode.BadRequest, obstacle);
        if (ClanRules.FindNameProblem(name, GameData.GameConfig) is { } problem)
            throw new Refused(ErrorCode.BadRequest, $"{problem}/description");
        if (Documents.Query(StoredClan.ByStrength).Named(name) != null)
            throw new Refused(ErrorCode.DuplicateClanName, "clans/creation-dialog/error-message-duplicate-name");
        var data = new ClanData { ID = Guid.NewGuid().ToString("N"), Name = name }.With(request, GameData);
        player.Pay(CurrencyID.SoftCurrency, GameData.GameConfigLive.CreateClanPriceSoft);
        var clan = Documents.Add(data.ID, new StoredClan { Data = data });
        Feature<Memberships>().Admit(player, clan, Role.Leader);
        return new() { User = player.Data.User, Clan = clan.ToData() };
    }
}

sealed class EditClanAction : MemberAction<ClanEdit, ClanResult>
{
    protected override ClanResult Answer(ClanEdit request, Membership actor)
    {
        if (!actor.Role.CanChangeSettings())
            throw new Refused(ErrorCode.BadRequest, "refused/clan-role");
        actor.Clan.Data = actor.Clan.Data.With(request, GameData);
        Clans.Announce(actor, new EditEvent { ClanData = actor.Clan.Data });
        return new() { Clan = actor.Clan.ToData() };
    }
}

sealed class GetClanInfoAction : GameAction<GetClanInfo, ClanResult>
{
    protected override ClanResult Answer(GetClanInfo request, Account player) =>
        new() { Clan = Feature<ClanRegistry>().Refresh(Feature<ClanRegistry>().Get(request.ClanID)).ToData() };
}

sealed class GetPlayerClanAction : MemberAction<GetPlayerClan, GetPlayerClanResponse>
{
    protected override GetPlayerClanResponse Answer(GetPlayerClan request, Membership actor)
    {
        var clan = Clans.Refresh(Clans.Refresh(actor).Clan);
        Feature<ClanLife>().CatchUp(clan);
        return new()
        {
            Clan = clan.ToData(), FriendlyMatchEvent = Feature<Challenges>().Describe(clan),
            Activities = [.. clan.Activities.Concat(clan.Applications).Select(ClanMessage.Of)],
            Messages = [.. clan.Messages.Select(ClanMessage.Of)],
        };
    }
}

sealed class JoinClanAction : GameAction<JoinClanRequest, JoinClanRequestResult>
{
    protected override JoinClanRequestResult Answer(JoinClanRequest request, Account player)
    {
        var member = Feature<Memberships>().JoinOrApply(player, Feature<ClanRegistry>().Get(request.ClanID));
        return new() { Status = member == null ? JoinClanRequestResult.Sent : JoinClanRequestResult.Joined, ClanMember = member };
    }
}

sealed class CancelClanRequestAction : GameAction<CancelClanRequest, CancelClanRequestResult>
{
    protected override CancelClanRequestResult Answer(CancelClanRequest request, Account player)
    {
        Feature<Memberships>().Withdraw(player, request.ClanID);
        return new();
    }
}

sealed class AcceptClanRequestAction : MemberAction<AcceptClanRequest, ClanResult>
{
    protected override ClanResult Answer(AcceptClanRequest request, Membership actor)
    {
        Feature<Memberships>().Accept(actor, request.RequesterID);
        return new() { Clan = actor.Clan.ToData() };
    }
}

sealed class DeclineClanRequestAction : MemberAction<DeclineClanRequest, NoData>
{
    protected override NoData Answer(DeclineClanRequest request, Membership actor)
    {
        Feature<Memberships>().Decline(actor, request.RequesterID);
        return new();
    }
}

sealed class LeaveClanAction : MemberAction<LeaveClanRequest, LeaveClanResult>
{
    protected override LeaveClanResult Answer(LeaveClanRequest request, Membership actor) => Feature<Memberships>().Leave(actor);
}

sealed class KickMemberAction : MemberAction<KickMemberRequest, KickMemberResponse>
{
    protected override KickMemberResponse Answer(KickMemberRequest request, Membership actor)
    {
        Feature<Memberships>().Kick(actor, request.KickedPlayerID);
        return new() { KickUser = new(request.KickedPlayerID), NextKickTime = actor.Account.Data.User.ClanKickTimeStamp };
    }
}

sealed class ChangeMemberRoleAction : MemberAction<ChangeMemberRoleRequest, ChangeMemberRoleResponse>
{
    protected override ChangeMemberRoleResponse Answer(ChangeMemberRoleRequest request, Membership actor) =>
        new() { ClanMembers = Feature<Memberships>().ChangeRole(actor, request.TargetID, request.NewRole) };
}

/// <summary>An application leaves the history when it is answered, so only a decline can still be there to remove.</summary>
sealed class RemoveActivityMessageAction : MemberAction<RemoveActivityMessage, NoData>
{
    protected override NoData Answer(RemoveActivityMessage request, Membership actor)
    {
        var clan = actor.Clan;
        var record = clan.Activities.Concat(clan.Applications).Concat(clan.Messages)
            .FirstOrDefault(one => one.MessageID == request.MessageID);
        if (record is DeclinedEvent)
            clan.Activities.Remove(record);
        else if (record != null)
            throw new Refused(ErrorCode.BadRequest);
        return new();
    }
}
