/*
 * Computes each pose from the time since construction alone, so a new approach needs a new
 * instance.
 */
namespace Quenvar.Lirra.BattleUI;

/// <summary>Near and low, and coming slowly nearer.</summary>
public sealed class ExecutionCamera(Clock clock, float x) : ICameraPositionProvider
{
    readonly double start = clock.Time;

    public TransformData GetTransformData()
    {
        // Rises from 0 towards 1 without overshooting: about 0.63 after 2 seconds.
        var way = 1 - MathF.Exp(-(float)(clock.Time - start) * .5f);
        var place = new Vector3(x - 1.3f + .9f * way, .55f, 5 - .9f * way);
        return new(place, Placement.LookRotation(place - new Vector3(x, .95f, 0), Vector3.UnitY));
    }
}
