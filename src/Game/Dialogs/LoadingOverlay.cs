namespace Quenvar.Lirra.Dialogs;

/// <summary>Covers the screen and blocks all input while at least one component waits, usually for the server.</summary>
public sealed class LoadingOverlay : MonoSingleton<LoadingOverlay>
{
    /// <summary>The owner of each running wait; one with two waits stands here twice.</summary>
    readonly List<Component> owners = [];
    bool isClosed;
    LoadingScreen screen = null!;

    public static bool IsShowing => HasInstance && Instance.owners.Count > 0;

    protected override void OnWake()
    {
        base.OnWake();
        Object.Add<Canvas>().Order = 300;
        screen = World.Layouts.Build<LoadingScreen>(Object);
        screen.Visible = false;
    }

    /// <summary>Begins a wait that ends when the result is disposed or the owner destroyed. The look of the latest wait wins.</summary>
    public static IDisposable Show(Component owner, bool transparent = true)
    {
        var overlay = Instance;
        if (!overlay.isClosed)
        {
            overlay.screen.Transparent = transparent;
            overlay.owners.Add(owner);
            overlay.Refresh();
        }
        return new Subscription(() =>
        {
            if (overlay.IsAlive && overlay.owners.Remove(owner))
                overlay.Refresh();
        });
    }

    /// <summary>Covers the screen while a routine waits. The wait also ends when the routine fails or is stopped.</summary>
    public static IEnumerator During(object wait)
    {
        using (Show(Instance))
            yield return wait;
    }

    /// <summary>Ends all waits and ignores new ones until the game restarts, so that a fatal message can always be answered.</summary>
    public static void Close()
    {
        Instance.isClosed = true;
        Instance.owners.Clear();
        Instance.Refresh();
    }

    protected override void OnFrame()
    {
        if (owners.RemoveAll(static owner => !owner.IsAlive) > 0)
            Refresh();
    }

    void Refresh() => screen.Visible = World.Input.IsBlocked = owners.Count > 0;

    protected override void OnDestroy()
    {
        World.Input.IsBlocked = false;
        base.OnDestroy();
    }
}

/// <summary>The look of the loading overlay.</summary>
public sealed class LoadingScreen : Component
{
    [Element] Panel ground = null!;

    public bool Transparent { set => ground.Visible = !value; }
}
