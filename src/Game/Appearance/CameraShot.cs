using System.Text.Json.Serialization;

namespace Quenvar.Lirra.Appearance;

/// <summary>A camera on a circle around a figure: degrees from the front and from above, metres, and the field of view.</summary>
public sealed record CameraOrbit
{
    /// <summary>In a <see cref="CameraShot"/>: the share of the shot at which the camera is here.</summary>
    [JsonPropertyName("at")] public float At { get; init; }

    [JsonPropertyName("yaw")] public float Yaw { get; init; }

    /// <summary>A negative pitch raises the camera.</summary>
    [JsonPropertyName("pitch")] public float Pitch { get; init; }

    [JsonPropertyName("distance")] public float Distance { get; init; } = 5;

    /// <summary>The height of the point that the camera looks at.</summary>
    [JsonPropertyName("height")] public float Height { get; init; } = 1;

    [JsonPropertyName("fov")] public float FieldOfView { get; init; } = 30;

    /// <summary>Metres by which that point lies ahead of the figure.</summary>
    [JsonPropertyName("x")] public float Ahead { get; init; }

    [JsonPropertyName("roll")] public float Roll { get; init; }

    /// <summary>In a <see cref="CameraShot"/>: the camera jumps here instead of travelling.</summary>
    [JsonPropertyName("cut")] public bool IsCut { get; init; }

    public Vector3 Target => new(Ahead, Height, 0);

    public Vector3 Position => Target + Vector3.Transform(new(0, 0, Distance), Placement.FromEuler(new(Pitch, Yaw, 0)));

    public void Apply(Camera camera)
    {
        camera.Position = Position;
        camera.Target = Target;
        camera.FieldOfView = FieldOfView;
    }
}

/// <summary>A camera move around a figure, from "look/cameraShots.json".</summary>
public sealed class CameraShot : List<CameraOrbit>
{
    /// <summary>The shot of that name, or else the one named <paramref name="otherwise"/>.</summary>
    public static CameraShot Find(string? name, string otherwise)
    {
        var shots = World.Current.Assets.Load<Dictionary<string, CameraShot>>("look/cameraShots");
        return shots.GetValueOrDefault(name ?? "") ?? shots[otherwise];
    }

    /// <param name="share">0 at the beginning of the shot, 1 at its end.</param>
    public CameraOrbit At(float share)
    {
        var next = FindIndex(1, key => key.At > share);
        if (next < 0)
            return this[^1];
        var (from, to) = (this[next - 1], this[next]);
        if (to.IsCut)
            return from;
        var part = Ease.InOutSine.At(Math.Clamp((share - from.At) / (to.At - from.At), 0, 1));
        return new()
        {
            Yaw = float.Lerp(from.Yaw, to.Yaw, part), Pitch = float.Lerp(from.Pitch, to.Pitch, part),
            Distance = float.Lerp(from.Distance, to.Distance, part), Height = float.Lerp(from.Height, to.Height, part),
            FieldOfView = float.Lerp(from.FieldOfView, to.FieldOfView, part),
            Ahead = float.Lerp(from.Ahead, to.Ahead, part), Roll = float.Lerp(from.Roll, to.Roll, part),
        };
    }
}
