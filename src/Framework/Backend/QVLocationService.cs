namespace Quenvar.Backend;

/// <summary>The player's location: requested once in a run, and guessed from this machine when the server does not know it.</summary>
public sealed class QVLocationService : Singleton<QVLocationService>
{
    public delegate void LocationCallback(GeoModel geoData, string errorMessage);

    readonly List<LocationCallback> callbacks = [];
    bool isRequesting;

    public GeoModel? GeoData { get; private set; }
    public bool IsGeoDataAvailable => GeoData != null;
    public TimeSpan LocationTimeZoneOffset { get; private set; }

    /// <summary>The message is empty when the server knew; otherwise the place is a guess.</summary>
    public void GetLocation(LocationCallback? callback = null)
    {
        if (GeoData != null)
        {
            callback?.Invoke(GeoData, "");
            return;
        }
        if (callback != null)
            callbacks.Add(callback);
        if (isRequesting)
            return;
        isRequesting = true;
        BackendService.Instance.SendOverHTTP(new GetGeoRequest(), OnAnswer);
    }

    void OnAnswer(Response<GeoModel> response)
    {
        isRequesting = false;
        GeoData = response.IsSuccess ? response.ModelData : GeoModel.Guess();
        LocationTimeZoneOffset = GeoData.TimeZone is { } offset
            ? TimeSpan.FromMilliseconds(offset)
            : TimeZoneInfo.Local.GetUtcOffset(DateTime.UtcNow);
        var message = response.IsSuccess ? ""
            : response.ExceptionMessage is { Length: > 0 } told ? told
            : "UnknownError" + Environment.NewLine + response.Raw;
        LocationCallback[] waiting = [.. callbacks];
        callbacks.Clear();
        foreach (var callback in waiting)
            SafeInvoke.Invoke(() => callback(GeoData, message));
    }
}
