using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.Clans;

/// <summary>The clan's one pending challenge to a friendly match, and the start of the match that follows from it.</summary>
public sealed class FriendlyMatch(PlayerClan clan)
{
    /// <summary>
    /// The relay region of the latest challenge. It outlives the challenge, because the match is announced after its end.
    /// </summary>
    string region = "";

    /// <summary>Its owner is the challenger.</summary>
    public FriendlyMatchEvent? PendingRequest { get; private set; }

    /// <summary>When the pending request lapses, by the server's clock.</summary>
    public DateTime ExpirationDate { get; private set; }

    /// <summary>A friendly match has started since the clan screen was last opened.</summary>
    public bool PlayedFriendlyMatch { get; set; }

    /// <summary><see cref="PendingRequest"/> has come or gone.</summary>
    public Signal Changed { get; } = new();

    public bool HasOwnPendingRequest => PendingRequest?.IsSentByCurrentPlayer() == true;

    static LirraUser Profile => CurrentPlayer.Profile;
    static int PresetID => CurrentPlayer.PresetManager.ActivePreset.ID;

    public TimeSpan GetRemainingTime() => ExpirationDate - BackendService.Instance.ServerDateTime;

    /// <summary>The preset is saved first, as on accepting: the server builds both fighters before any battle flow starts.</summary>
    public void RequestMatch()
    {
        if (!PresetDialogHelper.SaveValidBattlePreset())
            return;
        var request = new SendFriendlySparringRequest(PresetID, BattleController.Instance.Relay.Region);
        ClanSystem.Instance.Ask(request, reply =>
        {
            SetPendingRequest(new()
            {
                OwnerID = Profile.PlayerId, OwnerName = Profile.Name, RemainingTime = reply.RequestRemainingTime, Region = request.Region,
            });
            LirraAnalyticsClan.Instance.LogFriendlyMatchRequested(clan.Data.ID);
        }, clan.Reload);
    }

    public void AcceptFriendlyMatchRequest()
    {
        if (PendingRequest is not { } challenge || !PresetDialogHelper.SaveValidBattlePreset())
            return;
        ClanSystem.Instance.Ask(new AcceptFriendlySparringRequest(PresetID), reply =>
        {
            Drop(challenge);
            if (reply.Accepted)
                LirraAnalyticsClan.Instance.LogFriendlyMatchAccepted(clan.Data.ID, challenge.OwnerID);
            else
                LirraDialogHelper.Explain("clans/friendly-sparring/warning-message-dialog-title",
                    "clans/friendly-sparring/warning-message-dialog-message");
        });
    }

    /// <summary>Withdraws the player's own challenge, if there is one. If somebody has just accepted it, the match still starts.</summary>
    public void CancelRequest()
    {
        if (!HasOwnPendingRequest)
            return;
        SetPendingRequest(null);
        CurrentPlayer.Send(new CancelFriendlySparringRequest(), response =>
        {
            if (response.IsSuccess)
                LirraAnalyticsClan.Instance.LogFriendlyMatchCancelled(clan.Data.ID);
            else
                clan.Reload();
        });
    }

    /// <summary>Drops a challenge that has lapsed. The server sends no record for that.</summary>
    internal void Update()
    {
        if (PendingRequest == null || GetRemainingTime() > TimeSpan.Zero)
            return;
        if (HasOwnPendingRequest)
            LirraAnalyticsClan.Instance.LogFriendlyMatchTimeout(clan.Data.ID);
        SetPendingRequest(null);
    }

    internal void OnChatMessage(ChatEvent record)
    {
        if (record is FriendlyMatchEvent challenge)
            SetPendingRequest(challenge);
        else if (record is AcceptFriendlySparringEvent or CancelFriendlySparringEvent)
            SetPendingRequest(null);
    }

    internal void OnMatchFound(MatchmakingData match)
    {
        if (!match.IsFriendly)
            return;
        match.Region = region == "" ? null : region;
        PlayedFriendlyMatch = true;
        SetPendingRequest(null);
        BattleController.Instance.StartFriendlyMatchFlow(match);
    }

    void Drop(FriendlyMatchEvent challenge)
    {
        if (PendingRequest?.OwnerID == challenge.OwnerID)
            SetPendingRequest(null);
    }

    internal void SetPendingRequest(FriendlyMatchEvent? request)
    {
        PendingRequest = request;
        if (request != null)
        {
            // Only a pushed record has a time of its own.
            var start = request.Timestamp > 0 ? request.Time : BackendService.Instance.ServerDateTime;
            region = request.Region;
            if (request.OwnerName == "")
                request.OwnerName = clan.GetMemberByID(request.OwnerID)?.PlayerName ?? "";
            ExpirationDate = start.AddSeconds(request.RemainingTime);
        }
        Changed.Raise();
    }
}
