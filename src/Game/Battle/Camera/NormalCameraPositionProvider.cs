/*
 * Keeps a smoothed middle and distance of the two fighters, which Update advances and
 * GetTransformData turns into a pose. The controller calls Update first, derives
 * NormalizedDistance from the smoothed Distance, and only then asks for the pose, because Offset
 * blends the two framings by that value. Reading a pose changes no state.
 */
namespace Quenvar.Lirra.BattleUI;

/// <summary>Frames both fighters with smoothed movement: it zooms out quickly when they part, and in again slowly.</summary>
public sealed class NormalCameraPositionProvider(BattleLoop loop, BattleCameraController controller) : ICameraPositionProvider
{
    const float FollowSpeed = 7, ZoomOutSpeed = 9, ZoomInSpeed = 2.2f;

    /// <summary>A larger change of position, as before a round, is not smoothed.</summary>
    const float JumpDistance = 1.5f;

    float? middle;
    float distance;

    /// <summary>The smoothed distance between the fighters.</summary>
    public float Distance => distance;

    public void Update(float seconds)
    {
        var wantedMiddle = (loop.Mine.X + loop.Enemy.X) / 2;
        var wantedDistance = MathF.Abs(loop.Mine.X - loop.Enemy.X);
        // The first call has no middle yet, so it also takes both values directly; the smoothing
        // below then adds nothing.
        if (middle is not { } shown || MathF.Abs(wantedMiddle - shown) > JumpDistance)
            (middle, distance) = (wantedMiddle, wantedDistance);
        middle += (wantedMiddle - middle) * SmoothingFactor(FollowSpeed, seconds);
        distance += (wantedDistance - distance) * SmoothingFactor(wantedDistance > distance ? ZoomOutSpeed : ZoomInSpeed, seconds);
    }

    /// <summary>
    /// Exponential, so that two half steps close as much of a gap as one whole step, whatever the
    /// frame rate. Speed 7 over 0.1 seconds closes about half.
    /// </summary>
    static float SmoothingFactor(float speed, float seconds) => 1 - MathF.Exp(-speed * seconds);

    public TransformData GetTransformData()
    {
        var (near, far) = (controller.Settings.NearestSettings, controller.Settings.FarthestSettings);
        var center = new Vector3(middle ?? 0, 0, 0);
        var target = center + Offset(near.LookAtOffset, far.LookAtOffset);
        var place = center - new Vector3(distance / 2, 0, 0) + Offset(near.CameraOffset, far.CameraOffset) + Wiggle();
        var rotation = Placement.LookRotation(place - target, Vector3.UnitY);
        return loop.Enemy.Avatar.Override is { } own
            ? new(place + own.CameraOffset, rotation * Placement.FromEuler(own.CameraRotationOffset))
            : new(place, rotation);
    }

    Vector3 Offset(float[] near, float[] far)
    {
        var mixed = Vector3.Lerp(new(near), new(far), controller.NormalizedDistance);
        // The settings list depth, height and side, but the world has side on X and depth on Z:
        // [5, 1, 0.5] becomes (0.5, 1, 5).
        return new(mixed.Z, mixed.Y, mixed.X);
    }

    /// <summary>A small continuous movement, so that the picture never stands still.</summary>
    Vector3 Wiggle()
    {
        var time = (float)loop.Clock.Time * controller.Settings.CameraWigglingSpeed * MathF.Tau;
        return new Vector3(MathF.Sin(time) + MathF.Sin(time * 2.3f + 1), MathF.Sin(time * 1.4f + 2) + MathF.Sin(time * .6f),
                MathF.Sin(time * .8f + 4))
            * (controller.Settings.CameraWigglingAmplitude / 2);
    }
}
