using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Effects;

/// <summary>
/// Shows a fighter's side by a ring at his feet and a light on his edges: woad on the left, madder on the right. Both are absent while
/// he performs instead of fighting.
/// </summary>
public sealed class SideMark(Avatar avatar) : IStageEffect
{
    const float Height = .014f, Alpha = .8f, FadeTime = .3f;

    static readonly Vector2 radii = new(.72f, .6f);
    static readonly Vector3 woad = new(.22f, .9f, .87f), madder = new(1, .27f, .33f);

    Vector3 color;
    float ring;

    public EffectLayer Layer => EffectLayer.Ground;

    public void Update(bool isLeft, bool isFighting, float seconds)
    {
        color = isLeft ? woad : madder;
        avatar.Fighter?.Model.SideColor = isFighting ? color : null;
        ring = Math.Clamp(ring + (isFighting ? seconds : -seconds) / FadeTime, 0, 1);
    }

    public void Draw(EffectBatch batch)
    {
        if (ring == 0 || avatar is not { IsAlive: true, IsActive: true, Fighter: { } fighter })
            return;
        var middle = Vector3.Transform(fighter.Animator.Body[Forge.Bone.Pelvis], fighter.Model.Place) with { Y = Height };
        var picture = FighterStudio.Instance.Effects.Picture("ring");
        batch.Disc(picture, middle, radii * (avatar.Override?.Scale ?? 1), new(color, Alpha * ring), EffectBlend.Cover);
    }
}
