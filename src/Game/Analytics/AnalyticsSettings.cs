using System.Text.Json.Serialization;
using System.Xml.Linq;

namespace Quenvar.Lirra.Analytics;

[JsonConverter(typeof(JsonStringEnumConverter<AnalyticsEnvironment>))]
public enum AnalyticsEnvironment { Development, Production }

/// <summary>The files that take the events, and what each of their lines is stamped with.</summary>
/// <param name="EngagementConfig">Names the engagement back end's own configuration; a region may name another.</param>
sealed record AnalyticsSettings(
    AnalyticsEnvironment Environment, bool UseServerTime, string AttributionFile, string EngagementConfig = "engagement_configuration")
{
    public string EngagementFile => XElement.Load(ContentFiles.PathOf($"Config/{EngagementConfig}.xml")).Element("file")!.Value;

    public DateTime GetTime() => UseServerTime ? BackendService.Instance.ServerDateTime : DateTime.UtcNow;
}
