using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Running;
using Quenvar.Lirra.Battle;

BenchmarkRunner.Run<FightBenchmarks>(args: args);

/// <summary>A step may take 10 microseconds, a quiet one allocates nothing, a match of three rounds is over in 150 ms.</summary>
[MemoryDiagnoser, ShortRunJob]
public class FightBenchmarks
{
    readonly MainGameplayManager quiet = TestFight.Start();
    int seed;

    /// <summary>Both fighters stand; the clock is set back before the round ends.</summary>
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

    /// <summary>Two players who fight; divide by some 6,000 steps for one step.</summary>
    [Benchmark]
    public SparringResult Match() => new SparringMatch(TestFight.Setup(), ++seed % 100).Run();
}
