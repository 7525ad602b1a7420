using Quenvar.Framework;

namespace Quenvar.Lirra.Match;

/// <summary>Asks the game server for a person to fight.</summary>
public sealed class MatchmakingService : IDisposable
{
    readonly IDisposable listening;
    bool queued;
    bool isLeaving;

    public MatchmakingService() => listening = BackendService.Instance.Listen<MatchmakingData>(MatchmakingData.ActionName, match =>
    {
        (MatchmakingData, queued) = (match, false);
        CanAbort = false;
    });

    /// <summary>The match that was found.</summary>
    public MatchmakingData? MatchmakingData { get; private set; }

    /// <summary>Why the server does not search; none while it does.</summary>
    public Response<NoData>? Error { get; private set; }

    /// <summary>The search can be left now.</summary>
    public bool CanAbort
    {
        get;
        private set
        {
            field = value;
            CanAbortChanged?.Invoke();
        }
    }

    public event Action? CanAbortChanged;

    public void Enqueue(string region) => CurrentPlayer.Send(new EnqueuePVPMatch(region), response =>
    {
        queued = response.IsSuccess && MatchmakingData == null;
        Error = response.IsSuccess ? null : response;
        CanAbort = queued;
        if (isLeaving)
            Dequeue();
    });

    /// <param name="answered">Whether the search is over; a match that was found in this moment counts.</param>
    public void Dequeue(Action<bool>? answered = null)
    {
        if (!queued)
        {
            answered?.Invoke(MatchmakingData == null);
            return;
        }
        queued = CanAbort = false;
        CurrentPlayer.Send(new DequeuePVPMatch(), response =>
        {
            CanAbort = !response.IsSuccess && MatchmakingData == null;
            answered?.Invoke(response.IsSuccess && MatchmakingData == null);
        });
    }

    /// <summary>Leaves the queue, also when its answer is still to come.</summary>
    public void Dispose()
    {
        isLeaving = true;
        Dequeue();
        listening.Dispose();
    }
}
