namespace Quenvar.Lirra.BattleUI;

/// <summary>Is held, not clicked: with its key, or with a pointer that may slide onto it.</summary>
public sealed class MovementButton : PointerTarget
{
    [Element] Panel face = null!;

    /// <summary>Do the same as the button.</summary>
    public Key Key { get; set; }
    public Key Arrow { get; set; }
    public bool Interactable { get; set; } = true;
    public bool IsHeld => Interactable && !World.Input.IsBlocked
        && (World.Input.IsKeyDown(Key) || World.Input.IsKeyDown(Arrow) || World.Input.Touches.Any(Rect.Contains));

    protected override void OnFrame() =>
        face.State = !Interactable ? ControlState.Disabled : IsHeld ? ControlState.Pressed : ControlState.Normal;
}
