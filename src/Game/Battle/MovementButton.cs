namespace Quenvar.Lirra.BattleUI;

/// <summary>A button that is held, with one of its keys or with a pointer that may slide onto it.</summary>
public sealed class MovementButton : PointerTarget
{
    [Element] Panel face = null!;
    bool wasHeld;

    public event Action? HoldStarted;

    /// <summary>The keys that act like the button, named by their place on an English keyboard. A French one has its A at Q.</summary>
    public Key Key { get; set; }
    public Key FrenchKey { get; set; }
    public Key Arrow { get; set; }
    public bool Interactable { get; set; } = true;
    public bool IsHeld => Interactable && !World.Input.IsBlocked
        && (World.Input.IsKeyDown(Key) || World.Input.IsKeyDown(FrenchKey) || World.Input.IsKeyDown(Arrow)
            || World.Input.Touches.Any(Rect.Contains));

    protected override void OnFrame()
    {
        var isHeld = IsHeld;
        if (isHeld && !wasHeld)
            HoldStarted?.Invoke();
        wasHeld = isHeld;
        face.State = !Interactable ? ControlState.Disabled : isHeld ? ControlState.Pressed : ControlState.Normal;
    }
}
