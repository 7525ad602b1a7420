/*
 * Records events in the engagement file together with the time, the environment and the user set
 * last. LogEvent works on its own copy of the parameters, because it adds the country to newPlayer
 * and reshapes the price of a transaction.
 */
using Quenvar.Analytics;

namespace Quenvar.Lirra.Analytics;

/// <summary>Writes every event with its parameters into the engagement file.</summary>
sealed class LirraEngagement(AnalyticsSettings settings) : AnalyticsBase(AnalyticsType.Engagement)
{
    /// <summary>
    /// Stays empty until SetUserAttribute is called; events logged before then carry an empty user.
    /// </summary>
    string userID = "";

    public LocalAnalytics BackEnd { get; } =
        new(settings.EngagementFile, MakeRecord(default, settings.Environment, "", "", new() { ["example"] = "" }));

    public override void SetUserAttribute(string userID) => this.userID = userID;

    public override void LogEvent(string eventName, IReadOnlyDictionary<string, object>? eventData)
    {
        // Copied so that the additions below do not reach the caller's dictionary.
        var data = eventData == null ? null : new OrderedDictionary<string, object>(eventData);
        // Without a known location the event is recorded with no country.
        if (eventName == "newPlayer" && QVLocationService.Instance.GeoData is { } place)
            (data ??= []).Add("userCountry", place.CountryCode);
        if (eventName == "transaction")
            TransformIAPParameters(data!);
        BackEnd.Record(MakeRecord(settings.GetTime(), settings.Environment, userID, eventName, data));
    }

    static object MakeRecord(
        DateTime time, AnalyticsEnvironment environment, string user, string name, OrderedDictionary<string, object>? data) =>
        new { time, environment, user, name, data };

    /// <summary>Converts the price to the smallest unit of its currency, such as cents.</summary>
    static void TransformIAPParameters(OrderedDictionary<string, object> data)
    {
        var realCurrencyType = data["realCurrencyType"] as string;
        // The switch binds more tightly than the multiplication, so it picks the factor from the
        // currency alone: 4.99 USD gives 499, 500 JPY stays 500 and 1.25 KWD gives 1250. The cost
        // must be a boxed decimal.
        var realCurrencyAmount = (int)Math.Round((decimal)data["realCurrencyCost"] * realCurrencyType switch
        {
            "CLP" or "ISK" or "JPY" or "KRW" or "PYG" or "UGX" or "VND" or "XAF" or "XOF" => 1,
            "BHD" or "IQD" or "JOD" or "KWD" or "LYD" or "OMR" or "TND" => 1000,
            _ => 100,
        });
        data.Add("productsSpent", new { realCurrency = new { realCurrencyAmount, realCurrencyType } });
        // The currency is now inside productsSpent, next to the amount.
        data.Remove("realCurrencyType");
    }
}
