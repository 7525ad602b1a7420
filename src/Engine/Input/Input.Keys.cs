using System.Numerics;

namespace Quenvar.Engine;

public sealed partial class Input
{
    /// <summary>The control that receives key presses and typed text.</summary>
    public Control? Focused
    {
        get => field is { IsAlive: true } ? field : null;
        set
        {
            var before = field;
            if (before == value)
                return;
            field = value;
            if (before is { IsAlive: true })
                before.OnFocusLost();
            // OnFocusLost may have set the focus to another control.
            if (field == value)
                value?.OnFocused();
        }
    }

    /// <summary>The focused control if the player can use it. The keys of a covered one belong to the dialog on top.</summary>
    Control? KeyTarget => Focused is { IsInteractable: true, AcceptsClicks: true } focused ? focused : null;

    /// <summary>True while the player moves the focus by keyboard, so that it must be visible.</summary>
    public bool IsFocusShown { get; private set; }

    void Pressed(Key key, KeyModifiers modifiers)
    {
        keysDown.Add(key);
        if (IsBlocked || KeyTarget?.OnKey(key, modifiers) == true)
            return;
        if (key == Key.Tab)
            MoveFocus(modifiers.HasFlag(KeyModifiers.Shift) ? -1 : 1);
        else if (key == Key.Escape)
            BackPressed?.Invoke();
        else if (!TurnPage(key) && !StepFocus(key))
            KeyPressed?.Invoke(key);
    }

    /// <summary>The page keys scroll the list around the focus or below the pointer, or else the topmost one.</summary>
    bool TurnPage(Key key)
    {
        if (key is not (Key.PageUp or Key.PageDown))
            return false;
        var list = ListAround(Focused?.Object) ?? ListAround(TopAt(Position)) ?? world.Screen.Hits
            .Select(hit => hit.Object.Get<ScrollView>()).LastOrDefault(view => view is { IsActive: true, TakesWheel: true });
        return list?.TurnPage(key == Key.PageUp ? -1 : 1) == true;
    }

    static ScrollView? ListAround(SceneObject? node) => FindTarget(node, static target => target.TakesWheel) as ScrollView;

    /// <summary>Once the focus shows, the arrow keys move it to the nearest control on their side, and scroll the list around it.</summary>
    bool StepFocus(Key key)
    {
        var direction = key switch
        {
            Key.Left => -Vector2.UnitX, Key.Right => Vector2.UnitX, Key.Up => Vector2.UnitY, Key.Down => -Vector2.UnitY, _ => default,
        };
        if (direction == default || !IsFocusShown || Focused is not { IsInteractable: true } from)
            return false;
        var list = ListAround(from.Object);
        var nearest = FindReachableControls().Where(control => control != from)
            .Select(control => (Control: control, Offset: control.Rect.Center - from.Rect.Center))
            .Where(one => Vector2.Dot(one.Offset, direction) > 1)
            .OrderBy(one => list == null || ListAround(one.Control.Object) == list ? 0 : 1)
            .ThenBy(one => one.Offset.Length() + 2 * (one.Offset - direction * Vector2.Dot(one.Offset, direction)).Length())
            .FirstOrDefault().Control;
        if (list != null && (nearest == null || ListAround(nearest.Object) != list)
            && list.Glide((from.Rect.Size + new Vector2(16)) * direction * new Vector2(1, -1)))
            return true;
        if (nearest == null)
            return false;
        Show(nearest);
        return true;
    }

    /// <summary>Moves the focus to a control, as the keyboard does.</summary>
    public void Show(Control control)
    {
        IsFocusShown = true;
        Focused = control;
        // The margin brings its neighbours in the list into view, so that the next step can reach them.
        ListAround(control.Object.Parent)?.Show(control.Rect, 0.6f * control.Rect.Size + new Vector2(16));
    }

    void Typed(string text)
    {
        if (!IsBlocked)
            KeyTarget?.OnTyped(text);
    }

    /// <summary>Whether a pointer at the control's centre would reach it.</summary>
    public bool IsUncovered(Control control) => TopAt(control.Rect.Center) is { } top && IsBelow(top, control.Object);

    /// <summary>Moves the focus to the next control that the pointer could reach.</summary>
    void MoveFocus(int step)
    {
        var controls = FindReachableControls();
        if (controls.Count == 0)
            return;
        var index = Focused == null ? (step > 0 ? -1 : 0) : controls.IndexOf(Focused);
        Show(controls[(index + step + controls.Count) % controls.Count]);
    }

    List<Control> FindReachableControls()
    {
        List<Control> controls = [];
        foreach (var hit in world.Screen.Hits)
            if (hit.Object is { IsAlive: true, ActiveInHierarchy: true }
                && hit.Object.Get<Control>() is { IsInteractable: true, TakesFocus: true } control && IsUncovered(control))
                controls.Add(control);
        return controls;
    }
}
