namespace Quenvar.Lirra.Match;

/// <summary>Asks the game server for an opponent.</summary>
/// <param name="isTournament">Searches among the players of the current tournament.</param>
public sealed class MatchmakingService(bool isTournament) : IDisposable
{
    IDisposable? listening;
    bool queued;
    bool isLeaving;

    /// <summary>The match that was found.</summary>
    public MatchmakingData? MatchmakingData { get; private set; }

    /// <summary>The server's refusal to search; null if there is none.</summary>
    public Response<NoData>? Error { get; private set; }

    /// <summary>A match was found, or the server has refused.</summary>
    public bool IsOver => MatchmakingData != null || Error != null;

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

    public void Enqueue(string region)
    {
        var eventName = isTournament ? MatchmakingData.TournamentActionName : MatchmakingData.ActionName;
        listening = BackendService.Instance.Listen<MatchmakingData>(eventName, match =>
        {
            MatchmakingData = match;
            queued = false;
            CanAbort = false;
        });
        LirraAnalyticsBattle.Instance.LogMatchmakingStart(isTournament ? BattleType.TournamentPVP : BattleType.PVP);
        CurrentPlayer.Send<NoData>(isTournament ? new EnqueueTournamentMatch(region) : new EnqueuePVPMatch(region), response =>
        {
            queued = response.IsSuccess && MatchmakingData == null;
            Error = response.IsSuccess ? null : response;
            CanAbort = queued;
            if (response.IsSuccess)
                LirraAnalyticsBattle.Instance.OnMatchmakingSuccess();
            if (isLeaving)
                Dequeue();
        });
    }

    /// <param name="answered">Whether the search is over; a match that was found in this moment counts.</param>
    public void Dequeue(Action<bool>? answered = null)
    {
        if (!queued)
        {
            answered?.Invoke(MatchmakingData == null);
            return;
        }
        queued = CanAbort = false;
        CurrentPlayer.Send<NoData>(isTournament ? new DequeueTournamentMatch() : new DequeuePVPMatch(), response =>
        {
            queued = CanAbort = !response.IsSuccess && MatchmakingData == null;
            answered?.Invoke(response.IsSuccess && MatchmakingData == null);
        });
    }

    /// <summary>Leaves the queue, also when its answer is still to come.</summary>
    public void Dispose()
    {
        isLeaving = true;
        CanAbortChanged = null;
        Dequeue();
        listening?.Dispose();
    }
}
