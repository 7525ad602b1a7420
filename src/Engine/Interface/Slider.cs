namespace Quenvar.Engine;

/// <summary>A value between two ends, chosen by dragging a knob.</summary>
public sealed class Slider : Control
{
    const float KnobSize = 40;

    Surface track;
    PanelPicture? filled, knob;

    public Slider() => Style = "slider";

    public event Action<float>? Changed;

    public float Min { get; set; }
    public float Max { get; set; } = 1;

    /// <summary>The distance between the possible values; 0 allows any value.</summary>
    public float Step { get; set; }

    /// <summary>Changes from code are reported too.</summary>
    public float Value
    {
        get;
        set
        {
            value = Math.Clamp(Step > 0 ? Min + MathF.Round((value - Min) / Step) * Step : value, Min, Math.Max(Min, Max));
            if (value == field)
                return;
            field = value;
            Changed?.Invoke(value);
        }
    }

    float Share => Max > Min ? (Value - Min) / (Max - Min) : 0;
    protected internal override bool TakesDrag => true;

    protected internal override void OnPress(PointerEvent pointer)
    {
        base.OnPress(pointer);
        Follow(pointer);
    }

    protected internal override void OnDragged(PointerEvent pointer)
    {
        base.OnDragged(pointer);
        Follow(pointer);
    }

    void Follow(PointerEvent pointer)
    {
        if (IsInteractable)
            Value = Min + (Rect.FromScreen(pointer.Position).X - KnobSize / 2) / Math.Max(1, Rect.Width - KnobSize) * (Max - Min);
    }

    protected internal override bool OnKey(Key key, KeyModifiers modifiers)
    {
        if (key is not (Key.Left or Key.Right))
            return false;
        Value += (key == Key.Left ? -1 : 1) * (Step > 0 ? Step : (Max - Min) / 20);
        return true;
    }

    protected internal override void Draw(DrawPass pass)
    {
        var state = State;
        // The knob shows the focus.
        track.Draw(pass, this, Style, state & ~ControlState.Focused);
        if (knob == null || knob.State != state)
            (filled, knob) = (new(Style + "Fill", state), new(Style + "Knob", state));
        var at = KnobSize / 2 + (pass.Size.X - KnobSize) * Share;
        pass.Add(this, filled, default, pass.Size, new(0, 0, at / pass.Size.X, 1));
        pass.Add(this, knob, new(at - KnobSize / 2, (pass.Size.Y - KnobSize) / 2), new(KnobSize));
    }
}

/// <summary>Shows how much there is of something, and for a moment what was just lost.</summary>
public sealed class ProgressBar : Graphic
{
    Surface track;
    PanelPicture? filled, ghost, tip, edge;
    float tipWidth, animatedFor;
    (float Start, float Target, float Seconds, float Delay)? animation;

    /// <summary>Raised when the value has reached the target of an animation.</summary>
    public event Action? AnimationFinished;

    public string Style { get; set => Change(ref field, value); } = "progress";
    public float Min { get; set; }
    public float Max { get; set; } = 1;
    public float Value { get; set; }

    /// <summary>A second, paler bar behind the first one; below the value it does not show.</summary>
    public float GhostValue { get; set; }
    public Color GhostTint { get; set; } = Color.White;
    public FillFrom FillFrom { get; set; }

    /// <summary>The style of a line that rides on the end of the value. It fades near both ends of the bar.</summary>
    public string Edge { get; set; } = "";

    public override float PreferredHeight(float width) => Painter.FindMeasures(Style)?.Height ?? 0;

    /// <summary>Animates the value in game time. The animation pauses while the bar is not active.</summary>
    public void SetValueWithAnimation(float start, float target, float seconds, float delay = 0) =>
        (Value, animatedFor, animation) = (start, 0, (start, target, seconds, delay));

    protected internal override void OnFrame()
    {
        if (animation is not { } running)
            return;
        animatedFor += Clock.Delta;
        var time = animatedFor - running.Delay;
        if (time < running.Seconds)
        {
            Value = float.Lerp(running.Start, running.Target, Math.Max(0, time) / running.Seconds);
            return;
        }
        (Value, animation) = (running.Target, null);
        AnimationFinished?.Invoke();
    }

    protected internal override void Draw(DrawPass pass)
    {
        track.Draw(pass, this, Style, ControlState.Normal);
        if (filled == null || !filled.Style.AsSpan(0, filled.Style.Length - 4).SequenceEqual(Style))
        {
            (filled, ghost, tip) = (new(Style + "Fill"), new(Style + "Ghost"), new(Style + "Tip"));
            tipWidth = Painter.FindMeasures(tip.Style)?.Width ?? 0;
        }
        if (GhostValue > Value)
            pass.Add(this, ghost, default, pass.Size, Image.Part(Share(GhostValue), FillFrom), tint: GhostTint);
        var end = pass.Size.X * Share(Value);
        if (tipWidth == 0 || FillFrom != FillFrom.Left || end < 2 * tipWidth || end > pass.Size.X - 1)
        {
            pass.Add(this, filled, default, pass.Size, Image.Part(Share(Value), FillFrom));
            DrawEdge(pass);
            return;
        }
        // Bar and tip overlap a little, so that no seam shows between them.
        pass.Add(this, filled, default, pass.Size, new(0, 0, (end - tipWidth + 1) / pass.Size.X, 1));
        pass.Add(this, tip, new(end - tipWidth, 0), new(tipWidth, pass.Size.Y));
    }

    void DrawEdge(DrawPass pass)
    {
        var share = Share(Value);
        var alpha = Math.Min(1, 10 * Math.Min(share, 1 - share));
        if (Edge.Length == 0 || alpha <= 0)
            return;
        edge ??= new(Edge);
        var width = Painter.FindMeasures(Edge)?.Width ?? 0;
        var middle = pass.Size.X * (FillFrom == FillFrom.Right ? 1 - share : share);
        pass.Add(this, edge, new(middle - width / 2, 0), new(width, pass.Size.Y),
            tint: Color.White with { A = (byte)(255 * alpha) });
    }

    float Share(float value) => Max > Min ? Math.Clamp((value - Min) / (Max - Min), 0, 1) : 0;
}

/// <summary>Shows how much there is of something around a circle, from the top and clockwise.</summary>
public sealed class ProgressRing : Graphic
{
    // Finer steps would paint a picture for each frame and look the same.
    const int Steps = 72;

    Surface track;
    PanelPicture? filled;

    public string Style { get; set => Change(ref field, value); } = "ring";

    /// <summary>0 to 1.</summary>
    public float Value { get; set => field = Math.Clamp(value, 0, 1); }

    public override float PreferredWidth => Painter.FindMeasures(Style)?.Width ?? 0;
    public override float PreferredHeight(float width) => Painter.FindMeasures(Style)?.Height ?? 0;

    protected internal override void Draw(DrawPass pass)
    {
        track.Draw(pass, this, Style, ControlState.Normal);
        var drawn = MathF.Round(Value * Steps) / Steps;
        if (filled == null || filled.Drawn != drawn)
            filled = new(Style + "Fill") { Drawn = drawn };
        if (drawn > 0)
            pass.Add(this, filled);
    }
}
