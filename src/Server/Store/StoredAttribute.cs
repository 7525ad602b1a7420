using System.Reflection;

namespace Quenvar.Lirra.Server;

/// <summary>
/// Marks a class of documents and gives the kind under which they are stored. Its members carry a
/// <see cref="JsonPropertyNameAttribute"/>. C# names may then change freely; stored names change only by a <see cref="StoreUpgrade"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
sealed class StoredAttribute(string kind) : Attribute
{
    public string Kind => kind;

    public static string KindOf(Type type) => type.GetCustomAttribute<StoredAttribute>()?.Kind
        ?? throw new InvalidOperationException($"{type.Name} needs a [Stored] attribute to be kept as a document");
}
