using System.Globalization;

namespace Quenvar.Lirra.Server;

sealed class KeepAliveAction : OpenAction<KeepAliveRequest, NoData>
{
    protected override NoData Answer(KeepAliveRequest request, Caller caller) => new();
}

/// <summary>Players of a server on this machine or in this house are where the server is.</summary>
sealed class GetGeoAction : OpenAction<GetGeoRequest, GeoModel>
{
    protected override GeoModel Answer(GetGeoRequest request, Caller caller)
    {
        var region = RegionInfo.CurrentRegion;
        var isKnown = region.TwoLetterISORegionName is { Length: 2 } code && code != "IV";
        return new()
        {
            CountryCode = isKnown ? region.TwoLetterISORegionName : "US", CountryName = isKnown ? region.EnglishName : "United States",
            TimeZone = (long)TimeZoneInfo.Local.GetUtcOffset(Now).TotalMilliseconds,
        };
    }
}
