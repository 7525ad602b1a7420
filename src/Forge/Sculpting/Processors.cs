namespace Quenvar.Forge;

static class Processors
{
    static readonly int half = Math.Max(1, Environment.ProcessorCount / 2);

    /// <summary>
    /// Leaves half of the processors to the running game, however many figures and arenas are being built at the same time. This also
    /// limits the memory for grids.
    /// </summary>
    public static ParallelOptions Half { get; } = new()
    {
        MaxDegreeOfParallelism = half,
        TaskScheduler = new ConcurrentExclusiveSchedulerPair(TaskScheduler.Default, half).ConcurrentScheduler,
    };
}
