/*
 * Filters the game's events down to those with an entry in the token table and records them in the
 * attribution file. LogEvent first settles the name to look up, then adds the price if the event
 * is a purchase; an event without a token is dropped silently.
 */
using Quenvar.Analytics;

namespace Quenvar.Lirra.Analytics;

/// <summary>Records the few events that attribution counts, each with its token.</summary>
sealed class LirraAttributionSDK(AnalyticsSettings settings) : AnalyticsBase(AnalyticsType.Attribution)
{
    static readonly Dictionary<string, string> eventTokenDict = new()
    {
        ["transaction"] = "k7r2xm", ["finishedCharacterCreation"] = "p4n9tw", ["logIn"] = "x6k1ma",
        ["levelUp2"] = "h3v8qa", ["levelUp3"] = "r6z1ub", ["levelUp4"] = "c9m4je", ["levelUp5"] = "t2x7lo", ["levelUp10"] = "g8d3vs",
        ["levelUp15"] = "n1q6ry", ["levelUp20"] = "u5h2kc", ["levelUp25"] = "e7w4pz", ["levelUp30"] = "j3b9dt",
    };

    readonly LocalAnalytics backEnd = new(settings.AttributionFile, MakeRecord(default, settings.Environment, "", "", null, null));

    public override void LogEvent(string eventName, IReadOnlyDictionary<string, object>? eventData)
    {
        // A level becomes part of the name: userLevel 5 gives levelUp5, which has a token, while 6
        // gives levelUp6, which has none and is dropped. The value must be a boxed int.
        var name = eventName == "levelUp" ? $"levelUp{(int)eventData!["userLevel"]}" : eventName;
        if (!eventTokenDict.TryGetValue(name, out var token))
            return;
        var (revenue, currency) = name == "transaction" ? (eventData!["realCurrencyCost"], eventData["realCurrencyType"]) : (null, null);
        backEnd.Record(MakeRecord(settings.GetTime(), settings.Environment, name, token, revenue, currency));
    }

    /// <summary>
    /// The parameter names become the property names of the record, so renaming one changes the
    /// record.
    /// </summary>
    static object MakeRecord(
        DateTime time, AnalyticsEnvironment environment, string name, string token, object? revenue, object? currency) =>
        new { time, environment, name, token, revenue, currency };
}
