using System.Numerics;

namespace Quenvar.Engine;

public sealed partial class Input
{
    /// <summary>How far a press may move before it becomes a drag, in canvas units.</summary>
    const float DragThreshold = 10;

    readonly List<PointerTarget> hovered = [];
    (PointerTarget? Target, Vector2 Place, double Time) lastClick = (null, default, double.NegativeInfinity);

    sealed class Pointer
    {
        public Vector2 Position, PressPosition;
        public bool IsDown, IsDrag;
        public SceneObject? Pressed;
        public PointerTarget? Press, Drag;
    }

    Pointer Find(int id, Vector2 pixel)
    {
        if (!pointers.TryGetValue(id, out var pointer))
            pointers[id] = pointer = new();
        pointer.Position = world.Screen.FromPixels(pixel);
        if (id == 0)
            Position = pointer.Position;
        return pointer;
    }

    static PointerEvent Event(Pointer pointer, Vector2 delta = default) => new()
    {
        Position = pointer.Position, PressPosition = pointer.PressPosition, Delta = delta, IsDrag = pointer.IsDrag,
    };

    /// <summary>The nearest target, from an object upwards, that takes an event.</summary>
    static PointerTarget? FindTarget(SceneObject? node, Func<PointerTarget, bool> takes)
    {
        for (; node != null; node = node.IsLifted ? null : node.Parent)
            if (node.Get<PointerTarget>() is { Enabled: true } target && takes(target))
                return target;
        return null;
    }

    void PressedAt(int id, Vector2 pixel)
    {
        var pointer = Find(id, pixel);
        (pointer.IsDown, pointer.IsDrag, pointer.PressPosition) = (true, false, pointer.Position);
        pointer.Pressed = IsBlocked ? null : TopAt(pointer.Position);
        var press = FindTarget(pointer.Pressed, static target => target.TakesPress);
        // The second half of a double click leaves the focus where the first one has put it, and presses nothing that the first one has
        // brought to its place, unless both take quick clicks, as the back buttons of two screens do. A drag may begin there.
        var isRepeat = world.Clock.UnscaledTime - lastClick.Time < Button.RepeatSeconds
            && Vector2.Distance(pointer.Position, lastClick.Place) < DragThreshold;
        WasPressed |= id == 0 && !isRepeat;
        // The focus is taken away before the press does anything, so that an edit ends first.
        if (!isRepeat && Focused != null && !IsBelow(pointer.Pressed, Focused.Object))
            Focused = null;
        IsFocusShown = false;
        var isQuick = press is Button { AllowRepeats: true } && lastClick.Target is Button { AllowRepeats: true };
        pointer.Press = isRepeat && press != lastClick.Target && !isQuick ? null : press;
        pointer.Drag = FindTarget(pointer.Pressed, static target => target.TakesDrag);
        pointer.Drag?.OnTouched();
        pointer.Press?.OnPress(Event(pointer));
    }

    void Moved(int id, Vector2 pixel)
    {
        var before = pointers.GetValueOrDefault(id)?.Position ?? default;
        var pointer = Find(id, pixel);
        if (!pointer.IsDown || pointer.Drag is not { IsAlive: true } drag)
            return;
        if (!pointer.IsDrag)
        {
            if (Vector2.Distance(pointer.Position, pointer.PressPosition) < DragThreshold)
                return;
            pointer.IsDrag = true;
            // A press that turns out to drag something else, such as the list below a button, is no click.
            if (pointer.Press is { } press && press != drag)
            {
                pointer.Press = null;
                press.OnRelease(Event(pointer));
            }
            drag.OnDragBegan(Event(pointer));
            before = pointer.PressPosition;
        }
        drag.OnDragged(Event(pointer, pointer.Position - before));
    }

    void ReleasedAt(int id, Vector2 pixel)
    {
        Moved(id, pixel);
        var pointer = Find(id, pixel);
        if (!pointer.IsDown)
            return;
        var (press, drag) = (pointer.Press, pointer.IsDrag ? pointer.Drag : null);
        var released = Event(pointer);
        Forget(pointer);
        if (press is { IsAlive: true })
        {
            press.OnRelease(released);
            if (press is { IsAlive: true, IsActive: true } && !IsBlocked
                && FindTarget(TopAt(pointer.Position), static target => target.TakesPress) == press)
            {
                if (press is not Control { AcceptsClicks: false })
                    lastClick = (press, pointer.Position, world.Clock.UnscaledTime);
                press.OnClick(released);
            }
        }
        if (drag is { IsAlive: true })
            drag.OnDragEnded(released);
        if (id != 0)
            pointers.Remove(id);
    }

    static void Forget(Pointer pointer) =>
        (pointer.IsDown, pointer.IsDrag, pointer.Press, pointer.Drag, pointer.Pressed) = (false, false, null, null, null);

    void CancelAll()
    {
        foreach (var pointer in pointers.Values.ToArray())
        {
            var (press, drag, cancelled) = (pointer.Press, pointer.IsDrag ? pointer.Drag : null, Event(pointer));
            Forget(pointer);
            press?.OnRelease(cancelled);
            drag?.OnDragEnded(cancelled);
        }
        Focused = null;
    }

    void Scrolled(Vector2 wheel)
    {
        Wheel += wheel.Y;
        if (!IsBlocked && FindTarget(TopAt(Position), static target => target.TakesWheel) is { } target)
            target.OnScrolled(new() { Position = Position, Delta = wheel });
    }

    /// <summary>The mouse is on it, or on something inside it.</summary>
    public bool IsHovered(PointerTarget target) => hovered.Contains(target);

    public PointerLook PointerLook => hovered is [{ IsAlive: true } top, ..] ? top.Look : PointerLook.Arrow;

    void UpdateHover()
    {
        if (!pointers.TryGetValue(0, out var pointer))
            return;
        hovered.Clear();
        for (var node = IsBlocked ? null : TopAt(pointer.Position); node != null; node = node.Parent)
            if (node.Get<PointerTarget>() is { Enabled: true } target)
                hovered.Add(target);
    }

    static bool IsBelow(SceneObject? node, SceneObject above)
    {
        for (; node != null; node = node.Parent)
            if (node == above)
                return true;
        return false;
    }
}
