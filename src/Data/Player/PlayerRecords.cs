using System.Collections.Concurrent;
using System.Collections.ObjectModel;
using System.Reflection;

namespace Quenvar.Lirra.Data;

/// <summary>A record in a player's document, identified by its key among those of its type.</summary>
public abstract class PlayerRecord
{
    static readonly ConcurrentDictionary<Type, PropertyInfo[]> members = new();

    /// <summary>Identifies the record among those of its type.</summary>
    protected internal abstract string Key { get; }

    /// <summary>Copies the values of a newer record, so that references to this one stay valid.</summary>
    internal void Update(PlayerRecord newer)
    {
        foreach (var member in members.GetOrAdd(GetType(), static type =>
            [.. type.GetProperties().Where(property => property.CanWrite && property.IsDefined(typeof(JsonPropertyNameAttribute)))]))
            member.SetValue(this, member.GetValue(newer));
    }
}

/// <summary>A <see cref="PlayerRecords{T}"/> of any record type.</summary>
interface IPlayerRecords
{
    /// <summary>Puts records in; with <paramref name="replace"/> it also removes all others.</summary>
    void Take(IEnumerable<PlayerRecord> records, bool replace);
}

/// <summary>The records of one kind in a player's document, in the order in which they came. Tells when they change.</summary>
public sealed class PlayerRecords<T> : Collection<T>, IPlayerRecords where T : PlayerRecord
{
    /// <summary>Raised once after records were added, removed or changed.</summary>
    public Signal Changed { get; } = new();

    public T? Find(string? key) => this.FirstOrDefault(record => record.Key == key);
    public bool Has(string? key) => Find(key) != null;

    /// <summary>Updates the records whose keys are known and appends the others.</summary>
    public void Put(params IReadOnlyCollection<T> records)
    {
        foreach (var record in records)
            if (Find(record.Key) is not { } known)
                Add(record);
            else if (known != record)
                known.Update(record);
        if (records.Count > 0)
            RaiseChanged();
    }

    /// <summary>Removes the records with these keys and returns them.</summary>
    public T[] Remove(params IReadOnlyCollection<string> keys)
    {
        T[] removed = [.. this.Where(record => keys.Contains(record.Key))];
        foreach (var record in removed)
            Remove(record);
        if (removed.Length > 0)
            RaiseChanged();
        return removed;
    }

    /// <summary>Replaces all records.</summary>
    public void Replace(IEnumerable<T> records)
    {
        T[] others = [.. records];
        Clear();
        foreach (var record in others)
            Add(record);
        RaiseChanged();
    }

    void IPlayerRecords.Take(IEnumerable<PlayerRecord> records, bool replace)
    {
        T[] taken = [.. records.Cast<T>()];
        if (!replace)
        {
            Put(taken);
            return;
        }
        foreach (var record in taken)
            Find(record.Key)?.Update(record);
        Replace(taken.Select(record => Find(record.Key) ?? record));
    }

    /// <summary>Called after a record was changed in place.</summary>
    public void RaiseChanged() => Changed.Raise();
}
