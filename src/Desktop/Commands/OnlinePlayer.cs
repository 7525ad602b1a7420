using System.Diagnostics;
using Quenvar.Framework;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Server;
using Quenvar.Relay;

namespace Quenvar.Lirra.Desktop;

/// <summary>One of the two players of an online match, with a simulation and a connection of its own.</summary>
sealed class OnlinePlayer : IDisposable
{
    const double BannerSeconds = 0.3;

    readonly RelayClient client = new();
    readonly IEnumerator<Func<bool>> script;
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
        script = Play(ticket).GetEnumerator();
        script.MoveNext();
    }

    public TrialRelayClient Line { get; }
    public bool IsFinished { get; private set; }
    public int Stalls => lockstep?.Stalls ?? 0;

    /// <summary>The longest time between two steps of a round, in seconds.</summary>
    public double LongestPause { get; private set; }

    /// <summary>The sum of the delays from an input to its effect over all steps, in seconds.</summary>
    public double TotalInputDelay { get; private set; }
    public int Steps { get; private set; }

    static double Now => Stopwatch.GetElapsedTime(0).TotalSeconds;

    /// <summary>Plays a match. Each returned condition must hold before the next part runs.</summary>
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
        lockstep = new(relay, () => Now, new() { SyncWindowDropDelay = RelayServer.SyncWindowDropDelay });
        NetworkPlayerController.Initialize(gameplay, lockstep);
        while (!gameplay.Score.IsFinished)
        {
            if (gameplay.Score.RoundCount > 0)
                sync.GenerateRandomSeed();
            var isMet = false;
            sync.Acknowledge(_ => isMet = true);
            yield return () => isMet;
            var seeds = sync.Seeds!.Value;
            gameplay.SetSeed(seeds.Gameplay, seeds.MasterDeck, seeds.SlaveDeck);
            gameplay.InitRound();
            var start = Now + BannerSeconds;
            yield return () => Now > start;
            gameplay.SendStartRoundSignal();
            yield return () => gameplay.IsRoundActive;
            yield return () => !gameplay.IsRoundActive;
        }
        var isOver = false;
        sync.Acknowledge(_ => isOver = true, "bow");
        yield return () => isOver;
        // The other player may still wait for events that this connection delays.
        var goodbye = Now + 2;
        yield return () => Now > goodbye;
        lockstep.CleanUp(true);
        IsFinished = true;
        yield return () => false;
    }

    /// <summary>Advances the player by one step of 0.02 s.</summary>
    public void FixedStep()
    {
        if (script.Current())
            script.MoveNext();
        // Before the first round the simulation cannot be stepped.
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
