using System.Collections.Concurrent;

namespace Quenvar.Engine;

/// <summary>The scene objects of one session, and the frame loop that updates them. Several worlds can exist side by side.</summary>
public sealed partial class World : IDisposable
{
    readonly HookList fixedHooks = new(nameof(Component.OnFixedStep), static component => component.OnFixedStep());
    readonly HookList frameHooks = new(nameof(Component.OnFrame), static component => component.OnFrame());
    readonly HookList animations = new(nameof(Component.OnAnimate), static component => component.OnAnimate());
    readonly HookList lateHooks = new(nameof(Component.OnLateFrame), static component => component.OnLateFrame());
    readonly List<Component> starting = [];
    readonly List<SceneObject> destroyedObjects = [];
    readonly ConcurrentQueue<Action> posted = new();
    List<Component>? waking;

    public World(Session session)
    {
        Session = session;
        session.World = this;
        Routines = new(Clock);
        Screen = new(this);
        Input = new(this);
        Layouts = new(this);
        ActiveScene = new("");
        scenes.Add(ActiveScene);
    }

    /// <summary>The world whose frame this thread is running.</summary>
    public static World Current => (World)Session.Current.World!;

    public Session Session { get; }
    public Clock Clock { get; } = new();
    public Screen Screen { get; }
    public Input Input { get; }
    public LayoutFiles Layouts { get; }
    public AssetStore Assets { get; } = new();

    /// <summary>Null without sound.</summary>
    public IAudioDevice? AudioDevice { get; set; }
    internal RoutineList Routines { get; }
    internal List<SceneObject> Roots { get; } = [];

    /// <summary>Raised when the frame is ready to be drawn; the window draws it in its handler.</summary>
    public event Action? Drawing;

    public Session.Scope Enter() => Session.Enter();

    /// <summary>Runs one frame; seconds is the time since the last one.</summary>
    public void RunFrame(float seconds)
    {
        using var scope = Enter();
        Clock.Advance(seconds);
        Input.Update();
        IsStageCovered = false;
        while (Clock.TakeFixedStep())
        {
            StartWaiting();
            fixedHooks.Run();
        }
        StartWaiting();
        frameHooks.Run();
        RunPosted();
        Routines.Resume(FramePhase.Routines);
        animations.Run();
        lateHooks.Run();
        Screen.Draw();
        Drawing?.Invoke();
        Routines.Resume(FramePhase.EndOfFrame);
        RemoveDestroyed();
        SwitchScenes();
    }

    /// <summary>Runs something on the main thread in the next frame. Safe on every thread.</summary>
    public void Post(Action action) => posted.Enqueue(action);

    /// <summary>Makes a root object in the active scene, or a child.</summary>
    public SceneObject Create(string name, SceneObject? parent = null)
    {
        var made = new SceneObject(this, name);
        Roots.Add(made);
        if (parent == null)
            ActiveScene.Take(made);
        else
            made.SetParent(parent);
        return made;
    }

    /// <summary>Creates many objects as a unit: their components wake when all of them exist, the innermost first.</summary>
    public T Build<T>(Func<T> build)
    {
        if (waking != null)
            return build();
        List<Component> made = waking = [];
        try
        {
            return build();
        }
        finally
        {
            waking = null;
            foreach (var component in made.OrderByDescending(component => Depth(component.Object)))
                Wake(component);
        }
    }

    static int Depth(SceneObject node) => node.Parent == null ? 0 : 1 + Depth(node.Parent);

    /// <summary>The first live component of a class.</summary>
    public T? Find<T>(bool includeInactive = false) where T : class
    {
        foreach (var root in Roots)
            if (!root.IsDestroyed && root.GetInChildren<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    public List<T> FindAll<T>(bool includeInactive = false) where T : class
    {
        List<T> all = [];
        foreach (var root in Roots)
            root.Collect(all, includeInactive);
        return all;
    }

    /// <summary>Every active object, of all scenes and of none.</summary>
    public IEnumerable<SceneObject> AllActiveObjects => Roots.SelectMany(Active);

    static IEnumerable<SceneObject> Active(SceneObject node) =>
        node.ActiveInHierarchy ? node.Children.SelectMany(Active).Prepend(node) : [];

    /// <summary>A button by name, if the player could press it now.</summary>
    public Button? FindButton(string name) => FindAll<Button>().Find(button => button.Name == name && button.IsReachable);

    /// <summary>Calls a hook; an exception is logged and goes no further.</summary>
    internal static void Call(Component component, Action<Component> hook)
    {
        try
        {
            hook(component);
        }
        catch (Exception exception)
        {
            SafeInvoke.LogException(exception);
        }
    }

    internal void Added(Component component)
    {
        if (waking != null)
            waking.Add(component);
        else
            Wake(component);
    }

    void Wake(Component component)
    {
        if (component.IsDestroyed)
            return;
        component.IsAwake = true;
        fixedHooks.Add(component);
        frameHooks.Add(component);
        animations.Add(component);
        lateHooks.Add(component);
        Call(component, static woken => woken.OnWake());
        component.RefreshActivity();
    }

    internal void Removed(Component component)
    {
        fixedHooks.Remove(component);
        frameHooks.Remove(component);
        animations.Remove(component);
        lateHooks.Remove(component);
        component.StopAllRoutines();
        component.StopListening();
        if (component.IsAwake)
            Call(component, static gone => gone.OnDestroy());
    }

    internal void AwaitStart(Component component) => starting.Add(component);

    void StartWaiting()
    {
        for (var i = 0; i < starting.Count; i++)
        {
            // Components that were disabled meanwhile are added again when they are enabled.
            if (starting[i] is not { IsRunning: true, IsStarted: false } component)
                continue;
            component.IsStarted = true;
            Call(component, static started => started.OnStart());
        }
        starting.Clear();
    }

    void RunPosted()
    {
        for (var count = posted.Count; count > 0 && posted.TryDequeue(out var action); count--)
            SafeInvoke.Invoke(action);
    }

    internal void Destroy(SceneObject node)
    {
        if (node.IsDestroyed)
            return;
        node.IsDestroyed = true;
        destroyedObjects.Add(node);
        LayoutChanged();
    }

    void RemoveDestroyed()
    {
        for (var i = 0; i < destroyedObjects.Count; i++)
            destroyedObjects[i].DestroyNow();
        destroyedObjects.Clear();
    }

    /// <summary>Called when the size or place of a rectangle may have changed: all of them are measured again.</summary>
    internal void LayoutChanged() => LayoutVersion++;

    internal int LayoutVersion { get; private set; } = 1;

    /// <summary>Ends the world: every component is told that the program quits, then destroyed.</summary>
    public void Dispose()
    {
        using var scope = Enter();
        foreach (var component in FindAll<Component>(includeInactive: true))
            Call(component, static quitting => quitting.OnAppQuit());
        while (Roots.Count > 0)
            Roots[^1].DestroyNow();
        Photos.Clear();
    }
}
