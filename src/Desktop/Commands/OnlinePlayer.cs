using System.Diagnostics;
using Quenvar.Framework;
using Quenvar.Lirra.Battle;
using Quenvar.Relay;

namespace Quenvar.Lirra.Desktop;

/// <summary>One of the two players of an online trial, with a game, a connection and a will of his own.</summary>
sealed class OnlinePlayer : IDisposable
{
    const double bannerSeconds = 0.3;

    readonly RelayClient client = new();
    readonly IEnumerator<Func<bool>> way;
    readonly OnlineMatch match;
    readonly int seed;
    MainGameplayManager? gameplay;
    SparringPlayer? player;
    Lockstep? lockstep;
    double lastStep;

    public OnlinePlayer(OnlineMatch match, int port, string ticket, int seed, TrialLine trial)
    {
        this.match = match;
        this.seed = seed;
        Line = new(client, trial.Loss, trial.Delay, seed);
        client.Connect("127.0.0.1", port);
        way = Play(ticket).GetEnumerator();
        way.MoveNext();
    }

    public TrialRelayClient Line { get; }
    public bool IsFinished { get; private set; }
    public int Stalls => lockstep?.Stalls ?? 0;

    /// <summary>In seconds: the longest time between two steps of a round.</summary>
    public double LongestPause { get; private set; }

    /// <summary>In seconds, over all steps of rounds: from an input to its effect.</summary>
    public double TotalInputDelay { get; private set; }
    public int Steps { get; private set; }

    static double Now => Stopwatch.GetElapsedTime(0).TotalSeconds;

    /// <summary>The player's way through a match; each step of it waits until something holds.</summary>
    IEnumerable<Func<bool>> Play(string ticket)
    {
        IRelayClient relay = Line;
        yield return () => relay.Connected;
        client.Join(match.RoomID, ticket, match.Rules);
        yield return () => relay.IsRoomFullForBattle;
        if (!relay.HasSameRules)
            throw new InvalidOperationException("The two games play by different rules");

        using var sync = new BattleSync(relay);
        sync.GenerateRandomSeed();
        yield return () => sync.Seeds != null;
        gameplay = match.CreateFight(relay.IsMaster);
        gameplay.Stepped += OnStepped;
        player = new(gameplay.MyController, seed);
        lockstep = new(relay, () => Now);
        NetworkPlayerController.Initialize(gameplay, lockstep);
        while (!gameplay.Score.IsFinished)
        {
            if (gameplay.Score.RoundCount > 0)
                sync.GenerateRandomSeed();
            var barrier = sync.Acknowledge();
            yield return () => barrier.IsFinished;
            var seeds = sync.Seeds!.Value;
            gameplay.SetSeed(seeds.Gameplay, seeds.MasterDeck, seeds.SlaveDeck);
            gameplay.InitRound();
            var start = Now + bannerSeconds;
            yield return () => Now > start;
            gameplay.SendStartRoundSignal();
            yield return () => gameplay.IsRoundActive;
            yield return () => !gameplay.IsRoundActive;
        }
        var end = sync.Acknowledge("bow");
        yield return () => end.IsFinished;
        // The other one may still wait for what this line holds back.
        var goodbye = Now + 2;
        yield return () => Now > goodbye;
        lockstep.CleanUp(true);
        IsFinished = true;
        yield return () => false;
    }

    /// <summary>0.02 s of his game.</summary>
    public void FixedStep()
    {
        if (way.Current())
            way.MoveNext();
        // Before its first round a fight has nobody who could move.
        if (gameplay?.TimerStateMachine != null)
        {
            player!.Update();
            gameplay.FixedStep();
        }
        Line.Service();
    }

    void OnStepped()
    {
        if (!gameplay!.IsRoundActive)
        {
            lastStep = 0;
            return;
        }
        if (lastStep > 0)
            LongestPause = Math.Max(LongestPause, Now - lastStep);
        lastStep = Now;
        TotalInputDelay += lockstep!.InputDelay;
        Steps++;
        match.Compare(gameplay);
    }

    public void Dispose() => client.Dispose();
}
