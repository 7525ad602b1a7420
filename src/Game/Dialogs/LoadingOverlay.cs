namespace Quenvar.Lirra.Dialogs;

/// <summary>Covers the screen while the game waits for the server, and keeps every input away. Each wait is counted.</summary>
public sealed class LoadingOverlay : MonoSingleton<LoadingOverlay>
{
    readonly List<(Component Owner, IDisposable Wait)> owned = [];
    int loadingCount;
    bool isClosed;
    LoadingScreen screen = null!;

    public static bool IsShowing => HasInstance && Instance.loadingCount > 0;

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
        ShowLoading(transparent);
        Subscription wait = null!;
        wait = new(() =>
        {
            overlay.owned.Remove((owner, wait));
            if (overlay.IsAlive)
                LoadingFinish();
        });
        overlay.owned.Add((owner, wait));
        return wait;
    }

    protected override void OnFrame()
    {
        for (var i = owned.Count - 1; i >= 0; i--)
            if (!owned[i].Owner.IsAlive)
                owned[i].Wait.Dispose();
    }

    public static void ShowLoading(bool transparent = true)
    {
        if (Instance.isClosed)
            return;
        Instance.screen.Transparent = transparent;
        Instance.SetCount(Instance.loadingCount + 1);
    }

    /// <summary>Covers one area only, and keeps nothing else from working; whoever asked for it destroys it.</summary>
    public static LoadingScreen ShowLoadingIn(SceneObject area)
    {
        var copy = World.Current.Layouts.Build<LoadingScreen>(area);
        copy.Transparent = true;
        return copy;
    }

    /// <summary>Covers the screen while a routine waits. One that fails or is stopped meanwhile gives it back, too.</summary>
    public static IEnumerator During(object wait)
    {
        ShowLoading();
        try
        {
            yield return wait;
        }
        finally
        {
            LoadingFinish();
        }
    }

    /// <summary>Ends one wait.</summary>
    public static void LoadingFinish()
    {
        // A restart ends the routines of the game after its overlay.
        if (!HasInstance || Instance.isClosed)
            return;
        if (Check.That(IsShowing, "Loading count shouldn't less than zero. Somewhere call close without open loading overlay properly."))
            Instance.SetCount(Instance.loadingCount - 1);
    }

    /// <summary>Ends all waits, and keeps new ones away until the game restarts: what comes now must be answered, and replies may never come.</summary>
    public static void Close()
    {
        Instance.isClosed = true;
        Instance.SetCount(0);
    }

    void SetCount(int count)
    {
        loadingCount = count;
        screen.Visible = World.Input.IsBlocked = count > 0;
    }

    protected override void OnDestroy()
    {
        World.Input.IsBlocked = false;
        base.OnDestroy();
    }
}

/// <summary>The looks of a wait.</summary>
public sealed class LoadingScreen : Component
{
    [Element] Panel ground = null!;

    public bool Transparent { set => ground.Visible = !value; }
}

/// <summary>Turns without end.</summary>
public sealed class LoadingIcon : Component
{
    /// <summary>Degrees in a second.</summary>
    public float RotationSpeed { get; set; } = -240;

    protected override void OnFrame() => Rect.Rotation = (Rect.Rotation + RotationSpeed * Clock.UnscaledDelta) % 360;
}
