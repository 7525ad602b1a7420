using System.Reflection;

namespace Quenvar.Lirra.Server;

/// <summary>
/// Marks a class of documents and gives the kind under which they are stored. Its members carry a
/// <see cref="JsonPropertyNameAttribute"/>. C# names may then change freely; stored names change only by a <see cref="StoreUpgrade"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
sealed class StoredAttribute(string kind) : Attribute
{
    static readonly Dictionary<string, Type> types = typeof(StoredAttribute).Assembly.GetTypes()
        .Where(type => type.IsDefined(typeof(StoredAttribute), false)).ToDictionary(KindOf);

    public string Kind => kind;

    /// <summary>Null for the kind of another version.</summary>
    public static Type? FindType(string kind) => types.GetValueOrDefault(kind);

    public static string KindOf(Type type) => type.GetCustomAttribute<StoredAttribute>()?.Kind
        ?? throw new InvalidOperationException($"{type.Name} needs a [Stored] attribute to be kept as a document");
}
