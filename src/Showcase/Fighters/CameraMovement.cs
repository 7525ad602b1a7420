namespace Quenvar.Lirra.Showcase;

/// <summary>Lets a viewer turn the camera around what the stage shows: drag to turn, the wheel or two fingers to come nearer.</summary>
sealed class CameraMovement : Component
{
    const float MinDistance = 1.5f, MaxDistance = 15, LowestPitch = -20, HighestPitch = 80;
    const float DegreesPerPixel = .3f, WheelStep = .6f, PinchStep = .02f, Following = 12;

    Camera camera = null!;
    Vector2 wanted, angles;
    Vector2? last;
    float distance, wantedDistance;
    float? pinch;

    /// <summary>Begins where the camera stands.</summary>
    protected override void OnStart()
    {
        camera = World.Stage!.Camera;
        var way = camera.Position - camera.Target;
        distance = wantedDistance = way.Length();
        angles = wanted = new Vector2(MathF.Atan2(way.X, way.Z), MathF.Asin(way.Y / distance)) * (180 / MathF.PI);
    }

    protected override void OnFrame()
    {
        var touches = World.Input.Touches.ToArray();
        if (touches is [var one] && last is { } before)
            wanted += (one - before) * new Vector2(-DegreesPerPixel, DegreesPerPixel);
        last = touches is [var only] ? only : null;
        var spread = touches is [var a, var b] ? Vector2.Distance(a, b) : (float?)null;
        if (spread is { } now && pinch is { } then)
            wantedDistance -= (now - then) * PinchStep;
        pinch = spread;
        wantedDistance = Math.Clamp(wantedDistance - World.Input.Wheel * WheelStep, MinDistance, MaxDistance);
        wanted.Y = Math.Clamp(wanted.Y, LowestPitch, HighestPitch);

        var part = 1 - MathF.Exp(-Following * Clock.Delta);
        (angles, distance) = (Vector2.Lerp(angles, wanted, part), float.Lerp(distance, wantedDistance, part));
        var (yaw, pitch) = (angles.X * MathF.PI / 180, angles.Y * MathF.PI / 180);
        var way = new Vector3(MathF.Sin(yaw) * MathF.Cos(pitch), MathF.Sin(pitch), MathF.Cos(yaw) * MathF.Cos(pitch));
        camera.Position = camera.Target + distance * way;
    }
}
