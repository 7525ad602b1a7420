namespace Quenvar.Lirra.Server;

sealed class InboxFetchAction : GameAction<InboxFetchRequest, InboxFetchResponse>
{
    protected override InboxFetchResponse Answer(InboxFetchRequest request, Account player) => new() { Messages = [.. player.Data.Inbox] };
}

sealed class InboxClaimAction : GameAction<InboxClaimRequest, InboxClaimResponse>
{
    protected override InboxClaimResponse Answer(InboxClaimRequest request, Account player)
    {
        if (player.Data.Inbox.Remove(request.MessageID) is not [var message] || !message.IsAvailable(Now))
            throw new Refused(ErrorCode.NotFound, "refused/message-gone");
        if (message.Rewards.Length == 0)
            throw new Refused(ErrorCode.BadRequest);
        if (message.HasEquipment() && player.Data.GetInventoryFreeSpace(GameData) <= 0)
            throw new Refused(ErrorCode.BadRequest, "refused/inventory-full");
        return Grant(player, message.Rewards, new InboxClaimResponse { ClaimedMessageID = message.MessageID });
    }
}

sealed class InboxDeleteAction : GameAction<InboxDeleteRequest, InboxDeleteResponse>
{
    protected override InboxDeleteResponse Answer(InboxDeleteRequest request, Account player)
    {
        if (player.Data.Inbox.Remove(request.MessageID) is not [var message])
            throw new Refused(ErrorCode.NotFound, "refused/message-gone");
        return message.Rewards.Length == 0 ? new() { DeletedMessageID = message.MessageID } : throw new Refused(ErrorCode.BadRequest);
    }
}
