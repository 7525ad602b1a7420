using Quenvar.Engine;

namespace Quenvar.Framework;

/// <summary>An icon that rotates all the time.</summary>
public sealed class LoadingIcon : Component
{
    /// <summary>In degrees per second.</summary>
    public float RotationSpeed { get; set; } = -240;

    protected override void OnFrame() => Rect.Rotation = (Rect.Rotation + RotationSpeed * Clock.UnscaledDelta) % 360;
}
