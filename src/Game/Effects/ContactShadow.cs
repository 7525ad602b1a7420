using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Effects;

/// <summary>A soft shadow under the joints of a fighter that are near the ground; none at low quality.</summary>
public sealed class ContactShadow(FighterModel fighter, EffectBook book) : IStageEffect
{
    const float Height = .012f;
    static readonly Vector2 shape = new(1.25f, .9f);
    static readonly Vector3 dark = new(.07f, .03f, .09f);

    public EffectLayer Layer => EffectLayer.Ground;

    public void Draw(EffectBatch batch) => Draw(batch, fighter, book);

    public static void Draw(EffectBatch batch, FighterModel fighter, EffectBook book)
    {
        if (World.Current.Quality == QualityLevel.Low)
            return;
        foreach (var disc in book.ContactShadow)
        {
            var joint = Vector3.Transform(fighter.Animator.Body[disc.Joint], fighter.Model.Place);
            var alpha = disc.Alpha * Math.Clamp(1 - disc.Fade * joint.Y, 0, 1);
            batch.Disc(book.Picture("glow"), joint with { Y = Height }, disc.Radius * shape, new(dark, alpha), EffectBlend.Cover);
        }
    }
}

/// <summary>The contact shadow of whichever figure an avatar shows at the moment; none while it is hidden.</summary>
public sealed class AvatarShadow(Avatar avatar) : IStageEffect
{
    public EffectLayer Layer => EffectLayer.Ground;

    public void Draw(EffectBatch batch)
    {
        if (avatar is { IsAlive: true, IsActive: true, Fighter: { } fighter })
            ContactShadow.Draw(batch, fighter, FighterStudio.Instance.Effects);
    }
}
