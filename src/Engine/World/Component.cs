using System.Collections;

namespace Quenvar.Engine;

/// <summary>A piece of behaviour on a scene object. The hooks run in the order in which they stand here.</summary>
public abstract class Component
{
    internal readonly List<Routine> Routines = [];
    List<Action>? subscriptionEnds;

    public SceneObject Object { get; internal set; } = null!;
    public World World => Object.World;
    public Clock Clock => World.Clock;
    public Placement Placement => Object.Placement;
    public Rect Rect => Object.Rect;
    public string Name => Object.Name;

    /// <summary>False as soon as this component or its object is destroyed, although both stay until the end of the frame.</summary>
    public bool IsAlive => !IsDestroyed && Object is { IsAlive: true };

    /// <summary>Switches this component alone; hooks of a component that is off do not run.</summary>
    public bool Enabled
    {
        get;
        set
        {
            if (field == value)
                return;
            if (Object != null)
                EnabledChanging(value);
            field = value;
            RefreshActivity();
        }
    } = true;

    protected internal virtual void EnabledChanging(bool isEnabled) { }

    /// <summary>Shows or hides the whole object.</summary>
    public bool Visible
    {
        get => Object.ActiveSelf;
        set => Object.SetActive(value);
    }

    /// <summary>Enabled, and its object is active.</summary>
    public bool IsActive => Enabled && Object.ActiveInHierarchy;

    internal bool IsAwake { get; set; }
    internal bool IsRunning { get; private set; }
    internal bool IsStarted { get; set; }
    internal bool IsDestroyed { get; set; }

    /// <summary>Runs at once when the component is added, or when the layout that it belongs to is complete; also while inactive.</summary>
    protected internal virtual void OnWake() { }

    /// <summary>Runs whenever the component becomes active, also through a parent.</summary>
    protected internal virtual void OnEnable() { }

    /// <summary>Runs before the first frame in which the component is active.</summary>
    protected internal virtual void OnStart() { }
    protected internal virtual void OnFixedStep() { }
    protected internal virtual void OnFrame() { }

    internal virtual void OnAnimate() { }

    /// <summary>Runs after routines and animation.</summary>
    protected internal virtual void OnLateFrame() { }
    protected internal virtual void OnDisable() { }
    protected internal virtual void OnDestroy() { }

    /// <summary>The window was minimised or came back.</summary>
    protected internal virtual void OnAppPaused(bool isPaused) { }
    protected internal virtual void OnAppFocus(bool hasFocus) { }
    protected internal virtual void OnAppQuit() { }

    public T? Get<T>() where T : class => Object.Get<T>();

    /// <summary>Runs a routine up to its first wait; the rest follows frame by frame until it ends or this object does.</summary>
    public Routine StartRoutine(IEnumerator steps) => World.Routines.Start(this, steps);

    /// <summary>The same, with a callback for an exception that ends the routine.</summary>
    public Routine StartRoutine(IEnumerator steps, Action<Exception> failed) => World.Routines.Start(this, steps, failed);

    /// <summary>Stops the running routines, but not those that are started during this call.</summary>
    public void StopAllRoutines()
    {
        foreach (var routine in Routines.ToArray())
            routine.Stop();
    }

    /// <summary>Listens to signals until this component is destroyed: <c>Follow(Refresh, data.Cards.Changed)</c>.</summary>
    protected void Follow(Action listener, params ReadOnlySpan<SignalSource> signals)
    {
        foreach (var signal in signals)
            Keep(signal.Listen(listener));
    }

    protected void Follow<T>(Action<T> listener, Signal<T> signal) => Keep(signal.Listen(listener));

    /// <summary>Disposes a subscription when this component is destroyed.</summary>
    protected void Keep(IDisposable subscription) => (subscriptionEnds ??= []).Add(subscription.Dispose);

    /// <summary>
    /// Like <see cref="Follow"/>, for a plain event of the engine or the simulation:
    /// <c>WhileAlive(Fill, on => screen.Resized += on, off => screen.Resized -= off)</c>.
    /// </summary>
    protected void WhileAlive<T>(T listener, Action<T> listen, Action<T> stop) where T : Delegate
    {
        listen(listener);
        (subscriptionEnds ??= []).Add(() => stop(listener));
    }

    internal void StopListening()
    {
        subscriptionEnds?.ForEach(SafeInvoke.Invoke);
        subscriptionEnds = null;
    }

    internal void RefreshActivity()
    {
        if (!IsAwake || IsRunning == IsActive)
            return;
        IsRunning = !IsRunning;
        if (IsRunning)
            World.Call(this, static component => component.OnEnable());
        else
            World.Call(this, static component => component.OnDisable());
        if (IsRunning && !IsStarted)
            World.AwaitStart(this);
    }
}
