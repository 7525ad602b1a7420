using System.Collections;

namespace Quenvar.Collections;

/// <summary>
/// Gives the item with the smallest priority first, and among equals the one that came first. Items may be null and may
/// be queued more than once. Safe on every thread.
/// </summary>
/// <remarks>Import this namespace inside your own: .NET has a queue of the same name that keeps no order among equals.</remarks>
public class PriorityQueue<TItem, TPriority>(Comparison<TPriority> comparison) : IEnumerable<TItem>
{
    readonly Lock gate = new();
    readonly List<Node> heap = [];

    // The tuple lets null be a key. The nodes of an item stand in the order of their arrival.
    readonly Dictionary<ValueTuple<TItem>, List<Node>> nodesOf = [];
    long arrivals;

    public PriorityQueue() : this(Comparer<TPriority>.Default)
    {
    }

    public PriorityQueue(IComparer<TPriority> comparer) : this(comparer.Compare)
    {
    }

    public int Count
    {
        get
        {
            lock (gate)
                return heap.Count;
        }
    }

    public TItem First => TryFirst(out var first) ? first : throw new InvalidOperationException("Cannot call .First on an empty queue");

    public bool TryFirst(out TItem first)
    {
        lock (gate)
        {
            first = heap.Count > 0 ? heap[0].Item : default!;
            return heap.Count > 0;
        }
    }

    public void Enqueue(TItem item, TPriority priority)
    {
        lock (gate)
            Add(item, priority);
    }

    /// <summary>Does nothing and returns false while the item is queued already.</summary>
    public bool EnqueueWithoutDuplicates(TItem item, TPriority priority)
    {
        lock (gate)
        {
            if (nodesOf.ContainsKey(new(item)))
                return false;
            Add(item, priority);
            return true;
        }
    }

    public TItem Dequeue() =>
        TryDequeue(out var first) ? first : throw new InvalidOperationException("Cannot call Dequeue() on an empty queue");

    public bool TryDequeue(out TItem first)
    {
        lock (gate)
        {
            first = default!;
            if (heap.Count == 0)
                return false;
            first = heap[0].Item;
            Take(heap[0]);
            return true;
        }
    }

    public bool Contains(TItem item)
    {
        lock (gate)
            return nodesOf.ContainsKey(new(item));
    }

    public void Remove(TItem item) => Demand(TryRemove(item), nameof(Remove), item);

    /// <summary>Removes the item that came first, if it is queued more than once.</summary>
    public bool TryRemove(TItem item)
    {
        lock (gate)
        {
            if (Find(item) is not { } node)
                return false;
            Take(node);
            return true;
        }
    }

    public void UpdatePriority(TItem item, TPriority priority) => Demand(TryUpdatePriority(item, priority), nameof(UpdatePriority), item);

    /// <summary>Changes the item's priority; among equals the order of arrival still counts.</summary>
    public bool TryUpdatePriority(TItem item, TPriority priority)
    {
        lock (gate)
        {
            if (Find(item) is not { } node)
                return false;
            node.Priority = priority;
            Settle(node);
            return true;
        }
    }

    public TPriority GetPriority(TItem item)
    {
        Demand(TryGetPriority(item, out var priority), nameof(GetPriority), item);
        return priority;
    }

    public bool TryGetPriority(TItem item, out TPriority priority)
    {
        lock (gate)
        {
            var node = Find(item);
            priority = node == null ? default! : node.Priority;
            return node != null;
        }
    }

    public void Clear()
    {
        lock (gate)
        {
            heap.Clear();
            nodesOf.Clear();
        }
    }

    /// <summary>A snapshot: the first item leads, the others follow in no order.</summary>
    public IEnumerator<TItem> GetEnumerator()
    {
        lock (gate)
            return heap.ConvertAll(node => node.Item).GetEnumerator();
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    static void Demand(bool isQueued, string operation, TItem item)
    {
        if (!isQueued)
            throw new InvalidOperationException($"Cannot call {operation}() on a node which is not enqueued: {item}");
    }

    Node? Find(TItem item) => nodesOf.TryGetValue(new(item), out var nodes) ? nodes[0] : null;

    void Add(TItem item, TPriority priority)
    {
        var node = new Node(item, priority, arrivals++) { Index = heap.Count };
        if (!nodesOf.TryGetValue(new(item), out var nodes))
            nodesOf[new(item)] = nodes = [];
        nodes.Add(node);
        heap.Add(node);
        Settle(node);
    }

    void Take(Node node)
    {
        var nodes = nodesOf[new(node.Item)];
        nodes.Remove(node);
        if (nodes.Count == 0)
            nodesOf.Remove(new(node.Item));

        var last = heap[^1];
        heap.RemoveAt(heap.Count - 1);
        if (last == node)
            return;
        Place(last, node.Index);
        Settle(last);
    }

    /// <summary>Moves a node up or down until its parent comes before it and its children after it.</summary>
    void Settle(Node node)
    {
        while (node.Index > 0 && heap[(node.Index - 1) / 2] is var parent && IsBefore(node, parent))
            Swap(node, parent);
        while (FirstChild(node.Index) is { } child && IsBefore(child, node))
            Swap(child, node);
    }

    Node? FirstChild(int index)
    {
        var left = 2 * index + 1;
        if (left >= heap.Count)
            return null;
        return left + 1 < heap.Count && IsBefore(heap[left + 1], heap[left]) ? heap[left + 1] : heap[left];
    }

    bool IsBefore(Node one, Node other)
    {
        var order = comparison(one.Priority, other.Priority);
        return order != 0 ? order < 0 : one.Arrival < other.Arrival;
    }

    void Swap(Node one, Node other)
    {
        var index = one.Index;
        Place(one, other.Index);
        Place(other, index);
    }

    void Place(Node node, int index)
    {
        heap[index] = node;
        node.Index = index;
    }

    sealed class Node(TItem item, TPriority priority, long arrival)
    {
        public TItem Item => item;
        public long Arrival => arrival;
        public TPriority Priority { get; set; } = priority;
        public int Index { get; set; }
    }
}
