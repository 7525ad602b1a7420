namespace Quenvar.Engine;

/// <summary>Brings its object and everything below it onto the screen.</summary>
public sealed class Canvas : Component
{
    /// <summary>Higher ones lie on top.</summary>
    public int Order { get; set; }

    protected internal override void OnWake() => World.Screen.Add(this);
    protected internal override void OnDestroy() => World.Screen.Remove(this);
}

/// <summary>Changes its object and everything below it together.</summary>
public sealed class CanvasGroup : Component
{
    public float Alpha { get; set => field = Math.Clamp(value, 0, 1); } = 1;

    /// <summary>0 in colour, 1 grey.</summary>
    public float Grey { get; set => field = Math.Clamp(value, 0, 1); }

    /// <summary>Without it the controls look and act switched off.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Without it the pointer goes through to what lies below.</summary>
    public bool BlocksPointer { get; set; } = true;
}

/// <summary>Hides what lies below its object in the tree, but outside its rectangle.</summary>
public sealed class Mask : Component;
