namespace Quenvar.Lirra.Server;

/// <summary>The only way to put messages into an inbox.</summary>
sealed class Mail : ServerFeature, IListener<PlayerSignedIn>
{
    static readonly TimeSpan defaultLifetime = TimeSpan.FromDays(30);

    /// <summary>
    /// Stores messages and pushes them. Id and start are filled in; so are the end (30 days) and, for one with rewards, the type. Beyond
    /// the inbox limit the oldest messages without a reward are removed.
    /// </summary>
    public void Send(Account player, IReadOnlyList<PlayerInboxItem> messages)
    {
        if (messages.Count == 0)
            return;
        var inbox = player.Data.Inbox;
        string[] dropped = [.. inbox.Where(old => old.Rewards.Length == 0).OrderBy(old => old.StartDate)
            .Take(inbox.Count + messages.Count - GameData.GameConfig.InboxMessageLimit).Select(old => old.MessageID)];
        inbox.Remove(dropped);
        foreach (var message in messages)
            inbox.Add(Complete(message, player));

        if (messages is [var only] && dropped.Length == 0)
            Push(player, InboxMessageEvent.ActionName, new InboxMessageEvent { AddedMessage = only });
        else
            Push(player, InboxMessageEvent.RefreshActionName, new NoData());
        Report(player, new MailReceived(messages));
    }

    /// <summary>Removes what has ended. For a year, rewards are offered again instead, so that no wrong clock can take them.</summary>
    public void On(Account player, PlayerSignedIn deed)
    {
        var inbox = player.Data.Inbox;
        foreach (var message in inbox.Where(old => old.Rewards.Length > 0 && !old.IsAvailable(Now) && old.StartDate > Now.AddYears(-1)))
            message.EndDate = Now + defaultLifetime;
        inbox.Replace([.. inbox.Where(message => message.IsAvailable(Now))]);
    }

    PlayerInboxItem Complete(PlayerInboxItem message, Account player)
    {
        message.MessageID = Guid.NewGuid().ToString("N");
        message.StartDate = Now;
        if (message.EndDate == default)
            message.EndDate = Now + defaultLifetime;
        message.Rewards = [.. GameData.Resolve(message.Rewards, player.Data.User)];
        if (message.Rewards.Length > 0)
            message.Type = InboxItemType.Reward;
        return message;
    }
}
