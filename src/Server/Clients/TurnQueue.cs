namespace Quenvar.Lirra.Server;

/// <summary>
/// Work that waits for its turn, on one thread. Each owner's own work keeps its order, and the owners take turns: whoever has little to do
/// waits for one piece of work of each other owner, however much they have queued. Safe on every thread.
/// </summary>
sealed class TurnQueue
{
    readonly Dictionary<object, Queue<Action>> waiting = [];

    /// <summary>The owners of waiting work, the next one first.</summary>
    readonly Queue<object> owners = [];
    bool isClosed;

    public void Add(object owner, Action work)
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

    /// <summary>Waits for work; null once the queue is closed and empty.</summary>
    public Action? Take()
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

    /// <summary>Takes no more work; what is queued can still be taken.</summary>
    public void Close()
    {
        lock (waiting)
        {
            isClosed = true;
            Monitor.Pulse(waiting);
        }
    }
}
