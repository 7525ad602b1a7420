namespace Quenvar.Lirra.Effects;

/// <summary>Shakes the camera after a heavy hit: a short, decaying swing with a slight roll.</summary>
public sealed class CameraShake
{
    const float Length = .35f, RollPerMetre = 40;

    float strength, age = Length;

    public void Start(float metres)
    {
        if (metres >= strength * Left)
        {
            strength = metres;
            age = 0;
        }
    }

    public void Advance(float seconds) => age = Math.Min(Length, age + seconds);

    /// <summary>Offsets a camera that has been placed for this frame.</summary>
    public void Apply(Camera camera)
    {
        var swing = strength * Left * Left;
        var offset = new Vector3(MathF.Sin(age * 71), MathF.Sin(age * 53 + 1), 0) * swing;
        camera.Position += offset;
        camera.Target += offset * .6f;
        camera.Roll += swing * RollPerMetre * MathF.Cos(age * 30);
    }

    float Left => 1 - age / Length;
}
