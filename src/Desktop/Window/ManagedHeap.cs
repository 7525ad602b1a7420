namespace Quenvar.Lirra.Desktop;

/// <summary>Collects garbage earlier than the runtime, which would let building figures and music take a hundred megabytes more.</summary>
static class ManagedHeap
{
    /// <summary>The bytes of new objects after which a collection starts.</summary>
    const long MaxNew = 30 << 20;

    static readonly TimeSpan interval = TimeSpan.FromMilliseconds(50);

    /// <summary>Starts a full collection that runs beside the game and hardly interrupts it.</summary>
    public static void Collect() => GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);

    /// <summary>Watches the heap until the program ends.</summary>
    public static async Task Watch()
    {
        using var timer = new PeriodicTimer(interval);
        var (counted, collections) = (0L, 0);
        while (await timer.WaitForNextTickAsync().ConfigureAwait(false))
        {
            var (allocated, collected) = (GC.GetTotalAllocatedBytes(), GC.CollectionCount(GC.MaxGeneration));
            if (collected == collections && allocated - counted < MaxNew)
                continue;
            if (collected == collections)
                Collect();
            (counted, collections) = (allocated, GC.CollectionCount(GC.MaxGeneration));
        }
    }
}
