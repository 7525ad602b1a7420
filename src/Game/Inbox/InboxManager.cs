namespace Quenvar.Lirra.Inbox;

/// <summary>Keeps the player's inbox current. Its changes are announced by <see cref="InboxUpdated"/>.</summary>
public sealed class InboxManager : GameFeature<InboxManager>
{
    public static Signal InboxUpdated => CurrentPlayer.Data.Inbox.Changed;

    /// <summary>The messages that have not expired, the next to expire first.</summary>
    public static List<PlayerInboxItem> GetAvailable() =>
        [.. CurrentPlayer.Data.Inbox.Where(message => message.IsAvailable()).OrderBy(message => message.EndDate)];

    /// <summary>Runs <paramref name="refresh"/> now, after every change of the inbox, and whenever a message expires.</summary>
    public static IDisposable Watch(SceneObject owner, Action refresh)
    {
        var timer = owner.Add<CountdownTimer>();
        timer.TimerFinished += Update;
        Update();
        return InboxUpdated.Listen(Update);

        void Update()
        {
            refresh();
            if (GetAvailable() is [var next, ..])
                timer.StartCountdown(next.EndDate);
        }
    }

    protected override void OnSignedIn()
    {
        Listen<InboxMessageEvent>(InboxMessageEvent.ActionName, pushed => CurrentPlayer.Data.Inbox.Put(pushed.AddedMessage));
        Listen<NoData>(InboxMessageEvent.RefreshActionName, _ => FetchMessages());
        AddLocation(GameLocation.Inbox, _ => LirraDialogHelper.ShowUniqueDialog<InboxDialog>());
        Follow(LirraAnalyticsInbox.Instance.LogGetNewInboxAnalyticEvents, InboxUpdated);
        LirraAnalyticsInbox.Instance.LogGetNewInboxAnalyticEvents();
    }

    public static void FetchMessages() => CurrentPlayer.Send(new InboxFetchRequest(), response =>
    {
        if (!response.IsSuccess)
            EngineLog.Warning($"Fetching inbox messages failed: {response.ExceptionMessage}");
    });
}

public sealed class InboxButton : MenuButton
{
    public override int GetNotificationCount() => InboxManager.GetAvailable().Count;

    protected override void OnWake()
    {
        base.OnWake();
        Keep(InboxManager.Watch(Object, Refresh));
    }

    protected override void OnClicked() => DialogManager.Show<InboxDialog>().BeginVisit(GetNotificationCount() > 0);
}
