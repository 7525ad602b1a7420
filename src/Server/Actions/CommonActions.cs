namespace Quenvar.Lirra.Server;

sealed class KeepAliveAction : OpenAction<KeepAliveRequest, NoData>
{
    protected override NoData Answer(KeepAliveRequest request, Caller caller) => new();
}

/// <summary>Players of a server on this machine or in this house are where the server is.</summary>
sealed class GetGeoAction : OpenAction<GetGeoRequest, GeoModel>
{
    protected override GeoModel Answer(GetGeoRequest request, Caller caller) => GeoModel.Guess();
}
