namespace Quenvar.Lirra.Server;

sealed class KeepAliveAction : OpenAction<KeepAliveRequest, NoData>
{
    protected override NoData Answer(KeepAliveRequest request, Caller caller) => new();
}

/// <summary>Returns the server's own location, because its players are on the same machine or network.</summary>
sealed class GetGeoAction : OpenAction<GetGeoRequest, GeoModel>
{
    internal override bool NeedsOnlyContent => true;

    protected override GeoModel Answer(GetGeoRequest request, Caller caller) => GeoModel.Guess();
}
