namespace Quenvar.Analytics;

/// <summary>Somebody who keeps what a game reports about its use.</summary>
public interface IAnalytics
{
    void SetUser(string userID);
    void LogEvent(string eventName, IReadOnlyDictionary<string, object> eventData);
}

/// <summary>Hands every event to all who keep them; a failing one keeps nothing from the others.</summary>
public sealed class AnalyticsManager : Singleton<AnalyticsManager>
{
    readonly List<IAnalytics> keepers = [];

    public void Add(IAnalytics keeper) => keepers.Add(keeper);

    public void SetUser(string userID) => keepers.ForEach(keeper => SafeInvoke.Invoke(() => keeper.SetUser(userID)));

    public void LogEvent(string eventName, IReadOnlyDictionary<string, object> eventData) =>
        keepers.ForEach(keeper => SafeInvoke.Invoke(() => keeper.LogEvent(eventName, eventData)));

    public override void Clear()
    {
        foreach (var keeper in keepers.OfType<IDisposable>())
            SafeInvoke.Invoke(keeper.Dispose);
        base.Clear();
    }
}
