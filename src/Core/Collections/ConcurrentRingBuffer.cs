using System.Numerics;
using System.Runtime.InteropServices;

namespace Quenvar.Collections;

/// <summary>A lock-free queue from one thread to one other. A thread that finds it full or empty spins.</summary>
public sealed class ConcurrentRingBuffer<T>(int capacity)
{
    readonly T[] entries = new T[BitOperations.RoundUpToPowerOf2((uint)Math.Max(capacity, 2))];

    // Both count items since the beginning. Each is written by one thread only.
    PaddedLong consumed;
    PaddedLong produced;

    public int Capacity => entries.Length;

    /// <summary>A snapshot: both threads may have changed it since.</summary>
    public int Count
    {
        get
        {
            // In this order the difference can be too small, but never below zero.
            var taken = Volatile.Read(ref consumed.Value);
            return (int)Math.Min(Volatile.Read(ref produced.Value) - taken, Capacity);
        }
    }

    /// <summary>For the producing thread only.</summary>
    public void Enqueue(T item)
    {
        var next = produced.Value + 1;
        var spin = new SpinWait();
        while (next - Volatile.Read(ref consumed.Value) > Capacity)
            spin.SpinOnce(sleep1Threshold: -1);
        Slot(next) = item;
        Volatile.Write(ref produced.Value, next);
    }

    /// <summary>For the consuming thread only; waits for an item.</summary>
    public T Dequeue()
    {
        T item;
        var spin = new SpinWait();
        while (!TryDequeue(out item))
            spin.SpinOnce(sleep1Threshold: -1);
        return item;
    }

    /// <summary>For the consuming thread only; never waits.</summary>
    public bool TryDequeue(out T item)
    {
        var next = consumed.Value + 1;
        item = default!;
        if (Volatile.Read(ref produced.Value) < next)
            return false;
        item = Slot(next);
        Slot(next) = default!;
        Volatile.Write(ref consumed.Value, next);
        return true;
    }

    ref T Slot(long number) => ref entries[number & (entries.Length - 1)];
}

/// <summary>A number alone on its cache line, so that two threads never write to the same line.</summary>
[StructLayout(LayoutKind.Explicit, Size = 2 * CacheLineSize)]
struct PaddedLong
{
    const int CacheLineSize = 64;
    [FieldOffset(CacheLineSize)] public long Value;
}
