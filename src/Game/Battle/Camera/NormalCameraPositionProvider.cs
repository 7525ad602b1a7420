namespace Quenvar.Lirra.BattleUI;

/// <summary>
/// Frames both fighters. It follows like something heavy: it gives way at once when they part, and comes closer again slowly.
/// </summary>
public sealed class NormalCameraPositionProvider(BattleLoop loop, BattleCameraController controller) : ICameraPositionProvider
{
    const float Following = 7, Parting = 9, Closing = 2.2f;

    /// <summary>Nobody runs so far ahead of the camera: the fighters were put elsewhere, as before a round.</summary>
    const float Jump = 1.5f;

    float? middle;
    float distance;

    /// <summary>What is framed, a little behind the fighters themselves.</summary>
    public float Distance => distance;

    public void Update(float seconds)
    {
        var (wantedMiddle, wanted) = ((loop.Mine.X + loop.Enemy.X) / 2, MathF.Abs(loop.Mine.X - loop.Enemy.X));
        if (middle is not { } shown || MathF.Abs(wantedMiddle - shown) > Jump)
            (middle, distance) = (wantedMiddle, wanted);
        middle += (wantedMiddle - middle) * Share(Following, seconds);
        distance += (wanted - distance) * Share(wanted > distance ? Parting : Closing, seconds);
    }

    static float Share(float speed, float seconds) => 1 - MathF.Exp(-speed * seconds);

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
        return new(mixed.Z, mixed.Y, mixed.X);
    }

    /// <summary>Breathes a little, so that no picture stands quite still.</summary>
    Vector3 Wiggle()
    {
        var time = (float)loop.Clock.Time * controller.Settings.CameraWigglingSpeed * MathF.Tau;
        return new Vector3(MathF.Sin(time) + MathF.Sin(time * 2.3f + 1), MathF.Sin(time * 1.4f + 2) + MathF.Sin(time * .6f), MathF.Sin(time * .8f + 4))
            * (controller.Settings.CameraWigglingAmplitude / 2);
    }
}
