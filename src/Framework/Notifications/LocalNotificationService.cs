using Quenvar.Engine;

namespace Quenvar.Notifications;

/// <summary>Something to be reminded of, at a time in UTC. The data say where in the game it leads.</summary>
public sealed record LocalNotificationData(string Title, string Message, DateTime DateTime, string Data = "");

/// <summary>
/// Reminds the player while he looks at something else. Whoever has reminders is asked for them when the game loses the
/// focus; when the player comes back, all of them are void.
/// </summary>
public sealed class LocalNotificationService : MonoSingleton<LocalNotificationService>
{
    readonly List<Func<IEnumerable<LocalNotificationData>>> sources = [];
    readonly List<LocalNotificationData> scheduled = [];

    /// <summary>The player followed a reminder; told with its data.</summary>
    public event Action<string>? LocalNotificationOpened;

    /// <summary>Asks this one too, until the game restarts.</summary>
    public void Add(Func<IEnumerable<LocalNotificationData>> source) => sources.Add(source);

    protected override void OnAppFocus(bool hasFocus)
    {
        scheduled.Clear();
        if (!hasFocus)
            scheduled.AddRange(sources.SelectMany(source => SafeInvoke.InvokeWithResult<LocalNotificationData[]>(() => [.. source()], [])));
    }

    protected override void OnFrame()
    {
        if (scheduled.Count == 0)
            return;
        foreach (var due in scheduled.Where(reminder => reminder.DateTime <= DateTime.UtcNow).ToArray())
        {
            scheduled.Remove(due);
            World.Platform.Notify(due.Title, due.Message, () => World.Post(() =>
            {
                if (due.Data != "")
                    LocalNotificationOpened?.Invoke(due.Data);
            }));
        }
    }
}
