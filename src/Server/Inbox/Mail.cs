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
        var excess = inbox.Count(old => old.IsAvailable(Now)) + messages.Count - GameData.GameConfig.InboxMessageLimit;
        string[] dropped =
            [.. inbox.Where(old => old.Rewards.Length == 0).OrderBy(old => old.StartDate).Take(excess).Select(old => old.MessageID)];
        inbox.Remove(dropped);
        foreach (var message in messages)
            inbox.Add(Complete(message, player));

        if (messages is [var only] && dropped.Length == 0)
            Push(player, InboxMessageEvent.ActionName, new InboxMessageEvent { AddedMessage = only });
        else
            Push(player, InboxMessageEvent.RefreshActionName, new NoData());
        Report(player, new MailReceived(messages));
    }

    /// <summary>Removes what has ended. Rewards are kept for another year, hidden, so that no wrong clock can delete them.</summary>
    public void On(Account player, PlayerSignedIn deed) => player.Data.Inbox.Replace(
        [.. player.Data.Inbox.Where(message => message.IsAvailable(message.Rewards.Length > 0 ? Now.AddYears(-1) : Now))]);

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
