namespace Quenvar.Engine;

/// <summary>How the mouse pointer looks.</summary>
public enum PointerLook { Arrow, Text, Hand }

/// <summary>A rectangle that receives pointer events. Draws nothing by itself.</summary>
public class PointerTarget : Graphic
{
    public PointerTarget() => BlocksPointer = true;

    public event Action<PointerEvent>? PointerPressed;
    public event Action<PointerEvent>? PointerReleased;

    /// <summary>Raised when a press is released over the same object, also after a drag of it, which the event reports.</summary>
    public event Action<PointerEvent>? PointerClicked;
    public event Action<PointerEvent>? DragBegan;
    public event Action<PointerEvent>? Dragged;
    public event Action<PointerEvent>? DragEnded;
    public event Action<PointerEvent>? Scrolled;

    /// <summary>A press that this object does not take goes to the nearest parent that does; so do drags and the wheel.</summary>
    protected internal virtual bool TakesPress => PointerPressed != null || PointerReleased != null || PointerClicked != null;
    protected internal virtual bool TakesDrag => DragBegan != null || Dragged != null || DragEnded != null;
    protected internal virtual bool TakesWheel => Scrolled != null;

    /// <summary>The mouse pointer above it.</summary>
    protected internal virtual PointerLook Look => PointerLook.Arrow;

    protected internal override void Draw(DrawPass pass) { }

    protected internal virtual void OnPress(PointerEvent pointer) => PointerPressed?.Invoke(pointer);
    protected internal virtual void OnRelease(PointerEvent pointer) => PointerReleased?.Invoke(pointer);
    protected internal virtual void OnClick(PointerEvent pointer) => PointerClicked?.Invoke(pointer);

    /// <summary>Called when it, or something inside it, is pressed: a drag may follow.</summary>
    protected internal virtual void OnTouched() { }
    protected internal virtual void OnDragBegan(PointerEvent pointer) => DragBegan?.Invoke(pointer);
    protected internal virtual void OnDragged(PointerEvent pointer) => Dragged?.Invoke(pointer);
    protected internal virtual void OnDragEnded(PointerEvent pointer) => DragEnded?.Invoke(pointer);
    protected internal virtual void OnScrolled(PointerEvent pointer) => Scrolled?.Invoke(pointer);
}
