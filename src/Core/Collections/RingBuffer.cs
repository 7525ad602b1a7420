using System.Collections;

namespace Quenvar.Collections;

/// <summary>The last few elements, the oldest at index 0: adding to a full buffer drops the oldest. For one thread at a time.</summary>
public sealed class RingBuffer<T>(int capacity) : IList<T>
{
    readonly T[] buffer = new T[capacity > 0 ? capacity : throw new ArgumentException("Must be greater than zero", nameof(capacity))];
    int oldest;
    long version;

    public int Capacity => buffer.Length;
    public int Count { get; private set; }
    bool ICollection<T>.IsReadOnly => false;

    /// <summary>Reads an element. Writing inserts one there, as <see cref="Insert"/> does; it replaces none.</summary>
    public T this[int index]
    {
        get => Slot(Existing(index));
        set => Insert(index, value);
    }

    public void Add(T item)
    {
        if (Count == Capacity)
        {
            Slot(0) = item;
            oldest = (oldest + 1) % Capacity;
        }
        else
        {
            Slot(Count++) = item;
        }
        version++;
    }

    /// <summary>Moves the newer elements on by one; in a full buffer the newest of them is lost.</summary>
    public void Insert(int index, T item)
    {
        if (index == Count)
        {
            Add(item);
            return;
        }
        Existing(index);
        if (Count < Capacity)
            Count++;
        for (var i = Count - 1; i > index; i--)
            Slot(i) = Slot(i - 1);
        Slot(index) = item;
        version++;
    }

    public void RemoveAt(int index)
    {
        for (var i = Existing(index); i < Count - 1; i++)
            Slot(i) = Slot(i + 1);
        Slot(--Count) = default!;
        version++;
    }

    public bool Remove(T item)
    {
        var index = IndexOf(item);
        if (index >= 0)
            RemoveAt(index);
        return index >= 0;
    }

    public int IndexOf(T item)
    {
        for (var i = 0; i < Count; i++)
            if (EqualityComparer<T>.Default.Equals(item, Slot(i)))
                return i;
        return -1;
    }

    public bool Contains(T item) => IndexOf(item) >= 0;

    public void CopyTo(T[] array, int arrayIndex)
    {
        for (var i = 0; i < Count; i++)
            array[arrayIndex + i] = Slot(i);
    }

    public void Clear()
    {
        Array.Clear(buffer);
        oldest = Count = 0;
        version++;
    }

    public IEnumerator<T> GetEnumerator()
    {
        var seen = version;
        for (var i = 0; i < Count; i++)
            yield return version == seen ? Slot(i) : throw new InvalidOperationException("Collection changed");
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    ref T Slot(int index) => ref buffer[(int)((oldest + (long)index) % Capacity)];
    int Existing(int index) => index >= 0 && index < Count ? index : throw new IndexOutOfRangeException();
}
