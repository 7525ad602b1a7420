namespace Quenvar.Engine;

/// <summary>A named node of a scene, with a place, ordered children and components.</summary>
public sealed partial class SceneObject
{
    readonly List<SceneObject> children = [];
    readonly List<Component> components = [];
    Placement? placement;
    Rect? rect;

    internal SceneObject(World world, string name)
    {
        World = world;
        Name = name;
    }

    public World World { get; }
    public string Name { get; set; }
    public SceneObject? Parent { get; private set; }

    /// <summary>In drawing order: the last one lies on top.</summary>
    public IReadOnlyList<SceneObject> Children => children;
    public IReadOnlyList<Component> Components => components;
    public Placement Placement => placement ??= new(this);

    /// <summary>The rectangle on the screen, for objects below a <see cref="Canvas"/>.</summary>
    public Rect Rect => rect ??= new(this);

    /// <summary>The scene with which the object is destroyed; null for objects that survive scene loads.</summary>
    public Scene? Scene { get => Parent?.Scene ?? field; internal set; }

    /// <summary>False as soon as the object or a parent is destroyed, although it stays until the end of the frame.</summary>
    public bool IsAlive => !IsDestroyed && (Parent?.IsAlive ?? true);

    internal bool IsDestroyed { get; set; }

    /// <summary>True while a <see cref="Lift"/> draws it instead of its parent.</summary>
    public bool IsLifted { get; internal set; }

    /// <summary>Its own flag; whether it is active also depends on its parents.</summary>
    public bool ActiveSelf { get; private set; } = true;
    public bool ActiveInHierarchy { get; private set; } = true;

    public void SetActive(bool isActive)
    {
        if (ActiveSelf == isActive)
            return;
        ActiveSelf = isActive;
        RefreshActivity();
    }

    public SceneObject Create(string name) => World.Create(name, this);

    /// <summary>Lets the object, and with it the root above it, survive scene loads.</summary>
    public void KeepOnLoad()
    {
        if (Parent != null)
            Parent.KeepOnLoad();
        else
            Scene?.Forget(this);
    }

    public T Add<T>() where T : Component, new() => (T)Add(new T());
    public Component Add(Type type) => Add((Component)Activator.CreateInstance(type, nonPublic: true)!);

    Component Add(Component component)
    {
        component.Object = this;
        components.Add(component);
        World.Added(component);
        return component;
    }

    /// <summary>The first component of a class, a base class or an interface.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T found)
                return found;
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>The first on this object or below it, from top to bottom.</summary>
    public T? GetInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !ActiveInHierarchy)
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (var child in children)
            if (child.GetInChildren<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    public T? GetInParents<T>() where T : class => Get<T>() ?? Parent?.GetInParents<T>();

    public List<T> GetAllInChildren<T>(bool includeInactive = false) where T : class
    {
        List<T> all = [];
        Collect(all, includeInactive);
        return all;
    }

    internal void Collect<T>(List<T> all, bool includeInactive) where T : class
    {
        if (IsDestroyed || !includeInactive && !ActiveInHierarchy)
            return;
        foreach (var component in components)
            if (component is T found)
                all.Add(found);
        foreach (var child in children)
            child.Collect(all, includeInactive);
    }

    /// <summary>A descendant by name, or by a path of names with "/"; inactive ones too.</summary>
    public SceneObject? Find(string path)
    {
        if (path.IndexOf('/') is var slash and >= 0)
            return children.Find(child => child.Name.AsSpan().SequenceEqual(path.AsSpan(0, slash)))?.Find(path[(slash + 1)..]);
        foreach (var child in children)
            if ((child.Name == path ? child : child.Find(path)) is { } found)
                return found;
        return null;
    }

    public string Path => Parent == null ? Name : $"{Parent.Path}/{Name}";

    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            var siblings = Siblings;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            World.LayoutChanged();
        }
    }

    public void SetFirst() => SiblingIndex = 0;
    public void SetLast() => SiblingIndex = int.MaxValue;

    List<SceneObject> Siblings => Parent?.children ?? World.Roots;

    /// <summary>Moves the object under another one, last among its children; null makes it a root.</summary>
    public void SetParent(SceneObject? parent, bool keepWorldPlace = false)
    {
        if (parent == Parent)
            return;
        for (var above = parent; above != null; above = above.Parent)
            if (!Check.That(above != this, $"{Path} cannot move below itself"))
                return;
        var (position, rotation) = keepWorldPlace && placement != null ? (placement.Position, placement.Rotation) : default;
        var corners = keepWorldPlace && rect != null ? rect.Corners : null;
        var scene = Scene;
        if (Parent == null)
            scene?.Forget(this);
        Siblings.Remove(this);
        Parent = parent;
        Siblings.Add(this);
        if (parent == null)
            scene?.Take(this);
        if (keepWorldPlace && placement != null)
            (placement.Position, placement.Rotation) = (position, rotation);
        if (corners != null)
            rect!.FitTo(corners);
        World.LayoutChanged();
        RefreshActivity();
    }

    /// <summary>Removes the object and its children at the end of the frame.</summary>
    public void Destroy() => World.Destroy(this);

    /// <summary>Removes the object and its children within this call.</summary>
    public void DestroyNow()
    {
        IsDestroyed = true;
        ActiveSelf = false;
        RefreshActivity();
        while (children.Count > 0)
            children[^1].DestroyNow();
        foreach (var component in components.ToArray())
            DestroyNow(component);
        Scene?.Forget(this);
        Siblings.Remove(this);
        World.LayoutChanged();
    }

    void DestroyNow(Component component)
    {
        if (!components.Remove(component))
            return;
        component.IsDestroyed = true;
        component.Enabled = false;
        World.Removed(component);
    }

    internal void RefreshActivity()
    {
        var isActive = ActiveSelf && (Parent?.ActiveInHierarchy ?? true);
        if (isActive == ActiveInHierarchy)
            return;
        ActiveInHierarchy = isActive;
        World.LayoutChanged();
        // Hooks may add and remove components and children, or change this flag again.
        for (var i = 0; i < components.Count && ActiveInHierarchy == isActive; i++)
        {
            if (!isActive)
                components[i].StopAllRoutines();
            components[i].RefreshActivity();
        }
        for (var i = 0; i < children.Count && ActiveInHierarchy == isActive; i++)
            children[i].RefreshActivity();
    }

    public override string ToString() => Path;
}
