namespace Quenvar.Lirra.BattleUI;

/// <summary>
/// Places the camera of a fight. It blends the poses of several providers, whose weights change over a transition, and adds
/// the shake of heavy hits.
/// </summary>
public sealed class BattleCameraController
{
    const float DefaultTransitionDuration = .6f;

    /// <summary>In a window with a smaller aspect ratio, the field of view grows to keep the fighters in the picture.</summary>
    const float MinAspect = 4 / 3f;

    readonly BattleLoop loop;
    readonly NormalCameraPositionProvider normal;
    readonly SpecialCameraPositionProvider special;
    readonly List<(ICameraPositionProvider Provider, float Weight)> weights = [];
    double modeChangeTime;

    public BattleCameraController(BattleLoop loop, AnimationWeaponSet weapon)
    {
        this.loop = loop;
        Settings = loop.World.Assets.Load<BattleCameras>("look/cameras").Find(weapon);
        normal = new(loop, this);
        special = new(loop, this, normal);
        SetPositionProvider(null, 0);
    }

    public BattleCameraSettings Settings { get; }

    /// <summary>The fighters' distance, from 0 at the nearest framing to 1 at the farthest.</summary>
    public float NormalizedDistance { get; private set; }
    public float TransitionDuration { get; private set; }
    public ICameraPositionProvider? CurrentPositionProvider { get; private set; }

    Camera Camera => loop.Arena.Stage.Camera;

    /// <summary>Gives the camera to a provider. Null returns it to the framing of the fight.</summary>
    public void SetPositionProvider(ICameraPositionProvider? provider, float? transitionDuration = null)
    {
        provider ??= normal;
        if (provider == CurrentPositionProvider)
            return;
        weights.RemoveAll(entry => entry.Provider == provider);
        weights.Add((provider, 0));
        CurrentPositionProvider = provider;
        modeChangeTime = loop.Clock.Time;
        TransitionDuration = transitionDuration ?? DefaultTransitionDuration;
    }

    public void Update(float seconds)
    {
        normal.Update(seconds);
        special.Update();
        var (near, far) = (Settings.NearestSettings, Settings.FarthestSettings);
        NormalizedDistance = Math.Clamp(normal.Distance / Math.Max(far.Distance - near.Distance, 1e-3f), 0, 1);
        UpdateWeights();
        var pose = Blend();
        Camera.Position = pose.Position;
        Camera.Target = pose.Position - Vector3.Transform(Vector3.UnitZ, pose.Rotation);
        Camera.Roll = FindRoll(pose.Rotation);
        Camera.FieldOfView = Widen(CurrentPositionProvider?.FieldOfView ?? float.Lerp(near.FOV, far.FOV, NormalizedDistance));
        loop.Arena.Effects.Shake.Apply(Camera);
    }

    /// <summary>Increases the vertical field of view in a narrow window, so that the sides stay visible.</summary>
    float Widen(float angle)
    {
        var missing = MinAspect * loop.World.Screen.PixelHeight / loop.World.Screen.PixelWidth;
        return missing <= 1 ? angle : MathF.Atan(MathF.Tan(angle * MathF.PI / 360) * missing) * 360 / MathF.PI;
    }

    void UpdateWeights()
    {
        var t = TransitionDuration <= 0 ? 1 : Math.Clamp((float)(loop.Clock.Time - modeChangeTime) / TransitionDuration, 0, 1);
        var rest = 1 - weights[^1].Weight;
        for (var i = 0; i < weights.Count; i++)
        {
            var (provider, weight) = weights[i];
            weights[i] = (provider, provider == CurrentPositionProvider ? t : rest > 0 ? weight * (1 - t) / rest : weight);
        }
    }

    TransformData Blend()
    {
        var blended = TransformData.Default;
        var sum = 0f;
        foreach (var (provider, weight) in weights)
        {
            if (weight <= 0)
                continue;
            sum += weight;
            var pose = provider.GetTransformData();
            blended = new(Vector3.Lerp(blended.Position, pose.Position, weight / sum),
                Quaternion.Lerp(blended.Rotation, pose.Rotation, weight / sum));
        }
        return blended;
    }

    /// <summary>The <see cref="Camera.Roll"/> of a pose, which a target alone does not give.</summary>
    static float FindRoll(Quaternion rotation)
    {
        var right = Vector3.Transform(Vector3.UnitX, rotation);
        return -MathF.Asin(Math.Clamp(right.Y, -1, 1)) * 180 / MathF.PI;
    }
}
