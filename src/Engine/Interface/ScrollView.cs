using System.Numerics;

namespace Quenvar.Engine;

/// <summary>Scrolls content that is larger than itself, by dragging, flicking, the wheel or the page keys.</summary>
public class ScrollView : PointerTarget, IContainer
{
    const float WheelStep = 120;

    /// <summary>The share of its velocity that a flicked list keeps after a second.</summary>
    const float KeptVelocity = 0.135f;

    /// <summary>A slower list stops, in canvas units a second.</summary>
    const float MinVelocity = 12;

    /// <summary>How fast a smooth scroll approaches its goal: the remaining distance shrinks by exp(-GlideSpeed) each second.</summary>
    const float GlideSpeed = 18;

    /// <summary>
    /// The scroll bar's width, its distance from the edges, and the width in which a drag takes it instead of the content.
    /// </summary>
    const float BarWidth = 8, BarMargin = 10, BarGrip = 28;

    /// <summary>The lower bar ends at the margins of the screen.</summary>
    const float LowerBarInset = 48;

    static readonly PanelPicture track = new("scrollTrack"), knob = new("scrollKnob");

    SceneObject? content;
    Vector2 offset;
    Vector2? goal;
    bool isDragged;

    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;

    /// <summary>False keeps the player from scrolling.</summary>
    public bool Scrolls { get; set; } = true;

    /// <summary>A bar at the right or lower edge, while there is more content than fits.</summary>
    public bool ShowsBar { get; set; }

    /// <summary>Canvas units a second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>The scrolled object, which grows with its content.</summary>
    public SceneObject Content
    {
        get
        {
            if (content != null)
                return content;
            content = Object.Create("Content");
            content.Rect.Shape = new()
            {
                AnchorMin = new(0, Vertical ? 1 : 0), AnchorMax = new(Horizontal ? 0 : 1, 1), Pivot = new(0, 1),
            };
            return content;
        }
    }

    SceneObject IContainer.Inside => Content;

    /// <summary>How far the content is pushed to the left and up.</summary>
    public Vector2 Offset
    {
        get => offset;
        set
        {
            value = Vector2.Clamp(value, default, Range);
            if (value == offset)
                return;
            goal = null;
            MoveTo(value);
        }
    }

    void MoveTo(Vector2 value)
    {
        offset = value;
        Content.Rect.Shift = new(-offset.X, offset.Y);
        OnScrolledTo();
    }

    /// <summary>Scrolls smoothly by a distance, in addition to earlier calls. False if it was already at the end.</summary>
    public bool Glide(Vector2 distance)
    {
        Velocity = default;
        var from = goal ?? offset;
        goal = Vector2.Clamp(from + distance, default, Range);
        return goal != from;
    }

    /// <summary>Scrolls by nearly the visible part.</summary>
    /// <param name="direction">1 for forwards, -1 for backwards.</param>
    public bool TurnPage(int direction) => Glide(Rect.Size * (0.85f * direction) * (Range.Y > 0 ? Vector2.UnitY : Vector2.UnitX));

    /// <summary>0 0 shows the lower left end of the content, 1 1 the upper right one.</summary>
    public Vector2 NormalizedPosition => new(Range.X > 0 ? offset.X / Range.X : 0, Range.Y > 0 ? 1 - offset.Y / Range.Y : 1);

    Vector2 Range => Vector2.Max(default, Content.Rect.Size - Rect.Size) * new Vector2(Horizontal ? 1 : 0, Vertical ? 1 : 0);

    protected internal override bool TakesDrag => Scrolls;
    protected internal override bool TakesWheel => Scrolls && Range != default;

    public void StopMovement() => (Velocity, goal) = (default, null);

    /// <summary>Moves just far enough to show something inside, with a margin around it.</summary>
    public void Show(Rect inside, Vector2 margin = default)
    {
        var low = Rect.FromScreen(inside.Corners[0]) - margin;
        var high = low + inside.Size + 2 * margin;
        var below = Math.Min(0, low.Y) + Math.Max(0, high.Y - Rect.Height);
        var beside = Math.Min(0, low.X) + Math.Max(0, high.X - Rect.Width);
        StopMovement();
        Offset += new Vector2(beside, -below);
    }

    protected virtual void OnScrolledTo() { }

    protected internal override void Draw(DrawPass pass)
    {
        pass.Clip();
        if (ShowsBar && Range.Y > 1)
            DrawRightBar(pass);
        else if (ShowsBar && Range.X > 1)
            DrawLowerBar(pass);
    }

    void DrawLowerBar(DrawPass pass)
    {
        var length = pass.Size.X - 2 * LowerBarInset;
        var knobLength = length * Rect.Width / Content.Rect.Width;
        var x = LowerBarInset + (length - knobLength) * NormalizedPosition.X;
        pass.Add(this, track, new(LowerBarInset, BarMargin), new(length, BarWidth));
        pass.Add(this, knob, new(x, BarMargin), new(knobLength, BarWidth));
    }

    void DrawRightBar(DrawPass pass)
    {
        var (x, length) = (pass.Size.X - BarWidth - BarMargin, pass.Size.Y - 2 * BarMargin);
        var knobLength = length * Rect.Height / Content.Rect.Height;
        pass.Add(this, track, new(x, BarMargin), new(BarWidth, length));
        pass.Add(this, knob, new(x, BarMargin + (length - knobLength) * NormalizedPosition.Y), new(BarWidth, knobLength));
    }

    protected internal override void OnTouched() => StopMovement();

    protected internal override void OnDragBegan(PointerEvent pointer)
    {
        StopMovement();
        isDragged = true;
        base.OnDragBegan(pointer);
    }

    protected internal override void OnDragged(PointerEvent pointer)
    {
        var pressed = Rect.FromScreen(pointer.PressPosition);
        if (ShowsBar && (Vertical ? pressed.X > Rect.Width - BarGrip : pressed.Y < BarGrip))
        {
            Offset += pointer.Delta * Content.Rect.Size / Rect.Size * (Vertical ? -Vector2.UnitY : Vector2.UnitX);
            return;
        }
        var movement = new Vector2(-pointer.Delta.X, pointer.Delta.Y);
        Offset += movement;
        if (Clock.UnscaledDelta > 0)
            Velocity = Vector2.Lerp(Velocity, movement / Clock.UnscaledDelta, 0.5f);
        base.OnDragged(pointer);
    }

    protected internal override void OnDragEnded(PointerEvent pointer)
    {
        isDragged = false;
        base.OnDragEnded(pointer);
    }

    protected internal override void OnScrolled(PointerEvent pointer)
    {
        Glide(Vertical && Range.Y > 0 ? -pointer.Delta * WheelStep : new(-pointer.Delta.Y * WheelStep, 0));
        base.OnScrolled(pointer);
    }

    protected internal override void OnLateFrame()
    {
        if (goal is { } wanted)
        {
            var end = Vector2.Clamp(wanted, default, Range);
            var next = Vector2.Lerp(offset, end, 1 - MathF.Exp(-GlideSpeed * Clock.UnscaledDelta));
            var isThere = Vector2.Distance(next, end) < 1;
            goal = isThere ? null : end;
            MoveTo(isThere ? end : next);
        }
        else if (!isDragged && Velocity != default)
        {
            Offset += Velocity * Clock.UnscaledDelta;
            Velocity *= MathF.Pow(KeptVelocity, Clock.UnscaledDelta);
            if (Velocity.Length() < MinVelocity)
                StopMovement();
        }
        else if (isDragged)
            Velocity *= MathF.Pow(0.01f, Clock.UnscaledDelta);
        // The content may have become smaller.
        Offset = offset;
    }
}

/// <summary>A component whose children in a layout file are put into an inner object.</summary>
public interface IContainer
{
    SceneObject Inside { get; }
}
