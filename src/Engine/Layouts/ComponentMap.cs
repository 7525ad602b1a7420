using System.Collections.Concurrent;
using System.Reflection;

namespace Quenvar.Engine;

/// <summary>The properties and elements of a component class that layout files can set, found once by reflection.</summary>
sealed class ComponentMap
{
    const BindingFlags Everything = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly ConcurrentDictionary<Type, ComponentMap> maps = new();
    static volatile Known known = new(0, []);

    readonly Dictionary<string, PropertyInfo> properties = new(StringComparer.OrdinalIgnoreCase);

    ComponentMap(Type type)
    {
        // From the class to its base classes, so that a hiding property wins over the hidden one.
        for (var level = type; level != typeof(object) && level != null; level = level.BaseType)
        {
            var declared = level.GetProperties(Everything);
            foreach (var property in declared)
                if (property.SetMethod is { IsPublic: true } && property.GetIndexParameters().Length == 0)
                    properties.TryAdd(property.Name, property);
            // Not with GetMembers: the runtime would keep each inherited method once for each class.
            Elements.AddRange(declared.Concat<MemberInfo>(level.GetFields(Everything))
                .Where(member => member.IsDefined(typeof(ElementAttribute))));
        }
    }

    /// <summary>The members marked with <see cref="ElementAttribute"/>.</summary>
    public List<MemberInfo> Elements { get; } = [];

    public PropertyInfo? Property(string name) => properties.GetValueOrDefault(name);

    public static ComponentMap Of(Type type) => maps.GetOrAdd(type, static wanted => new(wanted));

    public static Type TypeOf(MemberInfo member) => member is FieldInfo field ? field.FieldType : ((PropertyInfo)member).PropertyType;

    public static void Set(MemberInfo member, object target, object? value)
    {
        if (member is FieldInfo field)
            field.SetValue(target, value);
        else
            ((PropertyInfo)member).SetValue(target, value);
    }

    /// <summary>A component class by its short name, from any loaded assembly.</summary>
    public static Type? Find(string name)
    {
        // Layouts are read on several threads, so the types and the number of assemblies are replaced together.
        var (seen, types) = known;
        if (types.TryGetValue(name, out var type))
            return type;
        var assemblies = AppDomain.CurrentDomain.GetAssemblies();
        if (assemblies.Length == seen)
            return null;
        var found = ByName(assemblies).ToDictionary(same => same.Key, same => same.Last());
        known = new(assemblies.Length, found);
        return found.GetValueOrDefault(name);
    }

    /// <summary>The component classes of these assemblies by the names that layouts use.</summary>
    public static ILookup<string, Type> ByName(Assembly[] assemblies)
    {
        var engine = typeof(Component).Assembly;
        return assemblies
            .Where(assembly => assembly == engine || assembly.GetReferencedAssemblies().Any(used => used.Name == engine.GetName().Name))
            .SelectMany(assembly => assembly.GetTypes())
            .Where(type => type is { IsAbstract: false, IsNested: false } && typeof(Component).IsAssignableFrom(type))
            .ToLookup(type => type.Name.Split('`')[0]);
    }

    /// <summary>The component classes found when so many assemblies were loaded.</summary>
    sealed record Known(int Assemblies, Dictionary<string, Type> Types);
}
