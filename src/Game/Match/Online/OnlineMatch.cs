using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Relay;

namespace Quenvar.Lirra.Match;

/// <summary>
/// A match against a person: connects both games over the relay, and keeps their fights in step. Every wait in it ends,
/// whatever the other game does.
/// </summary>
public sealed class OnlineMatch : Component, IBattleOpponent
{
    const float DefaultConnectTimeout = 15, ObserverRetryDelay = 1;

    /// <summary>Seconds without a frame of the opponent after which the players are told who is waited for.</summary>
    const float StallTime = .5f;

    RelayPeer peer = null!;
    RegionalMapping regions = null!;
    BattleSync sync = null!;
    ConnectionQualityManager quality = null!;
    IDisposable listening = null!;
    Lockstep? lockstep;
    ObserverBroadcast? broadcast;
    MainGameplayManager? gameplay;
    int absences;

    /// <summary>From the start of the battle, before its arena loads, until this game leaves or goes on alone.</summary>
    bool needsRelay;

    /// <summary>Raised once in a match when the opponent is gone, for whatever reason.</summary>
    public event Action? OpponentDisconnected;

    /// <summary>This game lost the relay.</summary>
    public event Action? PlayerDisconnected;

    public static RelaySettings Settings =>
        DebugUI.OverrideServerSettings.Apply(BaseRemoteConfigService<RemoteConfig>.Instance.Config!.RelayServer!);

    public MatchmakingData Match { get; private set; } = null!;
    public GameData Rules { get; private set; } = null!;
    public ConnectionQualityManager Quality => quality;
    public bool IsConnected => peer.IsConnected;
    public string Region => peer.Region;
    public IRelayClient Client => peer.Client;

    /// <summary>Both fighters are in the room, and their games agree on the rules.</summary>
    public bool IsReady => !WasOpponentDisconnected && peer.Client is { IsRoomFullForBattle: true, HasSameRules: true };

    /// <summary>The opponent's game has other cards, moves or figures.</summary>
    public bool HasOtherRules => peer.Client is { IsRoomFullForBattle: true, HasSameRules: false };

    public bool IsLocalMaster { get; private set; }
    public bool WasOpponentDisconnected { get; private set; }
    public bool WasAwayTooOften => absences == Rules.GameConfigLive.BattleTimeoutCount;

    static float ConnectTimeout => Settings.ConnectTimeout > 0 ? Settings.ConnectTimeout : DefaultConnectTimeout;

    protected override void OnWake()
    {
        peer = Object.Add<RelayPeer>();
        regions = Object.Add<RegionalMapping>();
        sync = new(peer.Client);
        quality = new(peer.Client, sync, GameData.Current.GameConfigLive);
        quality.BadConnection += peer.Disconnect;
        // The opponent may disconnect before he reaches the relay.
        listening = BackendService.Instance.Listen<NoData>(MatchmakingData.DisconnectionEvent, _ => OnOpponentDisconnected());
        peer.PlayerDisconnected += OnPlayerDisconnected;
        peer.OpponentDisconnected += (_, number) => broadcast?.Remove(number);
    }

    /// <summary>Connects to the relay, or gives up after the timeout.</summary>
    /// <param name="region">The region of the match; null for the closest one.</param>
    public IEnumerator Connect(string? region = null)
    {
        if (region == null)
            yield return FindRegion(found => region = found);
        peer.AutoConnect(Settings, region!);
        yield return WaitUntil(() => peer.IsConnected);
    }

    /// <summary>Finds the region over which this player fights: the closest one, if the relay has several.</summary>
    public IEnumerator FindRegion(Action<string> found)
    {
        var relay = Settings;
        var region = relay.PreferredRegion == "" ? RelaySettings.NoRegion : relay.PreferredRegion;
        if (relay.UseBestRegion)
        {
            var isFound = false;
            regions.Regions = [.. relay.Regions.Keys.Select(name =>
                new Region(name, relay.GetAddress(name).Host, relay.GetAddress(name).Port, relay.IsEnabled(name)))];
            regions.FindClosestRegion(closest =>
            {
                region = closest;
                isFound = true;
            });
            yield return WaitUntil(() => isFound);
        }
        found(region);
    }

    /// <summary>Enters the room of a match and waits for the opponent; <see cref="IsReady"/> says whether he came.</summary>
    public IEnumerator Join(MatchmakingData match)
    {
        Match = match;
        Rules = GameData.Current.Snapshot();
        WasOpponentDisconnected = false;
        absences = 0;
        sync.Reset();
        quality.BeginMatch(Rules.GameConfigLive);
        var rules = BattleRules.GetHash(Rules, BattleFlow.Moves);
        var end = Clock.UnscaledTime + ConnectTimeout;
        peer.JoinRoom(match.RoomId, match.RelayTicket, rules);
        yield return WaitUntil(() => peer.Client.IsRoomFullForBattle || peer.JoinError != null || WasOpponentDisconnected);
        // A spectator is refused until the first fighter has joined.
        while (match.Observer && peer.JoinError != null && Clock.UnscaledTime < end)
        {
            yield return Wait.RealSeconds(ObserverRetryDelay);
            peer.JoinRoom(match.RoomId, match.RelayTicket, rules);
            yield return WaitUntil(() => peer.Client.IsRoomFullForBattle || peer.JoinError != null);
        }
        if (peer.JoinError is { } reason)
            EngineLog.Warning($"The relay room stays closed: {reason}");
        IsLocalMaster = peer.Client.IsMaster;
    }

    Wait WaitUntil(Func<bool> holds)
    {
        var end = Clock.UnscaledTime + ConnectTimeout;
        return Wait.Until(() => holds() || Clock.UnscaledTime > end);
    }

    public IDisposable? Start(BattleKind kind)
    {
        needsRelay = true;
        return new DisconnectHandler(this, kind);
    }

    public void InitHud(BattleDialog hud) => hud.ShowConnection(quality, Match.OpponentData.User.GetShownName());
    public void SendWinnerEmote(string emoteID) => broadcast?.SendWinnerEmote(emoteID);

    /// <summary>Feeds a fight from both machines from now on, and shows a recorded one to the room's spectators.</summary>
    public void Bind(MainGameplayManager gameplay, ReplayRecorder? recorder)
    {
        this.gameplay = gameplay;
        broadcast = recorder == null ? null : new(peer.Client, recorder);
        lockstep = new(peer.Client, () => Clock.UnscaledTime, Settings);
        gameplay.RoundStart += quality.Reset;
        gameplay.BattleEnded += quality.Reset;
        NetworkPlayerController.Initialize(gameplay, lockstep);
    }

    /// <summary>Waits until both games have come to this point. An opponent who is too late counts as disconnected.</summary>
    /// <param name="received">Gets the payload that one of the two games has sent.</param>
    public IEnumerator Meet(string? payload = null, Action<string?>? received = null)
    {
        var barrier = new YieldTrigger();
        barrier.Reset(Rules.GameConfigLive.BattleTimeout);
        sync.Acknowledge(barrier.FinishWithPayload, payload);
        yield return barrier;
        if (!barrier.IsDone)
            OnOpponentDisconnected();
        yield return Wait.Until(() => barrier.IsDone);
        received?.Invoke(barrier.Payload as string);
    }

    /// <summary>Sets the seeds of the coming round, the same on both machines.</summary>
    public IEnumerator SeedRound(MainGameplayManager gameplay)
    {
        sync.GenerateRandomSeed();
        yield return Meet();
        // The master may have left before he sent any. One who stays and sends none counts as gone.
        if (sync.Seeds == null)
        {
            OnOpponentDisconnected();
            // A match that cannot go on without him ends here.
            yield return null;
            sync.GenerateRandomSeed();
        }
        var seeds = sync.Seeds!.Value;
        gameplay.SetSeed(seeds.Gameplay, seeds.MasterDeck, seeds.SlaveDeck);
    }

    /// <summary>The computer takes the opponent's place, and nothing waits for the other game any more.</summary>
    public void GoOnAlone()
    {
        needsRelay = false;
        if (gameplay is { Score.IsFinished: false })
            NetworkPlayerController.SwitchToSingleBattle(
                gameplay, Match.OpponentData.User.GetPVPRank(Rules)?.AIDifficulty, Random.Shared.Next());
        sync.OnSwitchToSingleBattle();
        quality.SetRemoteConnectionQuality(ConnectionQuality.Disconnect);
        OnAppPaused(World.IsPaused);
    }

    /// <summary>Once the computer plays the opponent, the clock of the whole game stands still while the window is minimised.</summary>
    protected override void OnAppPaused(bool isPaused)
    {
        if (gameplay is { IsSwitchToSingleBattle: true })
            Clock.Scale = isPaused ? 0 : 1;
    }

    /// <summary>A player who leaves the window too often during a fight is disconnected.</summary>
    protected override void OnAppFocus(bool hasFocus)
    {
        if (hasFocus && gameplay is { IsSwitchToSingleBattle: false } && ++absences == Rules.GameConfigLive.BattleTimeoutCount)
            peer.Disconnect();
    }

    void OnPlayerDisconnected()
    {
        if (!needsRelay)
            return;
        needsRelay = false;
        PlayerDisconnected?.Invoke();
    }

    void OnOpponentDisconnected()
    {
        if (WasOpponentDisconnected)
            return;
        WasOpponentDisconnected = true;
        OpponentDisconnected?.Invoke();
    }

    /// <summary>Leaves the match and disconnects from the relay.</summary>
    public void Leave()
    {
        lockstep?.CleanUp(true);
        broadcast?.CleanUp();
        // Reset first, so that leaving on purpose is not reported as a lost connection.
        lockstep = null;
        gameplay = null;
        broadcast = null;
        needsRelay = false;
        peer.Disconnect();
    }

    protected override void OnFixedStep() => quality.FixedStep();

    protected override void OnFrame()
    {
        quality.UpdateConnectionQuality(Clock.UnscaledTime, gameplay is { IsRoundActive: true, IsSwitchToSingleBattle: false },
            gameplay is { IsSwitchToSingleBattle: false } ? lockstep!.Silence > StallTime : null);
        // The last hit can be among the frames that he sent before he left.
        if (needsRelay && !peer.Client.IsRoomFullForBattle && (gameplay is not { IsRoundActive: true } || lockstep!.Silence > StallTime))
            OnOpponentDisconnected();
        // An opponent who stays connected but sends next to nothing, or never starts the round, has left too.
        if (lockstep != null
            && (lockstep.Delay > Rules.GameConfigLive.HighLatencyTimeout || lockstep.StartDelay > Rules.GameConfigLive.BattleTimeout))
            OnOpponentDisconnected();
    }

    protected override void OnDestroy()
    {
        Leave();
        listening.Dispose();
        sync.Dispose();
    }
}
