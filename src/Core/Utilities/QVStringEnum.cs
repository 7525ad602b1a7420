using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

namespace Quenvar.Utilities;

/// <summary>A member of a vocabulary that the server names by strings. Members are compared by identity.</summary>
public abstract class QVStringEnum(string? value)
{
    static readonly ConcurrentDictionary<Type, Func<string?, QVStringEnum?>> conversionHandlers = new();

    public string Value { get; } = value!;

    /// <summary>Finds the member of the given vocabulary; an unknown string is reported and gives none.</summary>
    public static QVStringEnum? FromString(Type type, string? value)
    {
        RunClassConstructor(type);
        return Check.That(conversionHandlers.TryGetValue(type, out var handler)) ? handler!(value) : null;
    }

    public static void RegisterConversionHandler(Type type, Func<string?, QVStringEnum?> handler) => conversionHandlers[type] = handler;

    public static void RunClassConstructor(Type type)
    {
        for (var current = type; current != null && current != typeof(object); current = current.BaseType)
            RuntimeHelpers.RunClassConstructor(current.TypeHandle);
    }
}

/// <summary>
/// A vocabulary whose members are static read-only fields of <typeparamref name="T"/>, each made with its string.
/// </summary>
public abstract class QVStringEnum<T> : QVStringEnum where T : QVStringEnum<T>
{
    static readonly Lock gate = new();
    static readonly Dictionary<string, T> map = [];
    static T[] members = [];

    static QVStringEnum() => RegisterConversionHandler(typeof(T), FromString);

    protected QVStringEnum(string? value) : base(value) => AddMember((T)this);

    /// <summary>All members in the order of their declaration; null when there are none.</summary>
    public static IReadOnlyList<T>? Members
    {
        get
        {
            RunClassConstructor(typeof(T));
            return members.Length == 0 ? null : members;
        }
    }

    public static T? FromString(string? value)
    {
        RunClassConstructor(typeof(T));
        if (string.IsNullOrEmpty(value))
            return null;
        T? found;
        lock (gate)
            map.TryGetValue(value, out found);
        Check.That(found != null, $"Invalid \"{typeof(T).Name}\" string enum value: {value}");
        return found;
    }

    /// <summary>The first member for which the predicate holds, in the order of declaration.</summary>
    public static T? FromString(string value, Func<T, string, bool> predicate) =>
        Members?.FirstOrDefault(member => predicate(member, value));

    public override string ToString() => $"{typeof(T).Name}.{Value}";

    static void AddMember(T member)
    {
        if (member.Value == null)
            return;
        lock (gate)
        {
            // The array is replaced and never changed, since other threads may be reading it.
            members = map.TryGetValue(member.Value, out var earlier)
                ? [.. members.Select(other => other == earlier ? member : other)]
                : [.. members, member];
            map[member.Value] = member;
        }
    }
}
