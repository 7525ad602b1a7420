using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Relay;

namespace Quenvar.Lirra.Match;

/// <summary>
/// A match against a person: meets him at the relay, and keeps both fights together. Every wait in it ends, whatever the
/// other side does.
/// </summary>
public sealed class OnlineMatch : Component, IBattleOpponent
{
    const float connectTimeout = 15, observerRetryDelay = .5f;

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

    /// <summary>The other player is gone, for whatever reason; said once in a match.</summary>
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

    static float ConnectTimeout => Settings.ConnectTimeout > 0 ? Settings.ConnectTimeout : connectTimeout;

    protected override void OnWake()
    {
        peer = Object.Add<RelayPeer>();
        regions = Object.Add<RegionalMapping>();
        sync = new(peer.Client);
        quality = new(peer.Client, sync, GameData.Current.GameConfigLive);
        quality.BadConnection += peer.Disconnect;
        // He may be gone before he ever came to the relay.
        listening = BackendService.Instance.Listen<NoData>(MatchmakingData.DisconnectionEvent, _ => OnOpponentDisconnected());
        peer.PlayerDisconnected += OnPlayerDisconnected;
        peer.OpponentDisconnected += (isObserver, number) =>
        {
            if (isObserver)
                broadcast?.Remove(number);
            else
                OnOpponentDisconnected();
        };
    }

    /// <summary>Reaches the relay, or gives up after a while.</summary>
    /// <param name="region">Where the others are; none for the closest.</param>
    public IEnumerator Connect(string? region = null)
    {
        var relay = Settings;
        LockstepOptions.Apply(relay);
        if (region == null && relay.UseBestRegion)
        {
            regions.Regions = [.. relay.Regions.Keys.Select(name => new Region(name, relay.GetAddress(name).Host, relay.IsEnabled(name)))];
            regions.FindClosestRegion(closest => region = closest);
            yield return WaitUntil(() => region != null);
        }
        peer.AutoConnect(relay, region ?? (relay.PreferredRegion == "" ? RelaySettings.NoRegion : relay.PreferredRegion));
        yield return WaitUntil(() => peer.IsConnected);
    }

    /// <summary>Enters the room of a match and waits for the opponent; <see cref="IsReady"/> says whether he came.</summary>
    public IEnumerator Join(MatchmakingData match)
    {
        (Match, Rules, WasOpponentDisconnected, absences) = (match, GameData.Current.Snapshot(), false, 0);
        sync.Reset();
        quality.Reset();
        var (rules, end) = (BattleRules.GetHash(Rules, BattleFlow.Moves), Clock.UnscaledTime + ConnectTimeout);
        peer.JoinRoom(match.RoomId, match.RelayTicket, rules);
        yield return WaitUntil(() => peer.Client.IsRoomFullForBattle || peer.JoinError || WasOpponentDisconnected);
        // Nobody may watch before the first fighter has come.
        while (match.Observer && peer.JoinError && Clock.UnscaledTime < end)
        {
            yield return Wait.RealSeconds(observerRetryDelay);
            peer.JoinRoom(match.RoomId, match.RelayTicket, rules);
            yield return WaitUntil(() => peer.Client.IsRoomFullForBattle || peer.JoinError);
        }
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

    public void InitHud(BattleDialog hud) => hud.ShowConnection(quality);
    public void SendWinnerEmote(string emoteID) => broadcast?.SendWinnerEmote(emoteID);

    /// <summary>Feeds a fight from both machines from now on, and shows a recorded one to the room's spectators.</summary>
    public void Bind(MainGameplayManager gameplay, ReplayRecorder? recorder)
    {
        this.gameplay = gameplay;
        broadcast = recorder == null ? null : new(peer.Client, recorder);
        lockstep = new(peer.Client, () => Clock.UnscaledTime);
        gameplay.RoundStart += quality.Reset;
        gameplay.BattleEnded += quality.Reset;
        NetworkPlayerController.Initialize(gameplay, lockstep);
    }

    /// <summary>Goes on when both players are here. Who does not come in time counts as gone.</summary>
    /// <param name="heard">Gets what one of the two had to say.</param>
    public IEnumerator Meet(string? payload = null, Action<string?>? heard = null)
    {
        var (barrier, end) = (sync.Acknowledge(payload), Clock.UnscaledTime + Rules.GameConfigLive.BattleTimeout);
        yield return Wait.Until(() => barrier.IsFinished || Clock.UnscaledTime > end);
        if (!barrier.IsFinished)
            OnOpponentDisconnected();
        yield return Wait.Until(() => barrier.IsFinished);
        heard?.Invoke(barrier.Payload);
    }

    /// <summary>Sets the seeds of the coming round, the same on both machines.</summary>
    public IEnumerator SeedRound(MainGameplayManager gameplay)
    {
        sync.GenerateRandomSeed();
        yield return Meet();
        // The master may have left before he drew any.
        if (sync.Seeds == null)
            sync.GenerateRandomSeed();
        var seeds = sync.Seeds!.Value;
        gameplay.SetSeed(seeds.Gameplay, seeds.MasterDeck, seeds.SlaveDeck);
    }

    /// <summary>The computer takes the opponent's place, and nothing waits for the other game any more.</summary>
    public void GoOnAlone()
    {
        needsRelay = false;
        if (gameplay is { Score.IsFinished: false })
            NetworkPlayerController.SwitchToSingleBattle(gameplay, Match.OpponentData.User.GetPVPRank(Rules)?.AIDifficulty, Random.Shared.Next());
        sync.OnSwitchToSingleBattle();
        quality.SetRemoteConnectionQuality(ConnectionQuality.Disconnect);
    }

    /// <summary>The fight goes on while the window is minimised; a player who does that too often is disconnected.</summary>
    void IBattleOpponent.OnAppPaused(bool isPaused)
    {
        if (!isPaused && gameplay is { IsSwitchToSingleBattle: false } && ++absences == Rules.GameConfigLive.BattleTimeoutCount)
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

    /// <summary>The match is over for this game.</summary>
    public void Leave()
    {
        lockstep?.CleanUp(true);
        // Whoever leaves by himself was not disconnected.
        broadcast?.CleanUp();
        (lockstep, gameplay, broadcast, needsRelay) = (null, null, null, false);
        peer.Disconnect();
    }

    protected override void OnFixedStep() => quality.FixedStep();

    protected override void OnFrame()
    {
        quality.UpdateConnectionQuality(Clock.UnscaledTime, gameplay is { IsRoundActive: true, IsSwitchToSingleBattle: false });
        // Whoever keeps his line open but sends nothing, or never begins, has left too.
        if (lockstep != null
            && (lockstep.Silence > Rules.GameConfigLive.HighLatencyTimeout || lockstep.StartDelay > Rules.GameConfigLive.BattleTimeout))
            OnOpponentDisconnected();
    }

    protected override void OnDestroy()
    {
        Leave();
        listening.Dispose();
        sync.Dispose();
    }
}
