using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Effects;

/// <summary>
/// The band of light behind a fast blade. It asks the fighter where the blade was, so it needs no history and is true at any
/// frame rate.
/// </summary>
/// <param name="findFighter">Null while there is no blade to follow.</param>
public sealed class BladeTrail(Func<FighterModel?> findFighter, EffectBook book) : IStageEffect
{
    const int Instants = 44;

    /// <summary>The nearer to now, the closer the instants.</summary>
    const float Spacing = 1.8f;

    readonly float longest = book.Trail.Bands.Max(band => band.Seconds);

    public EffectLayer Layer => EffectLayer.Fight;

    /// <summary>Instead of the fire of common blades.</summary>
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
        Span<(Vector3 Root, Vector3 Tip)> blades = stackalloc (Vector3, Vector3)[Instants + 1];
        for (var i = 0; i <= Instants; i++)
        {
            var (root, tip) = fighter.Animator.BladeAgo(longest * MathF.Pow(1 - i / (float)Instants, Spacing), record.From);
            blades[i] = (Vector3.Transform(root, fighter.Model.Place), Vector3.Transform(tip, fighter.Model.Place));
        }
        foreach (var band in record.Bands)
        {
            var first = (int)(Instants * (1 - MathF.Pow(band.Seconds / longest, 1 / Spacing)));
            batch.Strip(book.Picture(band.Texture), blades[first..], new(ColorOf(band), band.Alpha * strength), band.Covers ? EffectBlend.Cover : EffectBlend.Add);
        }

        Vector3 Tip(float ago) => fighter.Animator.BladeAgo(ago).Tip;
    }

    /// <summary>What lies over the body of the trail is lighter.</summary>
    Vector3 ColorOf(TrailBand band) => Color is not { } own ? band.Color : band.Covers ? own : Vector3.Lerp(own, Vector3.One, .35f);
}
