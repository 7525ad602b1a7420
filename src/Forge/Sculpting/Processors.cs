namespace Quenvar.Forge;

static class Processors
{
    /// <summary>Leaves half of the processors to the running game, and limits the memory for grids.</summary>
    public static ParallelOptions Half { get; } = new() { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) };
}
