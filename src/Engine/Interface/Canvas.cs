namespace Quenvar.Engine;

/// <summary>Draws its object and everything below it onto the screen.</summary>
public sealed class Canvas : Component
{
    /// <summary>A canvas with a higher order is drawn on top.</summary>
    public int Order { get; set; }

    protected internal override void OnWake() => World.Screen.Add(this);
    protected internal override void OnDestroy() => World.Screen.Remove(this);
}

/// <summary>Changes how its object and everything below it are drawn and operated.</summary>
public sealed class CanvasGroup : Component
{
    public float Alpha { get; set => field = Math.Clamp(value, 0, 1); } = 1;

    /// <summary>0 in colour, 1 grey.</summary>
    public float Grey { get; set => field = Math.Clamp(value, 0, 1); }

    /// <summary>False disables the controls.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>False lets the pointer through to what is drawn behind.</summary>
    public bool BlocksPointer { get; set; } = true;
}

/// <summary>Clips the children of its object to its rectangle.</summary>
public sealed class Mask : Component;
