namespace Quenvar.Lirra.Battle;

/// <summary>
/// Hashes everything that decides how a fight goes on. On request it also keeps each member by name, to find where two runs
/// differ.
/// </summary>
public sealed class StateTrail(bool keepMembers = false)
{
    readonly List<(string Owner, string Name, long Value)> members = [];
    string owner = "";

    public ulong Hash { get; private set; }

    public void Clear()
    {
        Hash = 0;
        members.Clear();
    }

    /// <summary>Sets the owner of the members that are added next.</summary>
    public void Enter(string name) => owner = name;

    public void Add(string name, long value)
    {
        Hash = (ulong.RotateLeft(Hash, 23) ^ (ulong)value) * 0x9E3779B97F4A7C15UL;
        if (keepMembers)
            members.Add((owner, name, value));
    }

    public void Add(string name, int value) => Add(name, (long)value);
    public void Add(string name, bool value) => Add(name, value ? 1L : 0);
    public void Add(string name, FP value) => Add(name, value.Raw);

    /// <summary>The first difference between the members of two runs; null if they are equal.</summary>
    public static string? FindDifference(StateTrail one, StateTrail other)
    {
        for (var i = 0; i < Math.Max(one.members.Count, other.members.Count); i++)
        {
            var left = one.members.ElementAtOrDefault(i);
            var right = other.members.ElementAtOrDefault(i);
            if (left != right)
                return left.Name == right.Name ? $"{left.Owner}.{left.Name}: {left.Value} / {right.Value}"
                    : $"{left.Owner}.{left.Name} / {right.Owner}.{right.Name}";
        }
        return null;
    }
}
