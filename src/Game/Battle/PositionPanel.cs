using Quenvar.Engine;
using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Battles;

/// <summary>Where both fighters stand between the ends of the arena.</summary>
public sealed class PositionPanel : Component
{
    [Element] Panel playerPoint = null!;
    [Element] Panel opponentPoint = null!;

    public void Show(float player, float opponent)
    {
        var reach = Rect.Width / 2 / (float)BattleRange.ArenaRadius;
        playerPoint.Rect.Shift = new(player * reach, 0);
        opponentPoint.Rect.Shift = new(opponent * reach, 0);
    }
}
