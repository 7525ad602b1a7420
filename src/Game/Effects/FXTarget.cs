/*
 * Turns a named point of a fighter into a position in the fighter's own space, read from the
 * present pose of its skeleton. FXController.Locate calls it and then applies the avatar's place
 * to reach the stage. Body points are joints, midpoints or offsets from a joint, while weapon
 * points lie along the blade or across the shield. Nothing is stored, so a result holds only for
 * the pose at the time of the call.
 */
using Quenvar.Forge;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Effects;

/// <summary>Points of a fighter at which effects appear. The left hand's weapon is the shield.</summary>
public enum FXTarget
{
    /// <summary>
    /// Root has no case in Find and so gives the origin, as would a new name without a case.
    /// </summary>
    Root, Head, Chest, ChestFront, StomachFront, HandL, HandR, LegL, LegR, ShoulderSideL, ShoulderSideR, HeadTop, LegSideL, LegSideR,
    ToeL, ToeR, WpnTopL, WpnMidL, WpnBotL, WpnTrailStartL, WpnTrailEndL, WpnTopR, WpnMidR, WpnBotR, WpnTrailStartR, WpnTrailEndR, WpnBladeR,
}

static class FXTargets
{
    const float ShieldRadius = .3f;

    /// <summary>Where a point is in the fighter's own space. Without a shield its points lie on the weapon.</summary>
    public static Vector3 Find(this FighterModel fighter, FXTarget target)
    {
        var body = fighter.Animator.Body;
        var mounts = fighter.Figure.Figure.Mounts;
        return target switch
        {
            FXTarget.Head => On(Bone.Head, .04f, .1f),
            FXTarget.HeadTop => On(Bone.Head, 0, .1f) + .24f * Vector3.UnitY,
            FXTarget.Chest => On(Bone.Chest, 0, .05f),
            FXTarget.ChestFront => On(Bone.Chest, .19f, .08f),
            FXTarget.StomachFront => On(Bone.Pelvis, .17f, .08f),
            FXTarget.HandL => body[Bone.HandL],
            FXTarget.HandR => body[Bone.HandR],
            FXTarget.LegL => body[Bone.ShinL],
            FXTarget.LegR => body[Bone.ShinR],
            FXTarget.LegSideL => (body[Bone.ThighL] + body[Bone.ShinL]) / 2,
            FXTarget.LegSideR => (body[Bone.ThighR] + body[Bone.ShinR]) / 2,
            FXTarget.ShoulderSideL => body[Bone.UpperArmL],
            FXTarget.ShoulderSideR => body[Bone.UpperArmR],
            FXTarget.ToeL => body[Bone.ToeL],
            FXTarget.ToeR => body[Bone.ToeR],
            FXTarget.WpnTopL or FXTarget.WpnTrailEndL => OnShield(1),
            FXTarget.WpnMidL => OnShield(.5f),
            FXTarget.WpnBotL or FXTarget.WpnTrailStartL => OnShield(0),
            FXTarget.WpnTopR or FXTarget.WpnTrailEndR => OnBlade(1),
            FXTarget.WpnBladeR => OnBlade(.75f),
            FXTarget.WpnMidR => OnBlade(.5f),
            FXTarget.WpnTrailStartR => OnBlade(.3f),
            FXTarget.WpnBotR => OnBlade(0),
            _ => Vector3.Zero,
        };

        // The offset turns with the bone, so ChestFront stays in front of a leaning chest. HeadTop
        // adds its .24 outside, so that part stays upright.
        Vector3 On(Bone bone, float forward, float up) => body[bone] + Vector3.Transform(new(forward, up, 0), body.Turns[(int)bone]);

        // The skin matrix also knows where a frozen weapon stays.
        Vector3 OnBlade(float share) => Vector3.Transform(Vector3.Lerp(mounts.Root, mounts.Tip, share), body.Skin[(int)Bone.Weapon]);
        // Shares 0, .5 and 1 become -.3, 0 and .3 along the shield bone's own up axis.
        Vector3 OnShield(float share) => mounts.HasShield ? On(Bone.Shield, .06f, (2 * share - 1) * ShieldRadius) : OnBlade(share);
    }
}
