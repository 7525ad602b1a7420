using Quenvar.Forge;

namespace Quenvar.Lirra.Effects;

/// <summary>The light in an arena's air: the glow of its sun, shafts between the props, and blurred lights before the camera.</summary>
sealed class ArenaAir(Arena arena, EffectBook book) : IStageEffect
{
    const float SunDistance = 3, LightDistance = 1.2f;

    readonly Vector3 sun = Arena.SkyPlace(arena.Look.Sun.U, arena.Look.Sun.V);
    readonly Vector3 sunColor = arena.Look.Color(arena.Look.Sun.Colour), emberColor = arena.Look.Color("ember");

    public EffectLayer Layer => EffectLayer.Air;

    /// <summary>The rotation of the sky around the fight.</summary>
    public Matrix4x4 Turn { get; set; } = Matrix4x4.Identity;

    public void Draw(EffectBatch batch)
    {
        var air = book.Air;
        for (var i = 0; i < 4; i++)
            batch.Quad(book.Picture("shaft"), new(3.7f * i - 4.3f, 2.6f, -5.2f - i % 2), new(.75f, 0, 0), new(-1.4f, 3.6f, 0),
                new(sunColor, air.ShaftAlpha), EffectBlend.Add);

        batch.IsInFront = true;
        var eye = batch.Camera.Position;
        var toSun = Vector3.Normalize(Vector3.Transform(sun, Turn) - eye);
        batch.Sprite(book.Picture("glow"), eye + SunDistance * toSun, air.SunSize, new(sunColor, air.SunAlpha), EffectBlend.Add);
        for (var i = 0; i < air.Lights; i++)
        {
            float Random(int kind) => Noise.At(i, kind, 21);
            var at = batch.Right * (float.Lerp(.3f, .66f, Random(1)) * (i % 2 * 2 - 1)) + batch.Up * float.Lerp(-.36f, .36f, Random(2));
            batch.Sprite(book.Picture("bokeh"), eye + LightDistance * batch.Camera.Forward + at, new(float.Lerp(.014f, .034f, Random(3))),
                new(emberColor, air.LightAlpha * (.5f + Random(4))), EffectBlend.Add);
        }
        batch.IsInFront = false;
    }
}
