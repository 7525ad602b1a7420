using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.BattleUI;

/// <summary>
/// Shows close fighters a little further apart than they are. The simulation lets them come within a metre, where the models
/// would intersect during an attack. The simulation itself is not affected.
/// </summary>
/// <param name="hasGreatWeapon">One of them holds a great weapon in front of him, which would cover the other's face.</param>
public sealed class FighterSpacing(bool hasGreatWeapon = false)
{
    /// <summary>The minimum shown distance without an attack, the same for a great weapon, and the largest for an attack.</summary>
    const float MinDistance = 1.5f, MinDistanceWithGreatWeapon = 1.8f, MaxAttackDistance = 1.7f;

    /// <summary>The outermost shown position. Beyond it, the rear foot would leave the floor.</summary>
    const float Edge = 8.05f;
    const float AdaptSpeed = 10, SettleSpeed = 1.2f;

    static readonly float body = (float)BattleRange.DefaultRange;

    float distance = hasGreatWeapon ? MinDistanceWithGreatWeapon : MinDistance, added, shift;

    /// <param name="leftRange">The range of the left fighter's attack; null without one.</param>
    public (float Left, float Right) Show(float left, float right, float? leftRange, float? rightRange, float seconds)
    {
        // Attacks are animated to land at their range, so that short ones still come close. Two attacks share their mean range.
        var wanted = (FindDistance(leftRange ?? rightRange) + FindDistance(rightRange ?? leftRange)) / 2;
        distance = float.Lerp(wanted, distance, MathF.Exp(-AdaptSpeed * seconds));
        // Adds nothing near the end of an attack's range, so that no attack seems to fall short.
        var closeness = Math.Clamp((distance + body - (right - left)) / (distance - body), 0, 1);
        var more = Math.Max(0, distance - 2 * body) * closeness;
        // A lone attacker moves back himself, because the other must not give way before he is hit.
        var side = (rightRange == null ? 0 : 1) - (leftRange == null ? 0 : 1);
        shift = shift * MathF.Exp(-SettleSpeed * seconds) + side * (more - added) / 2;
        added = more;
        (left, right) = (left + shift - more / 2, right + shift + more / 2);
        var back = Math.Max(0, -Edge - left) - Math.Max(0, right - Edge);
        return (left + back, right + back);
    }

    float FindDistance(float? range) => range is { } reach ? Math.Min(reach, MaxAttackDistance)
        : hasGreatWeapon ? MinDistanceWithGreatWeapon : MinDistance;
}
