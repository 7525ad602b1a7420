namespace Quenvar.Lirra.Server;

/// <summary>How players, people and residents alike, come into a clan, rise in it and leave it.</summary>
sealed class Memberships : ServerFeature
{
    const int MaxApplications = 5;

    ClanRegistry Clans => Feature<ClanRegistry>();

    /// <summary>The text key of the reason why a player cannot create or join any clan now; null when there is none.</summary>
    public string? FindObstacle(LirraUser user) =>
        user.ClanID != "" ? "clans/common/error/join-clan-leave-first"
        : user.Level < GameData.GameConfigLive.ClanUnlockLevel ? "refused/clan-level"
        : Now < user.GetJoinClanTime(GameData) ? "refused/clan-cooldown"
        : null;

    /// <summary>The same for one clan.</summary>
    public string? FindObstacle(LirraUser user, ClanSearchResultData clan) => FindObstacle(user)
        ?? (clan.Type == ClanType.Closed ? "refused/clan-closed"
            : user.PVPRating < clan.ClanPvpRatingRequired ? "clans/common/error/not-enough-rating-to-join"
            : clan.MembersAmount >= GameData.GameConfig.MaxPlayerInClan ? "refused/clan-full"
            : null);

    /// <summary>Returns the new member, or null when the player has only applied.</summary>
    public ClanMemberData? JoinOrApply(Account player, StoredClan clan)
    {
        CheckMayJoin(player, clan);
        if (clan.Data.Type == ClanType.Open || Feature<Invitations>().Holds(player, clan))
            return Admit(player, clan);
        if (clan.FindApplication(player.ID) != null)
            return null;
        var user = player.Data.User;
        var applications = player.Data.ClanJoinRequests;
        if (applications.Count(application => application.RequestStatus == JoinRequestStatus.Sent) >= MaxApplications)
            throw new Refused(ErrorCode.BadRequest, "refused/clan-too-many-applications");
        applications.Put(new PlayerClanJoinRequest
        {
            PlayerID = player.ID, ClanID = clan.ID, ClanName = clan.Data.Name, RequestStatus = JoinRequestStatus.Sent,
        });
        Clans.Announce(clan, player.ID, user.Name, new JoinRequestEvent
        {
            Member = new() { PlayerID = player.ID, PlayerName = user.Name, PlayerLevel = $"{user.Level}" },
        });
        return null;
    }

    void CheckMayJoin(Account player, StoredClan clan)
    {
        if (FindObstacle(player.Data.User, clan.ToRow()) is { } obstacle)
            throw new Refused(ErrorCode.BadRequest, obstacle);
    }

    /// <summary>Makes a player a member without any check, and withdraws the player's other applications.</summary>
    public ClanMemberData Admit(Account player, StoredClan clan, Role role = Role.Member)
    {
        foreach (var application in player.Data.ClanJoinRequests.Where(one => one.RequestStatus == JoinRequestStatus.Sent).ToArray())
            Withdraw(player, application.ClanID);
        clan.Invited.Remove(player.ID);
        var member = Add(player, clan, role, Now);
        Clans.Announce(clan, member, new JoinedEvent { ClanMemberData = member with { } });
        Feature<ClanTalk>().Plan(clan, "welcome", member);
        if (!player.IsResident)
            Report(player, new ClanJoined(clan.ID));
        return member;
    }

    /// <summary>Only adds the member record, without announcing it.</summary>
    public ClanMemberData Add(Account player, StoredClan clan, Role role, DateTime joinTime)
    {
        player.Data.User.ClanID = clan.ID;
        clan.Members.Add(new()
        {
            ClanID = clan.ID, PlayerID = player.ID, IsResident = player.IsResident, Role = role, JoinTimestamp = joinTime,
            ActiveTimeStamp = joinTime,
        });
        return Clans.Refresh(new Membership(player, clan, clan.Members[^1])).Member;
    }

    /// <summary>An application that has gone already is no error.</summary>
    public void Withdraw(Account player, string clanID)
    {
        player.Data.ClanJoinRequests.Remove(clanID);
        if (Documents.Find<StoredClan>(clanID) is { } clan && clan.Applications.RemoveAll(one => one.OwnerID == player.ID) > 0)
            Clans.Announce(clan, player.ID, player.Data.User.Name, new CancelEvent());
    }

    public void Accept(Membership officer, string applicantID)
    {
        var applicant = TakeApplication(officer, applicantID);
        CheckMayJoin(applicant, officer.Clan);
        Clans.Announce(officer, new AcceptJoinEvent { NewMemberID = applicantID, NewMemberName = applicant.Data.User.Name });
        Push(applicant, JoinedClanEvent.ActionName, new JoinedClanEvent { MemberData = Admit(applicant, officer.Clan) });
    }

    public void Decline(Membership officer, string applicantID)
    {
        var applicant = TakeApplication(officer, applicantID);
        Clans.Announce(officer, new DeclinedEvent { DeclinedPlayerID = applicantID, DeclinedName = applicant.Data.User.Name });
        TellDeclined(applicant, officer.Clan);
    }

    Account TakeApplication(Membership officer, string applicantID)
    {
        if (!officer.Role.CanAcceptJoinRequest())
            throw new Refused(ErrorCode.BadRequest, "refused/clan-role");
        return officer.Clan.Applications.RemoveAll(application => application.OwnerID == applicantID) > 0
            && Documents.Find<Account>(applicantID) is { } applicant
            ? applicant : throw new Refused(ErrorCode.NotFound, "clans/accept-join-request/error-message");
    }

    /// <summary>A person who is away finds the answer among the stored applications at the next sign-in.</summary>
    void TellDeclined(Account applicant, StoredClan clan)
    {
        if (applicant.IsResident || Server.FindCaller(applicant.ID) != null)
            applicant.Data.ClanJoinRequests.Remove(clan.ID);
        else
            applicant.Data.ClanJoinRequests.Find(clan.ID)?.RequestStatus = JoinRequestStatus.Declined;
        Push(applicant, DeclinedClanEvent.ActionName, new DeclinedClanEvent { ClanId = clan.ID, ClanName = clan.Data.Name });
    }

    /// <summary>Returns the members whose roles have changed: a leader who passes the lead becomes co-leader.</summary>
    public ClanMemberData[] ChangeRole(Membership actor, string targetID, Role newRole)
    {
        var target = Clans.GetMembership(actor.Clan, targetID).Member;
        if (!actor.Role.CanChangeRole(target.Role, newRole))
            throw new Refused(ErrorCode.BadRequest, "refused/clan-role");
        SetRole(actor, target, newRole);
        if (newRole != Role.Leader)
            return [target];
        SetRole(actor, actor.Member, Role.CoLeader);
        return [target, actor.Member];
    }

    void SetRole(Membership actor, ClanMemberData target, Role newRole)
    {
        Clans.Announce(actor, new ChangedMemberRoleEvent
        {
            ChangedPlayerID = target.PlayerID, ChangedPlayerName = target.PlayerName, OldRole = target.Role, Role = newRole,
        });
        target.Role = newRole;
    }

    /// <summary>A leader passes the lead on. The last member ends the clan.</summary>
    public LeaveClanResult Leave(Membership leaver)
    {
        var clan = leaver.Clan;
        CheckMayShrink(clan);
        var heir = ClanRules.FindHeir(clan.Members, leaver.ID);
        if (heir != null && leaver.Role == Role.Leader)
            SetRole(leaver, heir, Role.Leader);
        var result = Remove(leaver, leaver, new LeftEvent());
        if (heir != null)
            return result;
        foreach (var application in clan.Applications)
            if (Documents.Find<Account>(application.OwnerID) is { } applicant)
                TellDeclined(applicant, clan);
        Documents.Remove<StoredClan>(clan.ID);
        return result;
    }

    public void Kick(Membership actor, string targetID)
    {
        var target = Clans.GetMembership(actor.Clan, targetID);
        var user = actor.Account.Data.User;
        if (!actor.Role.CanKick(target.Role))
            throw new Refused(ErrorCode.BadRequest, "refused/clan-role");
        CheckMayShrink(actor.Clan);
        Feature<ClanLife>().UpdatePresence(actor.Clan);
        if (target.Member.Online && actor.Clan.Data.IsInEvent(GameData, Now))
            throw new Refused(ErrorCode.BadRequest, "clans/edit-member-popup/unable-to-kick-online-tournament-message");
        if (Now < user.ClanKickTimeStamp)
            throw new Refused(ErrorCode.BadRequest, "refused/clan-kick-cooldown");
        user.ClanKickTimeStamp = Now.AddMinutes(GameData.GameConfig.KickOutClanCooldown);
        var result = Remove(target, actor, new KickEvent { KickedPlayerID = targetID, KickedName = target.Member.PlayerName });
        Push(target.Account, LeaveClanResult.KickedEvent, result);
        // The event misses a player who is away or has just lost the connection. The clan's id would make the mail an invitation.
        if (!target.Account.IsResident)
            SendMail(target.Account, new PlayerInboxItem
            {
                Tag = InboxTag.Clan, Message = "clans/kick/inbox-message",
                SenderPlayerName = actor.Member.PlayerName, SenderClanName = actor.Clan.Data.Name,
            });
    }

    void CheckMayShrink(StoredClan clan)
    {
        if (!clan.Data.CanReduceMemberCount(clan.Members.Count, GameData))
            throw new Refused(ErrorCode.CannotKick, "clans/edit-member-popup/unable-to-kick-minimum-message");
    }

    LeaveClanResult Remove(Membership leaver, Membership actor, ChatEvent record)
    {
        var (player, clan, member) = leaver;
        var card = Feature<Donations>().HandOver(leaver);
        Feature<Challenges>().Cancel(leaver);
        Clans.Announce(actor, record);
        Feature<ChatRooms>().Remove(player.ID);
        clan.Members.Remove(member);
        Clans.UpdateStrength(clan);
        player.Data.User.ClanID = "";
        player.Data.User.LeaveClanTimeStamp = Now;
        if (!player.IsResident)
            Report(player, new ClanLeft(clan.ID));
        return new() { User = player.Data.User, ClaimedCard = card };
    }
}
