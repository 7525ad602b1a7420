using System.Globalization;
using System.Text.Json.Serialization;

namespace Quenvar.Backend;

/// <summary>Asks where the player is; goes over HTTP.</summary>
public sealed class GetGeoRequest() : GameRequest<GeoModel>(Action)
{
    public const string Action = "get_geo";
}

/// <summary>Where a player is.</summary>
public sealed record GeoModel
{
    [JsonPropertyName("country_code")] public string CountryCode { get; init; } = "";
    [JsonPropertyName("country_name")] public string CountryName { get; init; } = "";
    [JsonPropertyName("region_code")] public string RegionCode { get; init; } = "";
    [JsonPropertyName("region_name")] public string RegionName { get; init; } = "";
    [JsonPropertyName("city")] public string City { get; init; } = "";
    [JsonPropertyName("zip_code")] public string ZipCode { get; init; } = "";

    /// <summary>How far local time is ahead of UTC, in milliseconds.</summary>
    [JsonPropertyName("time_zone")] public long? TimeZone { get; init; }
    [JsonPropertyName("latitude")] public double Latitude { get; init; }
    [JsonPropertyName("longitude")] public double Longitude { get; init; }

    /// <summary>Guesses the country from the system's language.</summary>
    public static GeoModel Guess()
    {
        var country = FindCountry();
        return new()
        {
            CountryCode = country.TwoLetterISORegionName, CountryName = country.EnglishName,
            TimeZone = (long)TimeZoneInfo.Local.GetUtcOffset(DateTime.UtcNow).TotalMilliseconds,
        };
    }

    static RegionInfo FindCountry()
    {
        const string Invariant = "IV", Usual = "US";
        try
        {
            var country = new RegionInfo(CultureInfo.CreateSpecificCulture(CultureInfo.CurrentUICulture.Name).Name);
            return country.TwoLetterISORegionName is [>= 'A' and <= 'Z', >= 'A' and <= 'Z'] and not Invariant ? country : new(Usual);
        }
        catch (ArgumentException)
        {
            return new(Usual);
        }
    }
}
