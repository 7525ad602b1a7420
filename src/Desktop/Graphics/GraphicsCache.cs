namespace Quenvar.Lirra.Desktop;

/// <summary>Caches data on the graphics card. Above its limit it removes what has not been used for the longest time.</summary>
/// <param name="unusedFrames">Data counts as unused after so many frames, because buttons change back and lists scroll back.</param>
sealed class GraphicsCache<TKey, TData>(long limit, int unusedFrames = 120) : IDisposable where TKey : notnull where TData : IGraphicsData
{
    sealed class Entry(TData data)
    {
        public readonly TData Data = data;
        public long LastUse;
    }

    readonly Dictionary<TKey, Entry> entries = [];
    long frame, bytes;

    /// <summary>Unlike the other methods it does not count as a use.</summary>
    public bool Contains(TKey key) => entries.ContainsKey(key);

    public bool TryGet(TKey key, out TData data)
    {
        var found = entries.TryGetValue(key, out var entry);
        data = found ? entry!.Data : default!;
        if (found)
            entry!.LastUse = frame;
        return found;
    }

    public TData Get(TKey key, Func<TKey, TData> load) => TryGet(key, out var data) ? data : Add(key, load(key));

    public TData Add(TKey key, TData data)
    {
        Remove(key);
        entries[key] = new(data) { LastUse = frame };
        bytes += data.Bytes;
        return data;
    }

    /// <summary>Makes data the first to be removed, unless it is used again.</summary>
    public void Release(TKey key)
    {
        if (entries.TryGetValue(key, out var entry))
            entry.LastUse = long.MinValue;
    }

    public void Remove(TKey key)
    {
        if (!entries.Remove(key, out var entry))
            return;
        bytes -= entry.Data.Bytes;
        entry.Data.Dispose();
    }

    /// <summary>Ends a frame. Recently used data stays, even above the limit.</summary>
    public void EndFrame()
    {
        if (bytes > limit)
            foreach (var (key, _) in entries.Where(pair => pair.Value.LastUse < frame - unusedFrames)
                .OrderBy(pair => pair.Value.LastUse).ToArray())
            {
                Remove(key);
                // Some room, so that the next frame need not sort again.
                if (bytes < limit * 3 / 4)
                    break;
            }
        frame++;
    }

    public void Dispose()
    {
        foreach (var entry in entries.Values)
            entry.Data.Dispose();
        entries.Clear();
    }
}
