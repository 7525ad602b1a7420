namespace Quenvar.Lirra.Clans;

/// <summary>The player's own clan. The records of its chat keep it up to date.</summary>
public sealed class PlayerClan : Clan
{
    readonly List<JoinRequestEvent> joinRequests = [];

    /// <summary>Records that arrived while a reload is on its way; the reply may be older than they are.</summary>
    List<ChatEvent>? recordsDuringReload;

    /// <summary>Connects the chat.</summary>
    internal PlayerClan(GetPlayerClanResponse reply) : base(reply.Clan)
    {
        Chat = new(this);
        DonationManager = new(this);
        FriendlyMatch = new(this);
        Load(reply);
        Check.That(GetCurrentPlayerClanMember() != null, "Player clan doesn't have local player as member!");
        joinRequests.ForEach(NotifyOfJoinRequest);
    }

    public Chat Chat { get; }
    public DonationManager DonationManager { get; }
    public FriendlyMatch FriendlyMatch { get; }

    /// <summary>The player has left or was kicked; replies and records can still arrive.</summary>
    internal bool IsLeft => ClanSystem.Instance.PlayerClan != this;

    public Signal ClanDataUpdated { get; } = new();

    /// <summary>
    /// A member came or went, or something about a member has changed: role, name, rating, online status or card request.
    /// </summary>
    public Signal MembersUpdated { get; } = new();
    public Signal JoinRequestsUpdated { get; } = new();

    static string PlayerID => CurrentPlayer.Profile.PlayerId;

    public ClanMemberData? GetCurrentPlayerClanMember() => GetMemberByID(PlayerID);

    public override Role? PlayerRole => GetCurrentPlayerClanMember()?.Role;

    /// <summary>The applications, for a player whose role may answer them; else none.</summary>
    public IReadOnlyList<JoinRequestEvent> GetAnswerableJoinRequests() => PlayerRole?.CanAcceptJoinRequest() == true ? joinRequests : [];

    /// <summary>Fetches the clan again in the background, for what no record tells: levels, scores, limits, missed records.</summary>
    public void Reload()
    {
        if (recordsDuringReload != null || IsLeft)
            return;
        var records = recordsDuringReload = [];
        CurrentPlayer.Send(new GetPlayerClan(), response =>
        {
            recordsDuringReload = null;
            if (IsLeft)
                return;
            if (response.StatusCode == ErrorCode.NotFound)
                ClanSystem.Instance.OnKicked();
            if (!response.IsSuccess)
                return;
            Load(response.ModelData);
            records.ForEach(Apply);
            ClanDataUpdated.Raise();
            MembersUpdated.Raise();
            JoinRequestsUpdated.Raise();
        });
    }

    void Load(GetPlayerClanResponse reply)
    {
        Data = reply.Clan;
        MemberList.Clear();
        MemberList.AddRange(reply.Clan.MembersData);
        GetCurrentPlayerClanMember()?.Online = true;
        var history = ChatHistory.Read(reply);
        joinRequests.Clear();
        joinRequests.AddRange(history.OfType<JoinRequestEvent>().Where(request => GetMemberByID(request.OwnerID) == null));
        Chat.AddHistory(history);
        FriendlyMatch.SetPendingRequest(reply.FriendlyMatchEvent);
    }

    public void Edit(ClanEdit request, Action saved) => Ask(request, reply =>
    {
        SetData(reply.Clan);
        saved();
    }, explain: _ => ClanPopups.ShowError("clans/edit-dialog/error-message"));

    public void AcceptJoinRequest(JoinRequestEvent request) => Ask(new AcceptClanRequest(Data.ID, request.OwnerID), reply =>
    {
        if (reply.Clan.MembersData.FirstOrDefault(member => member.PlayerID == request.OwnerID) is { } newMember)
            Put(newMember);
        Settle(request);
        LirraAnalyticsClan.Instance.LogJoinClanAccepted(this, request);
    }, explain: response => LirraDialogHelper.Explain("clans/accept-join-request/error-title", response));

    public void DeclineJoinRequest(JoinRequestEvent request) => Ask(new DeclineClanRequest(request.OwnerID), _ =>
    {
        Settle(request);
        LirraAnalyticsClan.Instance.LogJoinClanRejected(this, request);
    }, explain: _ => LirraDialogHelper.Explain("clans/decline-join-request/error-title", "clans/decline-join-request/error-message"));

    void Settle(JoinRequestEvent request)
    {
        ResetJoinRequest(request.OwnerID);
        RemoveChatEventFromHistory(request);
    }

    public void ChangeMemberRole(ClanMemberData target, Role newRole)
    {
        var oldRole = target.Role;
        Ask(new ChangeMemberRoleRequest(target.PlayerID, newRole), reply =>
        {
            Put(reply.ClanMembers);
            LirraAnalyticsClan.Instance.LogRoleChanged(this, oldRole, newRole, target.PlayerID);
        }, explain: ExplainMinimum);
    }

    public void KickPlayer(string targetID) => Ask(new KickMemberRequest(targetID), reply =>
    {
        Remove(reply.KickUser.PlayerID);
        CurrentPlayer.Profile.ClanKickTimeStamp = reply.NextKickTime;
        LirraAnalyticsClan.Instance.LogGetKicked(Data.ID, targetID);
    }, explain: ExplainMinimum);

    /// <summary>
    /// Asks through the clan system, so that the reply is applied even if the screen has closed. A failure reloads the
    /// clan, because the usual cause is a record that was missed.
    /// </summary>
    void Ask<T>(GameRequest<T> request, Action<T> succeeded, Func<Response, bool> explain) where T : class =>
        ClanSystem.Instance.Ask(request, succeeded, Reload, explain: explain);

    static bool ExplainMinimum(Response response) => response.StatusCode == ErrorCode.CannotKick && ClanPopups.ShowCannotKick();

    void RemoveChatEventFromHistory(ChatEvent record) => CurrentPlayer.Send(new RemoveActivityMessage(Data.ID, record.MessageID ?? ""));

    /// <summary>Takes in a live record of the chat.</summary>
    internal void OnChatMessage(ChatEvent record)
    {
        ErrorReports.LirraErrorTrackerHelper.SetKeyValue("chatEventInfo", $"messageID: {record.MessageID}, eventType: {record.EventType}");
        recordsDuringReload?.Add(record);
        switch (record)
        {
            case KickEvent kick when kick.KickedPlayerID == PlayerID:
                ClanSystem.Instance.OnKicked();
                return;
            case JoinRequestEvent request when !joinRequests.Exists(known => known.OwnerID == request.OwnerID):
                NotifyOfJoinRequest(request);
                break;
            case ChangedMemberRoleEvent change when change.ChangedPlayerID == PlayerID:
                ClanNotifications.RoleChanged(change);
                break;
            case DonationReceivedEvent donation when donation.RequesterID == PlayerID:
                ClanNotifications.Donated(donation.DonorName);
                break;
            case DeclinedEvent:
                RemoveChatEventFromHistory(record);
                break;
        }
        Apply(record);
    }

    void NotifyOfJoinRequest(JoinRequestEvent request)
    {
        if (GetCurrentPlayerClanMember()?.Role.CanAcceptJoinRequest() == true)
            ClanNotifications.Applied(request);
    }

    /// <summary>
    /// Changes the clan as a record says. Replies and records travel on two connections, so a record may repeat what is known.
    /// </summary>
    void Apply(ChatEvent record)
    {
        FriendlyMatch.OnChatMessage(record);
        switch (record)
        {
            case JoinRequestEvent request:
                joinRequests.RemoveAll(known => known.OwnerID == request.OwnerID);
                joinRequests.Add(request);
                JoinRequestsUpdated.Raise();
                break;
            case JoinedEvent joined:
                Put(joined.ClanMemberData);
                ResetJoinRequest(joined.OwnerID);
                break;
            case DeclinedEvent declined:
                ResetJoinRequest(declined.DeclinedPlayerID);
                break;
            case CancelEvent:
                ResetJoinRequest(record.OwnerID);
                break;
            case LeftEvent:
                Remove(record.OwnerID);
                break;
            case KickEvent kick:
                Remove(kick.KickedPlayerID);
                break;
            case EditEvent edit:
                SetData(edit.ClanData);
                break;
            case TournamentRegisterEvent registered:
                SetData(Data with { TournamentID = registered.TournamentID, ForceEndedTournamentID = "" });
                break;
            case TournamentUnregisterEvent unregistered when unregistered.TournamentID == Data.TournamentID:
                SetData(Data with { TournamentID = "", ForceEndedTournamentID = unregistered.TournamentID });
                break;
            default:
                ApplyToMember(record);
                break;
        }
    }

    void ApplyToMember(ChatEvent record)
    {
        var memberID = record switch
        {
            ChangedMemberRoleEvent changed => changed.ChangedPlayerID,
            DonationReceivedEvent donation => donation.RequesterID,
            _ => record.OwnerID,
        };
        Func<ClanMemberData, ClanMemberData>? change = record switch
        {
            OnlineEvent => member => member with { Online = true },
            OfflineEvent => member => member with { Online = false, ActiveTimeStamp = record.Time },
            ChangedMemberRoleEvent changed => member => member with { Role = changed.Role },
            ChangedNameEvent renamed => member => member with { PlayerName = renamed.NewName },
            UpdatePVPRatingEvent rated => member => member with { PvpRating = rated.UpdatedPVPRating },
            DonationRequestEvent asked => member => member with
            {
                RequestCardTimeStamp = asked.Time,
                DonationRequest = new() { GameDataCardID = asked.CardID, CardRequestAmount = asked.Amount },
            },
            DonationReceivedEvent donation =>
                member => member with { DonationRequest = member.DonationRequest with { ReceivedCards = donation.ReceivedCards } },
            DonationClaimEvent => member => member with { DonationRequest = new() },
            _ => null,
        };
        if (change != null && GetMemberByID(memberID) is { } member)
            Put(change(member));
        else if (change != null && record is not OfflineEvent)
            ReportUnknownMember(record, memberID);
    }

    void ReportUnknownMember(ChatEvent record, string memberID)
    {
        ErrorReports.LirraErrorTrackerHelper.SetKeyValue("chatEventInfo",
            $"messageID: {record.MessageID}, eventType: {record.EventType}, member id : {memberID}, clan id : {Data.ID}");
        Check.That(false, "ChatEvent : Target clan member should not be null.");
    }

    /// <summary>The player's own changes come from the profile, because the chat drops the records that the player caused.</summary>
    internal void UpdateOwnMember()
    {
        var profile = CurrentPlayer.Profile;
        if (GetCurrentPlayerClanMember() is { } member
            && member with { PlayerName = profile.Name, PlayerLevel = profile.Level, PvpRating = profile.PVPRating } is var changed
            && changed != member)
            Put(changed);
    }

    /// <summary>Adds members, or replaces their records.</summary>
    internal void Put(params IEnumerable<ClanMemberData> records)
    {
        foreach (var record in records)
        {
            record.Online |= record.PlayerID == PlayerID;
            if (MemberList.FindIndex(member => member.PlayerID == record.PlayerID) is >= 0 and var index)
                MemberList[index] = record;
            else
                MemberList.Add(record);
        }
        MembersUpdated.Raise();
    }

    /// <summary>The chat drops the player's own records, also the one that names the next leader.</summary>
    internal void RemoveOwnMember()
    {
        if (PlayerRole == Role.Leader && ClanRules.FindHeir(MemberList, PlayerID) is { } heir)
            heir.Role = Role.Leader;
        Remove(PlayerID);
    }

    void Remove(string playerID)
    {
        if (MemberList.RemoveAll(member => member.PlayerID == playerID) > 0)
            MembersUpdated.Raise();
    }

    void SetData(ClanData data)
    {
        Data = data;
        ClanDataUpdated.Raise();
    }

    void ResetJoinRequest(string applicantID)
    {
        if (joinRequests.RemoveAll(request => request.OwnerID == applicantID) > 0)
            JoinRequestsUpdated.Raise();
    }
}
