using System.Numerics;

namespace Quenvar.Engine;

/// <summary>An event of the mouse or of a finger. Positions are in canvas units, y up.</summary>
public readonly record struct PointerEvent
{
    public Vector2 Position { get; init; }
    public Vector2 PressPosition { get; init; }

    /// <summary>The movement since the last event of the same drag; for the wheel, how far it turned.</summary>
    public Vector2 Delta { get; init; }

    /// <summary>The press has become a drag.</summary>
    public bool IsDrag { get; init; }
}
