using System.Text.Json.Serialization;
using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.BattleUI;

/// <summary>Joins in the great moves of the fighter on the left: it draws nearer while he gathers strength, and gives way with the blow.</summary>
public sealed class SpecialCameraPositionProvider(BattleLoop loop, BattleCameraController controller, ICameraPositionProvider normal) : ICameraPositionProvider
{
    const float TransitionDuration = .2f;

    readonly AnimationCameraMap map = loop.World.Assets.Load<AnimationCameraMap>("look/cameraMoves");

    /// <summary>Takes the camera for a move that has a way for it, and hands it back after that.</summary>
    public void Update()
    {
        if (FindWay() is { } way && Time < way[^1].At)
            controller.SetPositionProvider(this, TransitionDuration);
        else if (controller.CurrentPositionProvider == this)
            controller.SetPositionProvider(null);
    }

    float Time => (float)loop.Mine.Player.AnimationController.GetStateTime();
    CameraKey[]? FindWay() => loop.Gameplay.IsRoundActive ? map.GetValueOrDefault(loop.Mine.Player.AnimationController.CurrentState) : null;

    public TransformData GetTransformData()
    {
        var pose = normal.GetTransformData();
        if (FindWay() is not { } way)
            return pose;
        var next = Math.Max(1, Array.FindIndex(way, key => key.At > Time) is var found and >= 0 ? found : way.Length - 1);
        var (from, to) = (way[next - 1], way[next]);
        var part = Ease.InOut.At(Math.Clamp((Time - from.At) / (to.At - from.At), 0, 1));
        var forward = Vector3.Transform(-Vector3.UnitZ, pose.Rotation);
        return new(pose.Position + forward * float.Lerp(from.Nearer, to.Nearer, part) + Vector3.UnitY * float.Lerp(from.Up, to.Up, part),
            pose.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.Lerp(from.Roll, to.Roll, part) * MathF.PI / 180));
    }
}

/// <summary>The camera's way through a move, from "look/cameraMoves.json".</summary>
public sealed class AnimationCameraMap : Dictionary<AnimationState, CameraKey[]>;

/// <param name="At">Seconds into the move.</param>
/// <param name="Nearer">Metres from the usual place towards the fighters.</param>
/// <param name="Roll">Degrees.</param>
public sealed record CameraKey([property: JsonPropertyName("at")] float At, [property: JsonPropertyName("nearer")] float Nearer = 0,
    [property: JsonPropertyName("up")] float Up = 0, [property: JsonPropertyName("roll")] float Roll = 0);
