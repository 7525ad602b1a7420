using System.Numerics;

namespace Quenvar.Engine;

/// <summary>What a pointer did; the mouse is pointer 0, fingers count on. Positions are canvas units, y up.</summary>
public readonly record struct PointerEvent
{
    public int Pointer { get; init; }
    public Vector2 Position { get; init; }
    public Vector2 PressPosition { get; init; }

    /// <summary>The way since the last event of the same drag; for the wheel, how far it turned.</summary>
    public Vector2 Delta { get; init; }

    /// <summary>The press has become a drag.</summary>
    public bool IsDrag { get; init; }

    /// <summary>The topmost object under the pointer when it went down.</summary>
    public SceneObject? Pressed { get; init; }
}
