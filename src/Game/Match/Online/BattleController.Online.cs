using System.Net;
using Quenvar.Forge;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Match;

// What is different when the opponent is a person.
public sealed partial class BattleController
{
    const double PingPatience = 2;

    MatchmakingService? search;

    /// <summary>None when the computer is the opponent.</summary>
    OnlineMatch? online;
    MatchmakingData? onlineMatch;

    OnlineMatch Relay => Object.Get<OnlineMatch>() ?? CreateOnlineMatch();

    /// <summary>Judges the line to the relay before a ranked match: over a weak one there is none, over a middling one the player decides.</summary>
    public void StartPingRelayServers(Action<bool> callback)
    {
        var relay = BaseRemoteConfigService<RemoteConfig>.Instance.Config!.RelayServer!.Address;
        if (IPAddress.TryParse(relay, out var address) && IPAddress.IsLoopback(address))
            callback(true);
        else
            StartRoutine(PingRelay(relay, callback));
    }

    IEnumerator PingRelay(string relay, Action<bool> callback)
    {
        var (ping, end) = (Task.Run(() => Ping.RunPing(relay)), Clock.RealTime + PingPatience);
        yield return LoadingOverlay.During(Wait.Until(() => ping.IsCompleted || Clock.RealTime > end));
        // A host that does not answer may be a very good one all the same.
        var time = ping is { IsCompletedSuccessfully: true, Result: < long.MaxValue and var measured } ? measured : 0;
        var live = GameData.Current.GameConfigLive;
        if (time >= live.WeakConnectionQualityThreshold)
            LirraDialogHelper.ShowWeakConnectionPopup(callback);
        else if (time >= live.QuiteWeakConnectionQualityThreshold)
            LirraDialogHelper.ShowQuiteWeakConnectionPopup(callback);
        else
            callback(true);
    }

    /// <summary>Finds a person for a ranked match; the computer helps out when nobody comes.</summary>
    public void StartOnlineFlow() => StartFlow(BattleType.PVP, Fight(FindPerson()));

    /// <summary>Finds a person for a match of the open tournament. There the computer is no substitute.</summary>
    public void StartTournamentBattleFlow() => StartFlow(BattleType.TournamentPVP, Fight(FindPerson()));

    IEnumerator FindPerson()
    {
        var dialog = ShowSearch();
        dialog.CanCancel = false;
        online = Relay;
        yield return ConnectRelay();
        dialog.ShowConnection(online.Quality);
        if (online.IsConnected)
            yield return Search(dialog);
        dialog.CanCancel = CanAbort = false;
        if (search?.Error is { } refusal)
        {
            GoToMainMenu();
            LirraDialogHelper.ShowResponseError(refusal);
            yield break;
        }
        var notice = Announce();
        onlineMatch = search?.MatchmakingData;
        if (onlineMatch != null)
            yield return online.Join(onlineMatch, moves.Value);
        var hasOtherRules = online.HasOtherRules;
        // Before the room is looked at for the last time: whoever leaves it from then on is missed by the fight.
        yield return notice;
        if (hasOtherRules || (!online.IsReady && Type == BattleType.TournamentPVP))
        {
            var reason = hasOtherRules ? "battle/matchmaking/other-rules" : "battle/connection/disconnect/description";
            GoToMainMenu();
            LirraDialogHelper.ShowMessage("battle/matchmaking/error-title".Get(), reason.Get());
            yield break;
        }
        if (!online.IsReady)
            yield return TakeComputer();
    }

    /// <summary>Waits for a person, and no longer than a player likes to when the computer has an equal for him.</summary>
    IEnumerator Search(MatchmakingDialog dialog)
    {
        var config = GameData.Current.GameConfig;
        var patience = Clock.RealTime + float.Lerp(config.AIMatchmakingSuggestTimeMin, config.AIMatchmakingSuggestTimeMax, Random.Shared.NextSingle());
        var hasSubstitute = Type == BattleType.PVP && SinglePlayerManager.Instance.AIMatchmaking.GetSameBracketAIs().Length > 0;
        search = new(Type == BattleType.TournamentPVP);
        search.CanAbortChanged += () => dialog.CanCancel = CanAbort = search.CanAbort;
        search.Enqueue(RelayRegion);
        yield return Wait.Until(() => search.IsOver || (hasSubstitute && search.CanAbort && Clock.RealTime > patience));
        if (search.IsOver)
            yield break;
        bool? hasLeft = null;
        search.Dequeue(isFree => hasLeft = isFree);
        // Who cannot leave the queue goes on looking for a person.
        yield return Wait.Until(() => hasLeft == true || search.IsOver);
    }

    IEnumerator TakeComputer()
    {
        LeaveOnlineMatch();
        Type = BattleType.Singleplayer;
        SinglePlayerManager.Instance.SetAI(SinglePlayerManager.Instance.AIMatchmaking.GetSameBracketAI(true), isPracticeMatch: false, isCancelAllowed: false);
        yield return RegisterMatch();
    }

    OnlineMatch CreateOnlineMatch()
    {
        var match = Object.Add<OnlineMatch>();
        match.OpponentDisconnected += OnOpponentDisconnected;
        match.PlayerDisconnected += () =>
        {
            if (data.BattleFinished)
            {
                // All is decided; nobody has to wait for a bow that cannot come.
                match.GoOnAlone();
                return;
            }
            data.IsForceDisconnected = match.Quality.IsDisconnectFromBadConnection;
            data.Result.PlayerDisconnected = !data.IsForceDisconnected;
            Interrupt(data.IsForceDisconnected ? "kick-disconnected" : "player-disconnected");
        };
        return match;
    }

    /// <summary>The match says which it is, so that both games take the same.</summary>
    TournamentDataLiveOps? Tournament => GameData.Current.TournamentDataLiveOps.FirstOrDefault(row => row.TournamentID == onlineMatch?.TournamentId);

    ITournamentSpecialMode CreateSpecialMode() => new TournamentSpecialModeController(GameData.Current,
        Tournament?.SpecialModesID.Select(GameData.Current.GetTournamentSpecialModeLiveOpsByID).OfType<TournamentSpecialModeLiveops>() ?? []);

    void CountPoints(MainGameplayManager gameplay)
    {
        if (Tournament is { } tournament)
            data.Scoring = new(gameplay, tournament.GetTournamentRulesLiveOps(GameData.Current));
    }

    /// <summary>What concerns the others: both lines, who watches, and the points of a tournament.</summary>
    void ShowCompany(BattleDialog hud)
    {
        if (online == null)
            return;
        hud.ShowConnection(online.Quality);
        if (data.Scoring != null)
            hud.Show(data.Scoring);
        if (Type == BattleType.CustomMatch)
            hud.ShowObservers(online.Client);
    }

    void OnOpponentDisconnected()
    {
        // Before the fight has a place, the search goes on by itself.
        if (online == null || CurrentStateType == StateType.Matchmaking || onlineMatch!.Observer)
            return;
        // Among friends the computer is no substitute.
        if (Type is BattleType.PVP or BattleType.TournamentPVP ? data.IsRoundStartRequested : data.BattleFinished)
        {
            online.GoOnAlone();
            return;
        }
        data.Result.OpponentDisconnected = true;
        Interrupt("opponent-disconnected");
    }

    /// <summary>Ends a match that cannot go on, and says why.</summary>
    void Interrupt(string reason)
    {
        var hasBegun = data.IsRoundStartRequested;
        if (hasBegun)
            data.OnBattleFinished();
        GoToMainMenu();
        LirraDialogHelper.ShowMessage("misc/common/disconnected".Get(), $"battle/connection/disconnect/{reason}{(hasBegun ? "" : "-before-battle")}-description".Get());
    }

    void LeaveOnlineMatch()
    {
        search?.Dispose();
        online?.Leave();
        (search, online, onlineMatch) = (null, null, null);
    }
}
