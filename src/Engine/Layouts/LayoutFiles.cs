using System.Collections.Concurrent;
using System.Reflection;
using System.Xml;
using System.Xml.Linq;

namespace Quenvar.Engine;

/// <summary>Builds the objects that layout files describe. An element is a component class or another layout.</summary>
public sealed class LayoutFiles
{
    readonly World world;
    readonly ConcurrentDictionary<string, LayoutPlan> plans = [];
    readonly ConcurrentDictionary<string, Type?> rootTypes = [];
    readonly HashSet<string> building = [];
    Dictionary<string, string>? files;

    internal LayoutFiles(World world) => this.world = world;

    /// <summary>The folder with the layout files, which has a subfolder for each feature.</summary>
    public string Folder { get; set { field = value; files = null; plans.Clear(); rootTypes.Clear(); } } = ContentFiles.PathOf("ui");

    /// <summary>Finds a localised text by its key; null when there is none.</summary>
    public Func<string, string?> Texts { get; set; } = static _ => null;

    /// <summary>Reads every file on another thread, so that no screen waits for its own when it first opens.</summary>
    public void ReadAhead() => Task.Run(() =>
    {
        foreach (var name in Names)
            Plan(name);
    });

    /// <summary>Updates the texts of everything that was built, after a change of language.</summary>
    public void RefreshTexts()
    {
        foreach (var text in world.FindAll<LocalizedText>(includeInactive: true))
            text.Refresh(Texts);
    }

    /// <summary>Raised with file, line and fault whenever a faulty element is built. Without a listener it is logged.</summary>
    public event Action<string>? ProblemFound;

    internal IPainter Painter => world.Screen.Painter;

    Dictionary<string, string> Files => files ??= !Directory.Exists(Folder) ? [] : Directory
        .EnumerateFiles(Folder, "*.xml", SearchOption.AllDirectories)
        .ToDictionary(file => Path.GetFileNameWithoutExtension(file)!, file => file);

    public IEnumerable<string> Names => Files.Keys;
    public bool Has(string name) => Files.ContainsKey(name);

    /// <summary>Builds the layout of a component class and returns the component.</summary>
    public T Build<T>(SceneObject? parent = null) where T : Component =>
        Build(typeof(T).Name, parent).Get<T>() ?? CreateWithoutLayout<T>(parent);

    /// <summary>Builds a layout by its name. A class without a file is made as it is.</summary>
    public SceneObject Build(string name, SceneObject? parent = null) => world.Build(() => Make(name, parent));

    T CreateWithoutLayout<T>(SceneObject? parent) where T : Component
    {
        Report($"The layout {typeof(T).Name} is no {typeof(T).Name}");
        return (T)world.Create(typeof(T).Name, parent).Add(typeof(T));
    }

    /// <summary>Reads only the root element: two layouts may contain each other, which is reported when one is built.</summary>
    internal Type? RootType(string layout) => rootTypes.GetOrAdd(layout, name =>
    {
        try
        {
            using var reader = XmlReader.Create(Files[name]);
            reader.MoveToContent();
            return ComponentMap.Find(reader.LocalName);
        }
        catch (Exception e) when (IsUnreadable(e))
        {
            return null;
        }
    });

    static bool IsUnreadable(Exception e) => e is XmlException or IOException or UnauthorizedAccessException;

    LayoutPlan? Plan(string name)
    {
        if (plans.TryGetValue(name, out var plan))
            return plan;
        if (!Files.TryGetValue(name, out var file))
            return null;
        var shortName = Path.GetRelativePath(Folder, file);
        try
        {
            var root = XDocument.Load(file, LoadOptions.SetLineInfo).Root!;
            plan = LayoutPlan.Read(root, shortName, this);
        }
        catch (Exception e) when (IsUnreadable(e))
        {
            plan = new() { Location = shortName, Element = name, Problems = [e.Message] };
        }
        return plans[name] = plan;
    }

    SceneObject Make(string name, SceneObject? parent)
    {
        if (Plan(name) is not { } plan)
        {
            if (ComponentMap.Find(name) is not { ContainsGenericParameters: false } type)
                return Missing(name, $"There is no layout {name}", parent);
            var made = world.Create(name, parent);
            made.Add(type);
            return made;
        }
        if (!building.Add(name))
            return Missing(name, $"{plan.Location}: {name} contains itself", parent);
        try
        {
            Dictionary<string, SceneObject> elements = [];
            var root = Make(plan, parent, elements);
            if (root.Name.Length == 0)
                root.Name = name;
            if (plan.Type != null)
                Bind(plan, root, elements);
            return root;
        }
        finally
        {
            building.Remove(name);
        }
    }

    SceneObject Make(LayoutPlan plan, SceneObject? parent, Dictionary<string, SceneObject> elements)
    {
        foreach (var problem in plan.Problems)
            Report($"{plan.Location}: {problem}");
        if (plan.Type == null)
            return Missing(plan.Element, null, parent);
        var made = plan.Layout != null ? Make(plan.Layout, parent) : world.Create(plan.Element, parent);
        if (plan.Name.Length > 0)
        {
            made.Name = plan.Name;
            elements[plan.Name] = made;
        }
        foreach (var set in plan.Rect)
            set(made.Rect);
        var component = plan.Layout == null ? made.Add(plan.Type) : made.Components.FirstOrDefault(plan.Type.IsInstanceOfType);
        foreach (var (property, value) in plan.Values)
            if (component != null)
                Set(plan, component, property, value);
        foreach (var (type, property, value) in plan.Others)
        {
            var other = made.Components.FirstOrDefault(type.IsInstanceOfType) ?? made.Add(type);
            if (property != null)
                Set(plan, other, property, value);
        }
        var inside = (component as IContainer)?.Inside ?? made;
        foreach (var child in plan.Children)
            Make(child, inside, elements);
        return made;
    }

    void Set(LayoutPlan plan, Component component, PropertyInfo property, object? value)
    {
        if (value is string key && property.IsDefined(typeof(LocalizedAttribute)))
        {
            if (Texts(key) is { } text)
            {
                component.Object.Add<LocalizedText>().Follow(component, property, key, text);
                value = text;
            }
            // Keys are paths; anything else stands for itself.
            else if (key.Contains('/') && !key.Contains(' '))
                Report($"{plan.Location}: there is no text {key}");
        }
        try
        {
            property.SetValue(component, value);
        }
        catch (TargetInvocationException e)
        {
            Report($"{plan.Location}: {property.Name} fails with {e.InnerException!.Message}");
        }
    }

    /// <summary>Puts the elements into the members that ask for them.</summary>
    void Bind(LayoutPlan plan, SceneObject root, Dictionary<string, SceneObject> elements)
    {
        if (root.Components.FirstOrDefault(plan.Type!.IsInstanceOfType) is not { } owner)
            return;
        foreach (var member in ComponentMap.Of(plan.Type).Elements)
        {
            var type = ComponentMap.TypeOf(member);
            object? found = !elements.TryGetValue(member.Name, out var element) ? null
                : type == typeof(SceneObject) ? element : element.Components.FirstOrDefault(type.IsInstanceOfType);
            if (found == null)
            {
                Report($"{plan.Location}: {plan.Element} needs a {type.Name} named {member.Name}");
                // An empty element keeps the class working.
                var empty = world.Create(member.Name, root);
                found = type == typeof(SceneObject) ? empty
                    : type is { IsAbstract: false } && typeof(Component).IsAssignableFrom(type) ? empty.Add(type) : null;
            }
            ComponentMap.Set(member, owner, found);
        }
    }

    SceneObject Missing(string name, string? problem, SceneObject? parent)
    {
        if (problem != null)
            Report(problem);
        var made = world.Create(name, parent);
        var label = made.Add<Label>();
        label.Text = $"{name}?";
        label.Color = new(255, 0, 255);
        return made;
    }

    void Report(string problem)
    {
        if (ProblemFound is { } listeners)
            listeners(problem);
        else
            EngineLog.Write(EngineLogType.Error, problem, stackTrace: "");
    }
}
