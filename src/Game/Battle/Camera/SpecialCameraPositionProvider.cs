using System.Text.Json.Serialization;

namespace Quenvar.Lirra.BattleUI;

/// <summary>Moves the camera with special attacks of the fighter on the left: closer while he prepares, and back with the blow.</summary>
public sealed class SpecialCameraPositionProvider(
    BattleLoop loop, BattleCameraController controller, ICameraPositionProvider normal) : ICameraPositionProvider
{
    const float TransitionDuration = .2f;

    readonly AnimationCameraMap map = loop.World.Assets.Load<AnimationCameraMap>("look/cameraMoves");

    /// <summary>Takes the camera during a move that has camera keys, and returns it afterwards.</summary>
    public void Update()
    {
        if (FindKeys() is { } keys && Time < keys[^1].At)
            controller.SetPositionProvider(this, TransitionDuration);
        else if (controller.CurrentPositionProvider == this)
            controller.SetPositionProvider(null);
    }

    float Time => (float)loop.Mine.Player.AnimationController.GetStateTime();
    CameraKey[]? FindKeys() =>
        loop.Gameplay.IsRoundActive ? map.GetValueOrDefault(loop.Mine.Player.AnimationController.CurrentState) : null;

    public TransformData GetTransformData()
    {
        var pose = normal.GetTransformData();
        if (FindKeys() is not { } keys)
            return pose;
        var next = Math.Max(1, Array.FindIndex(keys, key => key.At > Time) is var found and >= 0 ? found : keys.Length - 1);
        var (from, to) = (keys[next - 1], keys[next]);
        var part = Ease.InOut.At(Math.Clamp((Time - from.At) / (to.At - from.At), 0, 1));
        var forward = Vector3.Transform(-Vector3.UnitZ, pose.Rotation);
        return new(pose.Position + forward * float.Lerp(from.Nearer, to.Nearer, part) + Vector3.UnitY * float.Lerp(from.Up, to.Up, part),
            pose.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.Lerp(from.Roll, to.Roll, part) * MathF.PI / 180));
    }
}

/// <summary>The camera's keys for each move that has some, from "look/cameraMoves.json".</summary>
public sealed class AnimationCameraMap : Dictionary<AnimationState, CameraKey[]>;

/// <param name="At">Seconds into the move.</param>
/// <param name="Nearer">Metres from the normal position towards the fighters.</param>
/// <param name="Roll">Degrees.</param>
public sealed record CameraKey([property: JsonPropertyName("at")] float At, [property: JsonPropertyName("nearer")] float Nearer = 0,
    [property: JsonPropertyName("up")] float Up = 0, [property: JsonPropertyName("roll")] float Roll = 0);
