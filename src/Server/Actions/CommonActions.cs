namespace Quenvar.Lirra.Server;

sealed class KeepAliveAction : OpenAction<KeepAliveRequest, NoData>
{
    protected override NoData Answer(KeepAliveRequest request, Caller caller) => new();
}

/// <summary>Refuses, because an address alone does not tell where a player is. His game then goes by the settings of its machine.</summary>
sealed class GetGeoAction : OpenAction<GetGeoRequest, GeoModel>
{
    internal override bool NeedsOnlyContent => true;

    protected override GeoModel Answer(GetGeoRequest request, Caller caller) => throw new Refused(ErrorCode.NotFound);
}
