namespace Quenvar.Engine;

public sealed partial class World
{
    int expected;

    /// <summary>The 3D place that fills the window behind the interface; null when there is none.</summary>
    public Stage? Stage { get; set; }

    /// <summary>Tells of something that is made on other threads and will show; whoever takes a picture can wait for it.</summary>
    public T Expect<T>(T work) where T : Task
    {
        // Counted, not kept: whole arenas would live as long as their tasks.
        Interlocked.Increment(ref expected);
        work.ContinueWith(_ => Interlocked.Decrement(ref expected), TaskScheduler.Default);
        return work;
    }

    /// <summary>Everything that will show is made.</summary>
    public bool IsComplete => Volatile.Read(ref expected) == 0 && Photos.Count == 0 && posted.IsEmpty;
}
