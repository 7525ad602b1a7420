namespace Quenvar.Lirra.Rewards;

/// <summary>
/// The light behind a cell that shows up: a ring for all, sparks from uncommon, a lasting glow from rare, rays for legendary.
/// </summary>
public sealed class RewardVFXController : Component
{
    const float BurstSeconds = .7f, RayDegreesPerSecond = 14;

    [Element] Panel glow = null!;
    [Element] Panel rays = null!;
    [Element] Panel ring = null!;
    [Element] Panel sparks = null!;

    public void Play(Rarity rarity)
    {
        glow.Style = $"rewardGlow/{rarity.Value}";
        ring.Style = $"rewardRing/{rarity.Value}";
        sparks.Style = $"rewardSparks/{rarity.Value}";
        glow.Visible = rarity.RarityLevel >= Rarity.Rare.RarityLevel;
        rays.Visible = rarity == Rarity.Legendary;
        var reach = rarity.Pick(1, 1.15f, 1.4f, 1.9f);
        this.Tween(BurstSeconds, Ease.OutCubic, done =>
        {
            ring.Visible = done < 1;
            sparks.Visible = done < 1 && rarity != Rarity.Common;
            ring.Alpha = sparks.Alpha = 1 - done * done;
            ring.Rect.Scale = sparks.Rect.Scale = new(float.Lerp(.3f, reach, done));
            sparks.Rect.Rotation = 30 * done;
        });
    }

    protected override void OnFrame() => rays.Rect.Rotation -= RayDegreesPerSecond * Clock.UnscaledDelta;
}
