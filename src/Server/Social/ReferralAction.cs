namespace Quenvar.Lirra.Server;

/// <summary>Links a code that a player gives to friends to that player.</summary>
[Stored("referral_code")]
sealed record ReferralCode([property: JsonPropertyName("player_id")] string PlayerID)
{
    /// <summary>A new code, without letters and digits that look alike.</summary>
    public static string Make(Documents documents, string playerID)
    {
        string code;
        do
            code = RandomUtils.GetRandomString(8, "ABCDEFGHJKLMNPQRSTUVWXYZ23456789");
        while (documents.Find<ReferralCode>(code) != null);
        documents.Add(code, new ReferralCode(playerID));
        return code;
    }
}

/// <summary>Both sides find their rewards in the inbox. A resident who invites gets nothing.</summary>
sealed class ReferralAction : GameAction<ReferralUserRequest, PlayerResponse>
{
    protected override PlayerResponse Answer(ReferralUserRequest request, Account player)
    {
        var user = player.Data.User;
        var config = GameData.GameConfigLive;
        if (!user.IsSocialLoggedIn())
            throw new Refused(ErrorCode.BadRequest, "user-info/dialog/login-is-required/message");
        if (!user.CanSubmitReferralCode(GameData, Now))
            throw new Refused((ErrorCode)ReferralUserRequest.TooLate, "referral-code/popup/invalid-time-message");
        if (FindOwner(request.ReferralCode.Trim().ToUpperInvariant()) is not { } inviter || inviter == player)
            throw new Refused((ErrorCode)ReferralUserRequest.UnknownCode, "referral-code/popup/invalid-code-message");

        user.ReferralInviter = inviter.ID;
        Send(player, config.ReferralRewards, "referral-code/popup/enter-code-success-message");
        if (!inviter.IsResident && inviter.Data.User.ReferralInviteeIDs.Length < config.ReferralInviteLimit)
        {
            inviter.Data.User.ReferralInviteeIDs = [.. inviter.Data.User.ReferralInviteeIDs, player.ID];
            Push(inviter, ReferralUserRequest.InviteeEvent, new PlayerResponse { User = inviter.Data.User });
            Send(inviter, config.ReferralInviterRewards, "user-info/dialog/referral-code/inviting-reward-received");
        }
        return new() { User = user };
    }

    Account? FindOwner(string code)
    {
        var ownerID = Documents.Find<ReferralCode>(code)?.PlayerID
            ?? Feature<Residents>().All.FirstOrDefault(resident => resident.ReferralCode == code)?.ID;
        return ownerID == null ? null : Documents.Find<Account>(ownerID);
    }

    void Send(Account player, RewardData[] rewards, string text) =>
        SendMail(player, new PlayerInboxItem { Tag = InboxTag.Referral, Message = text, Rewards = rewards });
}
