using Quenvar.Engine;

namespace Quenvar.Notifications;

/// <summary>A reminder at a time of this machine's clock, in UTC. The data name the place in the game that it opens.</summary>
public sealed record LocalNotificationData(string Title, string Message, DateTime DateTime, string Data = "");

/// <summary>
/// Shows reminders on the desktop while the game runs without the focus; one that falls due while it has the focus is dropped.
/// A feature either schedules and cancels its own, or adds a source that is asked each time the focus goes. A restart drops all.
/// </summary>
public sealed class LocalNotificationService : MonoSingleton<LocalNotificationService>
{
    readonly List<Func<IEnumerable<LocalNotificationData>>> sources = [];
    readonly List<LocalNotificationData> scheduled = [], fromSources = [];

    /// <summary>The player followed a reminder; told with its data.</summary>
    public event Action<string>? LocalNotificationOpened;

    /// <summary>The reminders that are still to come, in the order of their scheduling.</summary>
    public IReadOnlyList<LocalNotificationData> LocalNotificationDataList => scheduled;

    /// <summary>The source's reminders are cancelled when the focus returns.</summary>
    public void Add(Func<IEnumerable<LocalNotificationData>> source) => sources.Add(source);

    /// <summary>The reminders that the sources would schedule if the game lost the focus now.</summary>
    public IEnumerable<LocalNotificationData> AskSources() =>
        sources.SelectMany(source => SafeInvoke.InvokeWithResult<LocalNotificationData[]>(() => [.. source()], []));

    public void ScheduleByData(params IEnumerable<LocalNotificationData> reminders) => scheduled.AddRange([.. reminders.Except(scheduled)]);

    public void ScheduleAtTime(DateTime time, string title, string message, string data = "") =>
        ScheduleByData(new LocalNotificationData(title, message, time.ToUniversalTime(), data));

    public void ScheduleWithDelay(TimeSpan delay, string title, string message, string data = "") =>
        ScheduleAtTime(DateTime.UtcNow + delay, title, message, data);

    /// <summary>One reminder on each of so many days at a local time, beginning with the next time that it comes.</summary>
    public void SchedulePeriodically(int days, TimeSpan timeOfDay, string title, string message, string data = "")
    {
        var first = DateTime.Today.AddDays(DateTime.Now.TimeOfDay > timeOfDay ? 1 : 0) + timeOfDay;
        for (var day = 0; day < days; day++)
            ScheduleAtTime(first.AddDays(day), title, message, data);
    }

    public void CancelLocalNotification(LocalNotificationData reminder) => scheduled.Remove(reminder);

    protected override void OnAppFocus(bool hasFocus)
    {
        fromSources.ForEach(CancelLocalNotification);
        fromSources.Clear();
        if (hasFocus)
            return;
        fromSources.AddRange(AskSources());
        ScheduleByData(fromSources);
    }

    protected override void OnFrame()
    {
        while (scheduled.Find(static reminder => reminder.DateTime <= DateTime.UtcNow) is { } due)
        {
            scheduled.Remove(due);
            if (!World.HasFocus)
                World.Platform.Notify(due.Title, due.Message, () => World.Post(() => Open(due)));
        }
    }

    void Open(LocalNotificationData reminder)
    {
        World.Platform.BringToFront();
        if (reminder.Data != "")
            LocalNotificationOpened?.Invoke(reminder.Data);
    }
}
