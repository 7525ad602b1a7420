using System.Reflection;
using System.Xml;
using System.Xml.Linq;

namespace Quenvar.Engine;

/// <summary>
/// One parsed element of a layout file: what to create and which properties to set. There are thousands, with few values each, so
/// arrays take the place of lists.
/// </summary>
sealed class LayoutPlan
{
    public required string Location { get; init; }
    public required string Element { get; init; }
    public string Name { get; private set; } = "";

    /// <summary>The component class; that of its root for another layout. Null for an unknown element.</summary>
    public Type? Type { get; private init; }
    public string? Layout { get; private init; }
    public (PropertyInfo Property, object? Value)[] Values { get; private set; } = [];
    public Action<Rect>[] Rect { get; private set; } = [];

    /// <summary>Further components of the same object, and what to set there.</summary>
    public (Type Type, PropertyInfo? Property, object? Value)[] Others { get; private set; } = [];
    public LayoutPlan[] Children { get; private set; } = [];

    /// <summary>What is wrong with the element; reported whenever it is built.</summary>
    public string[] Problems { get; set; } = [];

    public static LayoutPlan Read(XElement element, string file, LayoutFiles files, Type? root = null)
    {
        var name = element.Name.LocalName;
        var isLayout = root == null && element.Parent != null && files.Has(name);
        var type = isLayout ? files.RootType(name) : ComponentMap.Find(name);
        var elementName = element.Attribute("name")?.Value ?? "";
        if (type is { IsGenericTypeDefinition: true })
            type = CloseGeneric(type, root ?? ComponentMap.Find(element.Document!.Root!.Name.LocalName), elementName);
        var plan = new LayoutPlan
        {
            Location = $"{file}({((IXmlLineInfo)element).LineNumber})", Element = name, Name = elementName,
            Type = type, Layout = isLayout ? name : null,
        };
        if (type == null)
        {
            plan.Problems = [$"there is no element {name}"];
            return plan;
        }
        // The style comes first: other properties may depend on it.
        foreach (var attribute in element.Attributes().OrderByDescending(attribute => attribute.Name.LocalName == "style"))
            plan.Read(attribute.Name.LocalName, attribute.Value, files);
        plan.Children = [.. element.Elements().Select(child => Read(child, file, files))];
        return plan;
    }

    void Read(string name, string text, LayoutFiles files)
    {
        if (name == "name")
            return;
        if (name == "with")
        {
            foreach (var other in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                if (ComponentMap.Find(other) is { } found)
                    Others = [.. Others, (found, null, null)];
                else
                    Problems = [.. Problems, $"there is no component {other}"];
        }
        else if (name.Split('.') is [var owner, var member] && ComponentMap.Find(owner) is { } type
            && ComponentMap.Of(type).Property(member) is { } further)
        {
            if (Value(name, text, further, files) is { } value)
                Others = [.. Others, (type, further, value)];
        }
        else if (ComponentMap.Of(Type!).Property(name) is { } property)
        {
            if (Value(name, text, property, files) is { } value)
                Values = [.. Values, (property, value)];
        }
        else if (LayoutValues.ReadRect(name, text) is { } set)
            Rect = [.. Rect, set];
        else
            Problems = [.. Problems, $"{Element} has no attribute {name}=\"{text}\""];
    }

    object? Value(string name, string text, PropertyInfo property, LayoutFiles files)
    {
        if (LayoutValues.Read(text, property.PropertyType, files.Painter) is { } value)
            return value;
        Problems = [.. Problems, $"\"{text}\" is no value for {name} of {Element}"];
        return null;
    }

    /// <summary>Finds the item type of a generic list from the member that takes it.</summary>
    static Type? CloseGeneric(Type open, Type? owner, string name) => owner == null ? null : ComponentMap.Of(owner).Elements
        .Where(member => member.Name == name).Select(ComponentMap.TypeOf)
        .FirstOrDefault(type => type.IsGenericType && type.GetGenericTypeDefinition() == open);
}
