using System.Numerics;

namespace Quenvar.Engine;

/// <summary>Pointers and keys of one world. The window reports what happens; it takes effect at the start of the next frame.</summary>
public sealed partial class Input
{
    readonly World world;
    readonly Queue<Action> reported = new();
    readonly Dictionary<int, Pointer> pointers = [];
    readonly HashSet<Key> keysDown = [];

    readonly Action updateHover;

    internal Input(World world) => (this.world, updateHover) = (world, UpdateHover);

    /// <summary>Raised for Escape when no control has used the key.</summary>
    public event Action? BackPressed;
    public event Action<Key>? KeyPressed;

    /// <summary>Raised with the clicked button, and whether it accepted the click.</summary>
    public event Action<Button, bool>? ButtonClicked;

    internal void Report(Button button, bool isAccepted) => ButtonClicked?.Invoke(button, isAccepted);

    /// <summary>While set, no control receives pointer or keyboard events: the loading overlay shows.</summary>
    public bool IsBlocked
    {
        get;
        set
        {
            field = value;
            if (value)
                CancelAll();
        }
    }

    /// <summary>Where the mouse or the first finger is, in canvas units.</summary>
    public Vector2 Position { get; private set; }

    /// <summary>A press has begun in this frame. The second half of a double click does not count.</summary>
    public bool WasPressed { get; private set; }

    /// <summary>Positions of everything that touches the screen now.</summary>
    public IEnumerable<Vector2> Touches => pointers.Values.Where(pointer => pointer.IsDown).Select(pointer => pointer.Position);

    /// <summary>How far the wheel turned in this frame; positive is away from the player.</summary>
    public float Wheel { get; private set; }

    public bool IsKeyDown(Key key) => keysDown.Contains(key);

    // What the window reports: pixels, y down.
    public void Move(Vector2 pixel, int pointer = 0) => reported.Enqueue(() => Moved(pointer, pixel));
    public void Press(Vector2 pixel, int pointer = 0) => reported.Enqueue(() => PressedAt(pointer, pixel));
    public void Release(Vector2 pixel, int pointer = 0) => reported.Enqueue(() => ReleasedAt(pointer, pixel));
    public void Scroll(Vector2 wheel) => reported.Enqueue(() => Scrolled(wheel));
    public void KeyDown(Key key, KeyModifiers modifiers = default) => reported.Enqueue(() => Pressed(key, modifiers));
    public void KeyUp(Key key) => reported.Enqueue(() => keysDown.Remove(key));
    public void Type(string text) => reported.Enqueue(() => Typed(text));

    internal void Update()
    {
        (WasPressed, Wheel) = (false, 0);
        while (reported.TryDequeue(out var report))
            SafeInvoke.Invoke(report);
        SafeInvoke.Invoke(updateHover);
    }

    SceneObject? TopAt(Vector2 point)
    {
        var pixel = world.Screen.ToPixels(point);
        var hits = world.Screen.Hits;
        for (var i = hits.Count - 1; i >= 0; i--)
            if (hits[i].Contains(pixel) && hits[i].Object is { IsAlive: true, ActiveInHierarchy: true })
                return hits[i].Object;
        return null;
    }
}
