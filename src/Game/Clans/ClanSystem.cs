using Quenvar.Notifications;

namespace Quenvar.Lirra.Clans;

/// <summary>The entry point to clans: loads and holds the player's clan, and takes the player into a clan and out of it.</summary>
public sealed class ClanSystem : GameFeature<ClanSystem>
{
    /// <summary>The callbacks that wait for the running load.</summary>
    Action<bool>? loaded;

    /// <summary>Null without a clan, and until it has been loaded.</summary>
    public PlayerClan? PlayerClan { get; private set; }

    /// <summary><see cref="PlayerClan"/> has been loaded: after a join, and shortly after sign-in.</summary>
    public Signal PlayerJoined { get; } = new();

    public Signal PlayerLeft { get; } = new();

    static LirraUser Profile => CurrentPlayer.Profile;

    protected override void OnSignedIn()
    {
        Listen<JoinedClanEvent>(JoinedClanEvent.ActionName, OnAccepted);
        Listen<DeclinedClanEvent>(DeclinedClanEvent.ActionName, declined =>
        {
            ClanNotifications.Declined(declined.ClanName);
            CurrentPlayer.Data.ClanJoinRequests.Remove(declined.ClanId);
        });
        Listen<LeaveClanResult>(LeaveClanResult.KickedEvent, _ => OnKicked());
        foreach (var action in ChatEvent.EventActionMap.Keys)
            Listen<ChatEvent>(action, record => PlayerClan?.Chat.Receive(record), ConnectionType.ChatServer);
        Listen<MatchmakingData>(MatchmakingData.ActionName, match => PlayerClan?.FriendlyMatch.OnMatchFound(match));
        AddLocation(GameLocation.ClanInfo, ClanDialog.Show);
        AddLocation(GameLocation.CardDonation, _ => ClanDialog.ShowCardDonationTab());
        AddReminders(GetReminders);
        Follow(() => PlayerClan?.UpdateOwnMember(), CurrentPlayer.Data.UserDataChanged);
        if (Profile.ClanID != "")
            JoinClan();
    }

    protected override void OnFrame() => PlayerClan?.FriendlyMatch.Update();

    void OnAccepted(JoinedClanEvent joined)
    {
        SetClanID(joined.MemberData.ClanID);
        JoinClan(isLoaded =>
        {
            if (!isLoaded)
                return;
            ClanNotifications.Accepted(PlayerClan!.Data.Name);
            if (DialogManager.HasInstance && DialogManager.Instance.GetTopDialog() is ClanLirraDialog)
                ClanDialog.ShowOnJoin();
        });
    }

    /// <summary>Loads the clan of which the server has made the player a member. A second call joins the load that is on its way.</summary>
    public void JoinClan(Action<bool>? callback = null)
    {
        if (PlayerClan != null)
        {
            callback?.Invoke(true);
            return;
        }
        var isLoading = loaded != null;
        loaded += callback ?? (_ => { });
        if (!isLoading)
            CurrentPlayer.Send(new GetPlayerClan(), OnLoaded);
    }

    void OnLoaded(Response<GetPlayerClanResponse> response)
    {
        if (response.IsSuccess)
        {
            PlayerClan = new(response.ModelData);
            CurrentPlayer.Data.ClanJoinRequests.Replace(CurrentPlayer.Data.DeclinedClanJoinRequests);
            SetClanID(PlayerClan.Data.ID);
            PlayerJoined.Raise();
        }
        else if (response.StatusCode == ErrorCode.NotFound)
            SetClanID("");
        var waiting = loaded;
        loaded = null;
        waiting?.Invoke(response.IsSuccess);
    }

    /// <summary>True when the player may create or join a clan now; otherwise the reason is shown.</summary>
    public static bool CheckCreateAndJoinClanCommonConditions()
    {
        var wait = Profile.GetJoinClanTime(GameData.Current) - BackendService.Instance.ServerDateTime;
        if (Profile.ClanID != "")
            ClanPopups.ShowCannotJoin("clans/common/error/join-clan-leave-first".Get());
        else if (!CurrentPlayer.IsReadyForClanActivity)
            DisplayNotReadyForClanActivity();
        else if (wait > TimeSpan.Zero)
            ClanPopups.ShowCannotJoin("clans/common/error/join-clan-cooldown".Format(ClanPopups.FormatCooldown(wait)));
        else
            return true;
        return false;
    }

    /// <summary>The same for a clan that requires a rating.</summary>
    public static bool CheckJoinConditions(long requiredRating)
    {
        if (!CheckCreateAndJoinClanCommonConditions())
            return false;
        if (Profile.PVPRating >= requiredRating)
            return true;
        ClanPopups.ShowCannotJoin("clans/common/error/not-enough-rating-to-join".Get());
        return false;
    }

    public static void DisplayNotReadyForClanActivity() => LirraDialogHelper.ShowMessage(
        "clans/common/error/not-enough-level-to-participate-in-clan-activity/title".Get(),
        "clans/common/error/not-enough-level-to-participate-in-clan-activity/message"
            .Format(GameData.Current.GameConfigLive.ClanUnlockLevel));

    /// <summary>Pays for a new clan and shows it.</summary>
    public void CreateClan(ClanCreate request)
    {
        var softCurrency = Profile.SoftCurrency;
        this.Ask(request, reply =>
        {
            ClanDialog.ShowOnJoin();
            LirraAnalyticsClan.Instance.LogClanCreated(reply.Clan, softCurrency, GameData.Current.GameConfigLive.CreateClanPriceSoft);
        }, explain: response => ClanPopups.ShowError(response.StatusCode == ErrorCode.DuplicateClanName
            ? "clans/creation-dialog/error-message-duplicate-name" : "clans/creation-dialog/error-message"));
    }

    /// <summary>Joins an open clan and shows it, or applies to another one.</summary>
    public void RequestToJoin(string clanID, string clanName) => this.Ask(new JoinClanRequest(clanID), reply =>
    {
        if (reply.Status == JoinClanRequestResult.Joined)
        {
            SetClanID(clanID);
            ClanDialog.ShowOnJoin();
            return;
        }
        if (reply.Status != JoinClanRequestResult.Sent)
        {
            LirraDialogHelper.Explain("clans/common/error/unable-to-join-clan", "refused/general");
            return;
        }
        CurrentPlayer.Data.ClanJoinRequests.Put(new PlayerClanJoinRequest
        {
            PlayerID = Profile.PlayerId, ClanID = clanID, ClanName = clanName, RequestStatus = JoinRequestStatus.Sent,
        });
        LirraAnalyticsClan.Instance.LogJoinClanRequested(clanID);
    }, explain: response => LirraDialogHelper.Explain("clans/common/error/unable-to-join-clan", response));

    public static bool HasActiveRequestToJoin(string clanID) =>
        CurrentPlayer.Data.ClanJoinRequests.Find(clanID) is { RequestStatus: JoinRequestStatus.Sent };

    public void LeaveClan()
    {
        if (PlayerClan is not { } clan)
            return;
        var isLastMember = clan.Members.Count == 1;
        this.Ask(new LeaveClanRequest(), _ =>
        {
            clan.RemoveOwnMember();
            DestroyPlayerClan();
            LirraAnalyticsClan.Instance.LogLeaveClan(clan.Data.ID);
            if (isLastMember)
                LirraAnalyticsClan.Instance.LogClanDeleted(clan.Data.ID);
        });
    }

    /// <summary>The chat's record and the pushed profile both lead here, in either order.</summary>
    internal void OnKicked()
    {
        if (PlayerClan == null)
            return;
        ClanNotifications.Kicked(PlayerClan.Data.Name);
        ClanLirraDialog.CloseAllClanDialogs();
        DestroyPlayerClan();
    }

    void DestroyPlayerClan()
    {
        if (PlayerClan == null)
            return;
        PlayerClan.Chat.Disconnect();
        PlayerClan = null;
        SetClanID("");
        PlayerLeft.Raise();
    }

    /// <summary>Set as soon as the server has admitted the player, so that the clan button repeats a load that fails.</summary>
    static void SetClanID(string clanID)
    {
        Profile.ClanID = clanID;
        CurrentPlayer.UpdatePlayerProfile(Profile);
    }

    IEnumerable<LocalNotificationData> GetReminders()
    {
        var now = BackendService.Instance.ServerDateTime;
        if (PlayerClan?.GetCurrentPlayerClanMember() is { } member && member.HasRequestCardInProgress(now))
            yield return new("local-notification/clan/donation-request/expired/header".Get(),
                "local-notification/clan/donation-request/expired/body".Get(),
                DateTime.UtcNow + (member.GetRequestCardExpireTimeStamp() - now), GameLocation.CardDonation.Value);
    }
}
