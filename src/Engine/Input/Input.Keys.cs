namespace Quenvar.Engine;

public sealed partial class Input
{
    /// <summary>The control that hears the keyboard.</summary>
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
            // The one that lost it may have given it to somebody else.
            if (field == value)
                value?.OnFocused();
        }
    }

    /// <summary>The player moves with the keyboard, so the focus must be seen.</summary>
    public bool IsFocusShown { get; private set; }

    void Pressed(Key key, KeyModifiers modifiers)
    {
        keysDown.Add(key);
        if (IsBlocked)
            return;
        if (Focused is { IsInteractable: true } focused && focused.OnKey(key, modifiers))
            return;
        if (key == Key.Tab)
            MoveFocus(modifiers.HasFlag(KeyModifiers.Shift) ? -1 : 1);
        else if (key == Key.Escape)
            BackPressed?.Invoke();
        else
            KeyPressed?.Invoke(key);
    }

    void Typed(string text)
    {
        if (!IsBlocked && Focused is { IsInteractable: true } focused)
            focused.OnTyped(text);
    }

    /// <summary>Whether a pointer at the control's centre would reach it.</summary>
    public bool IsUncovered(Control control) => TopAt(control.Rect.Center) is { } top && IsBelow(top, control.Object);

    /// <summary>Gives the keyboard to the next control that can be reached by the pointer too.</summary>
    void MoveFocus(int step)
    {
        List<Control> controls = [];
        foreach (var hit in world.Screen.Hits)
            if (hit.Object is { IsAlive: true, ActiveInHierarchy: true } && hit.Object.Get<Control>() is { IsInteractable: true, TakesFocus: true } control
                && IsUncovered(control))
                controls.Add(control);
        if (controls.Count == 0)
            return;
        var index = Focused == null ? (step > 0 ? -1 : 0) : controls.IndexOf(Focused);
        IsFocusShown = true;
        Focused = controls[(index + step + controls.Count) % controls.Count];
    }
}
