using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Effects;

/// <summary>
/// The band of light behind a fast blade. The past positions of the blade are computed from the animation, so the trail needs no
/// history and looks the same at any frame rate.
/// </summary>
/// <param name="findFighter">Null while there is no blade to follow.</param>
public sealed class BladeTrail(Func<FighterModel?> findFighter, EffectBook book) : IStageEffect
{
    const int Samples = 44;

    /// <summary>Exponent that places the samples closer together towards the present.</summary>
    const float Spacing = 1.8f;

    readonly float longest = book.Trail.Bands.Max(band => band.Seconds);

    public EffectLayer Layer => EffectLayer.Fight;

    /// <summary>Replaces the colours of the trail record.</summary>
    public Vector3? Color { get; set; }

    public void Draw(EffectBatch batch)
    {
        if (findFighter() is not { } fighter)
            return;
        var record = book.Trail;
        var speed = (Vector3.Distance(Tip(0), Tip(longest / 2)) + Vector3.Distance(Tip(longest / 2), Tip(longest))) / longest;
        var strength = Math.Clamp((speed - record.Speed.X) / (record.Speed.Y - record.Speed.X), 0, 1);
        if (strength <= 0)
            return;
        Span<(Vector3 Root, Vector3 Tip)> blades = stackalloc (Vector3, Vector3)[Samples + 1];
        for (var i = 0; i <= Samples; i++)
        {
            var (root, tip) = fighter.Animator.BladeAgo(longest * MathF.Pow(1 - i / (float)Samples, Spacing), record.From);
            blades[i] = (Vector3.Transform(root, fighter.Model.Place), Vector3.Transform(tip, fighter.Model.Place));
        }
        foreach (var band in record.Bands)
        {
            var first = (int)(Samples * (1 - MathF.Pow(band.Seconds / longest, 1 / Spacing)));
            var blend = band.Covers ? EffectBlend.Cover : EffectBlend.Add;
            batch.Strip(book.Picture(band.Texture), blades[first..], new(ColorOf(band), band.Alpha * strength), blend);
        }

        Vector3 Tip(float ago) => fighter.Animator.BladeAgo(ago).Tip;
    }

    /// <summary>Bands of added light are lighter than the covering ones.</summary>
    Vector3 ColorOf(TrailBand band) => Color is not { } own ? band.Color : band.Covers ? own : Vector3.Lerp(own, Vector3.One, .35f);
}
