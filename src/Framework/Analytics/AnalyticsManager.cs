namespace Quenvar.Analytics;

/// <summary>The kinds of back ends. A combination names all those that an event is meant for.</summary>
[Flags]
public enum AnalyticsType
{
    None = 0, InstallSource = 1, EngineAnalytics = 2, Engagement = 4, Attribution = 8, OfferWall = 16, Usage = 32, All = -1,
}

/// <summary>Adapts events to the format of one back end.</summary>
public abstract class AnalyticsBase(AnalyticsType type)
{
    public AnalyticsType Type => type;

    public virtual void SetUserAttribute(string userID) { }
    public abstract void LogEvent(string eventName, IReadOnlyDictionary<string, object>? eventData);
}

/// <summary>Hands every event to the back ends that it is meant for, in the order in which they were added.</summary>
public sealed class AnalyticsManager : Singleton<AnalyticsManager>
{
    readonly OrderedDictionary<AnalyticsType, AnalyticsBase> analytics = [];
    Func<string, AnalyticsType> filter = _ => AnalyticsType.All;

    public void AddAnalytics(AnalyticsBase backEnd) => analytics.Add(backEnd.Type, backEnd);

    public T? GetAnalytics<T>() where T : AnalyticsBase => analytics.Values.OfType<T>().FirstOrDefault();

    /// <param name="getGroups">Returns the back ends that get an event, by its name.</param>
    public void SetGroupFilter(Func<string, AnalyticsType> getGroups) => filter = getGroups;

    public void SetUserAttribute(string userID)
    {
        foreach (var backEnd in analytics.Values)
            backEnd.SetUserAttribute(userID);
    }

    /// <summary>An exception of one back end reaches the caller, and the later back ends do not get the event.</summary>
    public void LogEvent(string eventName, IReadOnlyDictionary<string, object>? eventData)
    {
        if (QVLogger.GetAcceptableLogLevel() == LogLevel.Verbose)
            QVLogger.Log(LogLevel.Verbose, LogChannel.Analytics, $"{eventName} {eventData?.GetPrettyString()}");
        var groups = filter(eventName);
        foreach (var backEnd in analytics.Values.Where(backEnd => groups.HasFlag(backEnd.Type)))
            backEnd.LogEvent(eventName, eventData);
    }
}
