/*
 * Clones an object tree in two passes. CopyTree first makes all objects and components and records
 * which copy belongs to which original; Clone then copies the component fields. The order matters,
 * because a field may point to something further down the tree whose copy must exist by then.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Quenvar.Engine;

public sealed partial class SceneObject
{
    static readonly ConcurrentDictionary<Type, FieldInfo[]> copiedFields = new();

    /// <summary>
    /// Copies the object with everything below it. Components keep their values, and where they point into the original they
    /// point into the copy. Listeners and running routines stay behind.
    /// </summary>
    public SceneObject Clone(SceneObject? parent = null) => World.Build(() =>
    {
        Dictionary<object, object> copies = [];
        var copy = CopyTree(parent, copies);
        foreach (var (original, made) in copies)
            if (original is Component)
                foreach (var field in FieldsOf(original.GetType()))
                    field.SetValue(made, field.GetValue(original) is { } value ? copies.GetValueOrDefault(value, value) : null);
        return copy;
    });

    SceneObject CopyTree(SceneObject? parent, Dictionary<object, object> copies)
    {
        var copy = World.Create(Name, parent);
        copies[this] = copy;
        (copy.Layer, copy.Tag) = (Layer, Tag);
        copy.SetActive(ActiveSelf);
        // Reading the field, not the property, avoids creating a placement that the original never
        // needed.
        if (placement != null)
            copy.Placement.CopyFrom(placement);
        if (rect != null)
            copy.Rect.CopyFrom(rect);
        foreach (var component in components)
        {
            var made = copy.Add(component.GetType());
            made.Enabled = component.Enabled;
            copies[component] = made;
        }
        foreach (var child in children)
            if (!child.IsDoomed)
                child.CopyTree(copy, copies);
        return copy;
    }

    static FieldInfo[] FieldsOf(Type type) => copiedFields.GetOrAdd(type, static wanted =>
    {
        List<FieldInfo> fields = [];
        // Reflection does not return the private fields of base classes, so each level is asked
        // for its own. The walk stops before Component, whose state is set up by Add.
        for (var level = wanted; level != typeof(Component); level = level.BaseType!)
            fields.AddRange(level.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                .Where(field => !field.IsInitOnly && level.GetEvent(field.Name) == null));
        return [.. fields];
    });
}
