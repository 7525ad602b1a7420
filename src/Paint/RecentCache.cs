namespace Quenvar.Paint;

/// <summary>A cache of the recently used values. When it is full, it drops those that were not used since it was last full.</summary>
sealed class RecentCache<TKey, TValue>(int size) where TKey : notnull
{
    readonly Lock gate = new();
    Dictionary<TKey, TValue> recent = [];
    Dictionary<TKey, TValue> old = [];

    public TValue GetOrAdd(TKey key, Func<TKey, TValue> make)
    {
        lock (gate)
        {
            if (recent.TryGetValue(key, out var known))
                return known;
            if (old.TryGetValue(key, out known))
                return Keep(key, known);
        }
        var made = make(key);
        lock (gate)
            return Keep(key, made);
    }

    TValue Keep(TKey key, TValue value)
    {
        if (recent.Count >= size)
            (old, recent) = (recent, []);
        return recent[key] = value;
    }
}
