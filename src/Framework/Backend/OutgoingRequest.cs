using System.Diagnostics;

namespace Quenvar.Backend;

public enum RequestStatus { Inactive, Pending, Finished }

/// <summary>A request on its way to a server and back.</summary>
public abstract class OutgoingRequest(Request request)
{
    readonly Stopwatch watch = new();

    internal Request Request => request;
    public RequestStatus Status { get; private set; }
    public long ElapsedTimeMS => watch.ElapsedMilliseconds;

    internal void OnSent()
    {
        Status = RequestStatus.Pending;
        watch.Start();
    }

    internal void OnResponse(Response response)
    {
        Status = RequestStatus.Finished;
        watch.Stop();
        SafeInvoke.Invoke(() => Answer(response with { ElapsedTimeMS = ElapsedTimeMS }));
    }

    protected abstract void Answer(Response response);
}

sealed class OutgoingRequest<T>(Request request, Action<Response<T>>? callback) : OutgoingRequest(request) where T : class
{
    protected override void Answer(Response response) => callback?.Invoke(new(response));
}
