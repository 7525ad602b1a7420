using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.BattleUI;

/// <summary>
/// Shows fighters who are close a little further apart than they are. The rules let them come within a metre, where whoever
/// lunges would stand inside the other; nothing that is decided depends on this.
/// </summary>
/// <param name="hasGreatWeapon">One of them holds it out in front of him, where it would hide the face of the other.</param>
public sealed class FighterSpacing(bool hasGreatWeapon = false)
{
    /// <summary>The least distance that shows between two who do not strike, and the most that a blow's range adds up to.</summary>
    const float Resting = 1.5f, WithGreatWeapon = 1.8f, Widest = 1.7f;

    /// <summary>Further out the hind foot would be beside the floor.</summary>
    const float Edge = 8.05f;
    const float Adapting = 10, Settling = 1.2f;

    static readonly float body = (float)BattleRange.DefaultRange;

    float room = hasGreatWeapon ? WithGreatWeapon : Resting, added, shift;

    /// <param name="leftRange">How far the move reaches with which the left one strikes; none while he does not.</param>
    public (float Left, float Right) Show(float left, float right, float? leftRange, float? rightRange, float seconds)
    {
        // Each blow is drawn to land at its range, so a boot or a brow still gets close. Two who both lean forward meet half way.
        var wanted = (FindRoom(leftRange ?? rightRange) + FindRoom(rightRange ?? leftRange)) / 2;
        room = float.Lerp(wanted, room, MathF.Exp(-Adapting * seconds));
        // Nothing is added where a blow only just hits, so no weapon falls shorter for it.
        var closeness = Math.Clamp((room + body - (right - left)) / (room - body), 0, 1);
        var more = Math.Max(0, room - 2 * body) * closeness;
        // Whoever strikes alone makes the room: the other does not give way before he is hit.
        var side = (rightRange == null ? 0 : 1) - (leftRange == null ? 0 : 1);
        shift = shift * MathF.Exp(-Settling * seconds) + side * (more - added) / 2;
        added = more;
        (left, right) = (left + shift - more / 2, right + shift + more / 2);
        var back = Math.Max(0, -Edge - left) - Math.Max(0, right - Edge);
        return (left + back, right + back);
    }

    float FindRoom(float? range) => range is { } reach ? Math.Min(reach, Widest) : hasGreatWeapon ? WithGreatWeapon : Resting;
}
