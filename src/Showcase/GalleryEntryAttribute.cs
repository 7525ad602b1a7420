namespace Quenvar.Lirra.Showcase;

/// <summary>
/// Marks a component that shows one thing by itself, with made-up data: "lirra gallery NAME" puts it on an empty scene.
/// It is found wherever it stands.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class GalleryEntryAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
