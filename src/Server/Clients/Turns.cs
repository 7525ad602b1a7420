using System.Diagnostics;

namespace Quenvar.Lirra.Server;

/// <summary>
/// Runs the server's work on one thread, piece by piece. Each owner's own work keeps its order, and the owners take turns: whoever has
/// little to do waits for one piece of work of each other owner, however much they have queued. Safe on every thread.
/// </summary>
sealed class Turns
{
    readonly Dictionary<object, Queue<Action>> waiting = [];

    /// <summary>The owners of waiting work, the next one first.</summary>
    readonly Queue<object> owners = [];
    bool isClosed;

    /// <summary>The longest that one piece of work has kept the others waiting.</summary>
    public TimeSpan Longest { get; set; }

    public void Start() => new Thread(TakeAll) { IsBackground = true, Name = "Turns" }.Start();

    /// <summary>Queues work that runs after everything that its owner has queued before.</summary>
    /// <param name="owner">The address of the machine that asks for it, or the server itself.</param>
    public Task<T> Run<T>(object owner, Func<T> work)
    {
        var result = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        Add(owner, () =>
        {
            try
            {
                result.SetResult(work());
            }
            catch (Exception failure)
            {
                result.SetException(failure);
            }
        });
        return result.Task;
    }

    /// <summary>Takes no more work; what is queued still runs.</summary>
    public void Close()
    {
        lock (waiting)
        {
            isClosed = true;
            Monitor.Pulse(waiting);
        }
    }

    void Add(object owner, Action work)
    {
        lock (waiting)
        {
            ObjectDisposedException.ThrowIf(isClosed, this);
            if (!waiting.TryGetValue(owner, out var own))
            {
                waiting.Add(owner, own = []);
                owners.Enqueue(owner);
            }
            own.Enqueue(work);
            Monitor.Pulse(waiting);
        }
    }

    void TakeAll()
    {
        while (Take() is { } work)
        {
            var start = Stopwatch.GetTimestamp();
            work();
            if (Stopwatch.GetElapsedTime(start) is var held && held > Longest)
                Longest = held;
        }
    }

    /// <summary>Waits for work; null once the queue is closed and empty.</summary>
    Action? Take()
    {
        lock (waiting)
        {
            while (owners.Count == 0 && !isClosed)
                Monitor.Wait(waiting);
            if (!owners.TryDequeue(out var owner))
                return null;
            var own = waiting[owner];
            var work = own.Dequeue();
            if (own.Count > 0)
                owners.Enqueue(owner);
            else
                waiting.Remove(owner);
            return work;
        }
    }
}
