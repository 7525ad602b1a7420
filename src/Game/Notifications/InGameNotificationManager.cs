using Quenvar.Collections;
using Quenvar.Engine;

namespace Quenvar.Lirra.Notifications;

/// <summary>Shows banners over whatever is open, one at a time; scheduled ones wait for their hour on the server's clock.</summary>
public sealed class InGameNotificationManager : MonoSingleton<InGameNotificationManager>
{
    readonly Collections.PriorityQueue<InGameNotification, InGameNotificationPriority> queue = new();
    readonly List<InGameNotification> scheduled = [];
    bool isHidden;

    public InGameNotificationItem? CurrentDisplayingItem { get; private set; }
    public bool HasNotificationInQueue => queue.Count > 0;

    public void EnqueueNotification(InGameNotification notification) => queue.Enqueue(notification, notification.Priority);

    public void ScheduleNotification(params IEnumerable<InGameNotification> notifications) => scheduled.AddRange(notifications);

    public void CancelScheduleNotificationByType(InGameNotificationType type) => scheduled.RemoveAll(one => one.Type == type);

    /// <summary>Nothing new comes over a fight; it waits until the fight is over.</summary>
    public void HideAllNotifications(bool hide) => isHidden = hide;

    protected override void OnWake()
    {
        base.OnWake();
        Object.Add<Canvas>().Order = 250;
    }

    protected override void OnFrame()
    {
        if (scheduled.Count > 0)
        {
            var now = BackendService.Instance.ServerDateTime;
            foreach (var due in scheduled.Where(one => one.ScheduleTime <= now).OrderBy(one => one.ScheduleTime).ToArray())
            {
                scheduled.Remove(due);
                EnqueueNotification(due);
            }
        }
        if (isHidden || queue.Count == 0 || CurrentDisplayingItem is { IsAlive: true })
            return;
        CurrentDisplayingItem = World.Layouts.Build<InGameNotificationItem>(Object);
        CurrentDisplayingItem.Show(queue.Dequeue());
    }
}
