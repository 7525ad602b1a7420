using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Running;
using Quenvar.Lirra.Battle;

BenchmarkRunner.Run<FightBenchmarks>(args: args);

/// <summary>A step should take at most 10 microseconds, a quiet one allocate nothing, and a match of three rounds take 150 ms.</summary>
[MemoryDiagnoser, ShortRunJob]
public class FightBenchmarks
{
    readonly MainGameplayManager quiet = TestFight.Start();
    int seed;

    /// <summary>Both fighters stand still. A new round begins before this one runs out of time.</summary>
    [Benchmark]
    public ulong QuietStep()
    {
        if (!quiet.IsRoundActive || quiet.TimerStateMachine!.CurrentState != BattleTimerStateType.NormalBattle)
        {
            quiet.InitRound();
            quiet.SendStartRoundSignal();
        }
        quiet.FixedStep();
        return quiet.StateHash;
    }

    /// <summary>A match between two AIs, of about 6,000 steps.</summary>
    [Benchmark]
    public SparringResult Match() => new SparringMatch(TestFight.Setup(), ++seed % 100).Run();
}
