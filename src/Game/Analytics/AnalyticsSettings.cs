using System.Text.Json.Serialization;

namespace Quenvar.Lirra.Analytics;

[JsonConverter(typeof(JsonStringEnumConverter<AnalyticsEnvironment>))]
public enum AnalyticsEnvironment { Development, Production }

/// <summary>The files that take the events, and what each of their lines is stamped with.</summary>
sealed record AnalyticsSettings(AnalyticsEnvironment Environment, bool UseServerTime, string EngagementFile, string AttributionFile)
{
    public DateTime GetTime() => UseServerTime ? BackendService.Instance.ServerDateTime : DateTime.UtcNow;
}
