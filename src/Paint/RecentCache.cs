namespace Quenvar.Paint;

/// <summary>Keeps what was asked for lately. When it is full, it forgets what nobody asked for since the last time.</summary>
sealed class RecentCache<TKey, TValue>(int size) where TKey : notnull
{
    Dictionary<TKey, TValue> young = [];
    Dictionary<TKey, TValue> old = [];

    public TValue GetOrAdd(TKey key, Func<TKey, TValue> make)
    {
        lock (this)
        {
            if (young.TryGetValue(key, out var known))
                return known;
            if (old.TryGetValue(key, out known))
                return Keep(key, known);
        }
        var made = make(key);
        lock (this)
            return Keep(key, made);
    }

    TValue Keep(TKey key, TValue value)
    {
        if (young.Count >= size)
            (old, young) = (young, []);
        return young[key] = value;
    }
}
