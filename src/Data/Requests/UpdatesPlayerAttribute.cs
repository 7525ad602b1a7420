using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Quenvar.Lirra.Data;

/// <summary>
/// Marks a property of a <see cref="PlayerResponse"/> whose value belongs into the player's document. One record or a list of them
/// goes into the <see cref="PlayerRecords{T}"/> of that record type; any other value replaces the member of its own type.
/// A null value changes nothing.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class UpdatesPlayerAttribute : Attribute
{
    static readonly ConcurrentDictionary<Type, (PropertyInfo Source, PropertyInfo Target, bool Replace)[]> plans = new();

    /// <summary>The list is complete: records that it lacks are removed.</summary>
    public bool Replace { get; init; }

    internal static void Apply(PlayerResponse reply, PlayerData player)
    {
        foreach (var (source, target, replace) in plans.GetOrAdd(reply.GetType(), Plan))
        {
            if (source.GetValue(reply) is not { } value)
                continue;
            if (target.GetValue(player) is IPlayerRecords records)
                records.Take((value as IEnumerable ?? new[] { value }).Cast<PlayerRecord>(), replace);
            else
                target.SetValue(player, value);
        }
    }

    static (PropertyInfo, PropertyInfo, bool)[] Plan(Type reply) =>
    [
        .. from source in reply.GetProperties()
           let mark = source.GetCustomAttribute<UpdatesPlayerAttribute>()
           where mark != null
           let target = typeof(PlayerData).GetProperties()
               .Single(member => member.IsDefined(typeof(JsonPropertyNameAttribute)) && ItemType(member) == ItemType(source))
           select (source, target, mark.Replace),
    ];

    static Type ItemType(PropertyInfo property) =>
        property.PropertyType.GetElementType() ?? property.PropertyType.GenericTypeArguments.FirstOrDefault() ?? property.PropertyType;
}
