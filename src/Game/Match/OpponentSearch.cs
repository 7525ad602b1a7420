using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Match;

/// <summary>The matchmaking state with its dialog, and the search in the server's queue.</summary>
sealed class OpponentSearch
{
    readonly BattleController controller = BattleController.Instance;
    readonly MatchmakingDialog dialog;

    OpponentSearch(MatchmakingDialog dialog) => this.dialog = dialog;

    /// <summary>Set by <see cref="Find"/>; null when nobody was found.</summary>
    public IBattleOpponent? Opponent { get; private set; }

    public bool CanCancel { set => dialog.CanCancel = controller.CanAbort = value; }

    /// <summary>Enters the matchmaking state and shows its dialog.</summary>
    public static OpponentSearch Open()
    {
        BattleController.Instance.Enter(StateType.Matchmaking);
        var dialog = DialogManager.Show<MatchmakingDialog>(dialog =>
        {
            dialog.Init(MatchFighters.PlayerLook, FighterCast.Find("swordAndShield"), ConnectionQuality.None);
            dialog.CancelRequested += BattleController.Instance.CancelMatchMaking;
        });
        return new(dialog) { CanCancel = false };
    }

    /// <summary>Ends the music, and plays the sound for a found opponent. The wait ends with the sound.</summary>
    public static Wait Announce()
    {
        SoundManager.Instance.Stop(SoundGroupID.Background);
        var notice = SoundManager.Instance.Play(SoundIDs.Notify.Path);
        return Wait.While(() => SoundManager.Instance.GetSoundTypeIDByPlayID(notice) != null);
    }

    /// <summary>Waits in a queue and joins the announced match. A refusal, or a game with other rules, aborts the battle.</summary>
    /// <param name="timeout">Seconds after which the queue is left.</param>
    public IEnumerator Find(MatchmakingService queue, double timeout = double.PositiveInfinity)
    {
        var relay = controller.Relay;
        yield return relay.Connect();
        dialog.ShowConnection(relay.Quality);
        if (relay.IsConnected)
            yield return WaitInQueue(queue, relay.Region, timeout);
        CanCancel = false;
        if (queue.Error is { } refusal)
        {
            controller.Abort(refusal);
            yield break;
        }
        var notice = Announce();
        var match = queue.MatchmakingData;
        if (match is { IsResident: false })
            yield return relay.Join(match);
        var hasOtherRules = relay.HasOtherRules;
        // Before the room is checked for the last time: from then on the battle itself handles an opponent who leaves.
        yield return notice;
        if (hasOtherRules)
            controller.Abort("battle/matchmaking/other-rules");
        else if (match is { IsResident: false } && relay.IsReady)
            Opponent = relay;
        else
        {
            relay.Leave();
            Opponent = match is { IsResident: true } ? new ComputerOpponent(match) : null;
        }
    }

    IEnumerator WaitInQueue(MatchmakingService queue, string region, double timeout)
    {
        using var leaving = queue;
        var end = controller.Clock.RealTime + timeout;
        queue.CanAbortChanged += () => CanCancel = queue.CanAbort;
        controller.LeaveQueue = queue.Dequeue;
        queue.Enqueue(region);
        yield return Wait.Until(() => queue.IsOver || (queue.CanAbort && controller.Clock.RealTime > end));
        if (queue.IsOver)
            yield break;
        var hasLeft = false;
        queue.Dequeue(isFree => hasLeft = isFree);
        // When the server does not let the player leave, a match is on its way.
        yield return Wait.Until(() => hasLeft || queue.IsOver);
    }
}
