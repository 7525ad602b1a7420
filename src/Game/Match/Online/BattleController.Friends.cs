namespace Quenvar.Lirra.Match;

// Fights that people have arranged among themselves: both sides are known, and only have to meet.
public sealed partial class BattleController
{
    public bool IsRelayConnected => Relay.IsConnected;

    /// <summary>As the game server knows it.</summary>
    public string RelayRegion => Relay.Region;

    /// <summary>Reaches the relay, or gives up after a while; <see cref="IsRelayConnected"/> says which.</summary>
    /// <param name="region">Where the others are; none for the closest.</param>
    public IEnumerator ConnectRelay(string? region = null) => Relay.Connect(BaseRemoteConfigService<RemoteConfig>.Instance.Config!.RelayServer!, region);

    /// <summary>A match that is fought or watched keeps its connection.</summary>
    public void DisconnectRelay()
    {
        if (CurrentStateType == StateType.None)
            Relay.Leave();
    }

    /// <summary>Fights or watches the match of a lobby room.</summary>
    /// <param name="initialized">Hears whether everybody has come, and else why not.</param>
    public void StartCustomMatchFlow(MatchmakingData match, Action<bool, string> initialized) =>
        StartFlow(BattleType.CustomMatch, match.Observer ? Watch(match, initialized) : Fight(Meet(match, initialized)));

    /// <summary>Fights another member of the clan.</summary>
    public void StartFriendlyMatchFlow(MatchmakingData match) => StartFlow(BattleType.FriendlyPVP, Fight(MeetMember(match)));

    /// <summary>He may change his mind until both are there.</summary>
    IEnumerator MeetMember(MatchmakingData match)
    {
        using var cancelling = BackendService.Instance.Listen<CancelFriendlySparringEvent>(
            CancelFriendlySparringEvent.ActionName, _ => CancelFriendlyMatch(), ConnectionType.ChatServer);
        yield return Meet(match, (isReady, reason) =>
        {
            if (!isReady)
                LirraDialogHelper.ShowMessage("common/disconnect-title".Get(), reason);
        });
    }

    void CancelFriendlyMatch()
    {
        GoToMainMenu();
        LirraDialogHelper.ShowMessage("battle/matchmaking/error-title".Get(), "clans/friendly-sparring/match-cancelled-error-message".Get());
    }

    IEnumerator Watch(MatchmakingData match, Action<bool, string> initialized)
    {
        yield return Meet(match, initialized);
        yield return Observe(match, online!.Client);
    }

    IEnumerator Meet(MatchmakingData match, Action<bool, string> initialized)
    {
        Enter(StateType.Matchmaking, Type == BattleType.FriendlyPVP ? GameStates.BattleFriendlyMatchStart : GameStates.BattleMatchmaking);
        var relay = Relay;
        (online, onlineMatch) = (relay, match);
        yield return LoadingOverlay.During(EnterRoom());
        if (relay.IsReady)
        {
            initialized(true, "");
            yield break;
        }
        var reason = relay.HasOtherRules ? "battle/matchmaking/other-rules"
            : relay.IsConnected ? "battle/connection/disconnect/opponent-disconnected-before-battle-description"
            : "battle/connection/disconnect/description";
        GoToMainMenu();
        initialized(false, reason.Get());

        IEnumerator EnterRoom()
        {
            yield return ConnectRelay(match.Region);
            if (relay.IsConnected)
                yield return relay.Join(match, moves.Value);
        }
    }
}
