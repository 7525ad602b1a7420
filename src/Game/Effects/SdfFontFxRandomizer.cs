using Quenvar.Numerics;

namespace Quenvar.Lirra.Effects;

/// <summary>Lets a text flicker a little, like something that burns.</summary>
public sealed class SdfFontFxRandomizer : Component
{
    public float Speed { get; set; } = 1;
    public float Seed { get; set; } = .56f;
    public float Power { get; set; } = .2f;
    public float BaseOpacity { get; set; } = .9f;

    protected override void OnFrame() =>
        Get<Label>()!.Alpha = BaseOpacity + MathHelper.SimplePerlinNoise((float)Clock.Time * Speed + Seed).X * Power / 2;
}
