namespace Quenvar.Lirra.Notifications;

/// <summary>
/// Shows notifications over whatever is open: one banner, whose content changes until none is left. Scheduled ones wait for their time on
/// the server's clock.
/// </summary>
public sealed class InGameNotificationManager : MonoSingleton<InGameNotificationManager>
{
    readonly List<InGameNotification> queue = [];
    readonly Collections.PriorityQueue<InGameNotification, DateTime> scheduled = new();
    bool isHidden;

    public InGameNotificationItem? CurrentDisplayingItem { get; private set; }
    public bool HasNotificationInQueue => queue.Count > 0;

    /// <summary>One that continues the progress of a waiting one takes its place, so that several fights announce a quest once.</summary>
    public void EnqueueNotification(InGameNotification notification)
    {
        if (notification.Progress is { } progress
            && queue.Find(one => one.Title == notification.Title && one.Progress?.After == progress.Before) is { } waiting)
        {
            queue.Remove(waiting);
            notification = notification with
            {
                Progress = progress with { Before = waiting.Progress!.Before }, Afterwards = notification.Afterwards ?? waiting.Afterwards,
            };
        }
        queue.Add(notification);
    }

    public void ScheduleNotification(params IEnumerable<InGameNotification> notifications)
    {
        foreach (var notification in notifications)
            scheduled.Enqueue(notification, notification.ScheduleTime);
    }

    public void CancelScheduleNotificationByType(InGameNotificationType type)
    {
        foreach (var notification in scheduled.Where(one => one.Type == type))
            scheduled.Remove(notification);
    }

    /// <summary>While hidden, new banners wait. A queue that is already being shown runs to its end.</summary>
    public void HideAllNotifications(bool hide) => isHidden = hide;

    protected override void OnWake()
    {
        base.OnWake();
        Object.Add<Canvas>().Order = 250;
    }

    protected override void OnFrame()
    {
        while (scheduled.Count > 0 && scheduled.First.ScheduleTime <= BackendService.Instance.ServerDateTime)
            EnqueueNotification(scheduled.Dequeue());
        if (CurrentDisplayingItem is { IsAlive: true })
            return;
        CurrentDisplayingItem = null;
        if (isHidden || TakeNext() is not { } next)
            return;
        CurrentDisplayingItem = World.Layouts.Build<InGameNotificationItem>(Object);
        CurrentDisplayingItem.Show(next, TakeNext);
    }

    InGameNotification? TakeNext()
    {
        // The reply behind a loading overlay may open a dialog that hides banners.
        if (!Tutorial.TutorialManager.IsScreenAtRest || DialogManager.Instance.GetTopDialog() is LirraDialog { HoldsNotifications: true })
            return null;
        queue.RemoveAll(notification => notification.IsOutdated?.Invoke() == true);
        var next = queue.Where(CanShow).MinBy(notification => notification.Priority);
        if (next != null)
            queue.Remove(next);
        return next;
    }

    /// <summary>The player's own progress would distract from a tutorial set, and waits for its end.</summary>
    static bool CanShow(InGameNotification notification) => !Tutorial.TutorialManager.Instance.IsBusy
        || notification.Type is InGameNotificationType.Clan or InGameNotificationType.Tournament;
}
