namespace Quenvar.Engine;

/// <summary>An element that the player operates. Draws the panel of its style in its current state.</summary>
public abstract class Control : PointerTarget
{
    Surface surface;
    bool isPressed;

    public string Style { get; set => Change(ref field, value); } = "";

    /// <summary>Its own flag; a canvas group above can disable it as well.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Disabled until this unscaled time, for a control that appears where the player may still be clicking.</summary>
    public double DisabledUntil { get; set; }

    public bool IsInteractable
    {
        get
        {
            if (!Interactable || !IsActive || Clock.UnscaledTime < DisabledUntil)
                return false;
            for (var node = Object; node != null; node = node.Parent)
                if (node.Get<CanvasGroup>() is { Interactable: false })
                    return false;
            return true;
        }
    }

    protected virtual bool IsSelected => false;
    protected bool IsFocused => World.Input.Focused == this;

    /// <summary>Whether the Tab key can move the focus here.</summary>
    protected internal virtual bool TakesFocus => true;
    protected internal override bool TakesPress => true;

    public ControlState State =>
        (IsSelected ? ControlState.Selected : 0)
        | (!IsInteractable ? ControlState.Disabled
            : (ShowsPress ? ControlState.Pressed : 0) | (World.Input.IsHovered(this) ? ControlState.Hover : 0)
                | (ShowsFocus ? ControlState.Focused : 0));

    protected virtual bool ShowsPress => isPressed;
    protected virtual bool ShowsFocus => IsFocused && World.Input.IsFocusShown && AcceptsClicks;

    /// <summary>False in a dialog that is covered or still moving.</summary>
    internal virtual bool AcceptsClicks => Object.GetInParents<IClickGate>() is not { AcceptsClicks: false };

    public override float PreferredWidth => Painter.FindMeasures(Style)?.Width ?? 0;
    public override float PreferredHeight(float width) => Painter.FindMeasures(Style)?.Height ?? 0;

    /// <summary>A control without a look of its own, such as an area around a figure, shows the focus by a frame.</summary>
    protected internal override void Draw(DrawPass pass) =>
        surface.Draw(pass, this, Style == "" && ShowsFocus ? "focusFrame" : Style, State, fades: true);

    protected internal override void OnPress(PointerEvent pointer)
    {
        isPressed = true;
        base.OnPress(pointer);
    }

    protected internal override void OnRelease(PointerEvent pointer)
    {
        isPressed = false;
        base.OnRelease(pointer);
    }

    protected internal override void OnClick(PointerEvent pointer)
    {
        if (!IsInteractable)
            return;
        base.OnClick(pointer);
        TryOperate();
    }

    // A list may reuse the row for another item, which must not fade from this one's state.
    protected internal override void OnDisable() => (isPressed, surface) = (false, default);

    internal bool TryOperate()
    {
        if (!Accept())
            return false;
        Operate();
        return true;
    }

    /// <summary>Whether a click does anything now.</summary>
    protected virtual bool Accept() => AcceptsClicks;

    /// <summary>Called for an accepted click, Enter or Space.</summary>
    protected virtual void Operate() { }

    protected internal virtual void OnFocused() { }
    protected internal virtual void OnFocusLost() { }

    /// <summary>Returns true if this control has used the key.</summary>
    protected internal virtual bool OnKey(Key key, KeyModifiers modifiers)
    {
        if (key is not (Key.Enter or Key.Space))
            return false;
        TryOperate();
        return true;
    }

    protected internal virtual void OnTyped(string text) { }
}

/// <summary>A parent that can keep clicks from the controls inside it without changing how they look.</summary>
public interface IClickGate
{
    /// <summary>False while something covers it.</summary>
    bool Interactable { get; }
    bool AcceptsClicks { get; }
}
