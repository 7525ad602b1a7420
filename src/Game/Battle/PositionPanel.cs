using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.BattleUI;

/// <summary>Shows where both fighters stand in the arena. A fighter's point flashes when his health changes.</summary>
public sealed class PositionPanel : Component
{
    const float FlashDuration = .2f;

    [Element] Panel playerPoint = null!;
    [Element] Panel opponentPoint = null!;
    double playerEnd, opponentEnd;

    /// <summary>Shows both fighters' changes in all rounds of the fight.</summary>
    public void Listen(PlayerBattleController player, PlayerBattleController opponent)
    {
        WhileAlive<Action<BattleActionTransaction>>(change => playerEnd = Flash(playerPoint, change),
            on => player.HPChanged += on, off => player.HPChanged -= off);
        WhileAlive<Action<BattleActionTransaction>>(change => opponentEnd = Flash(opponentPoint, change),
            on => opponent.HPChanged += on, off => opponent.HPChanged -= off);
    }

    double Flash(Panel point, BattleActionTransaction change)
    {
        point.State = change.ChangingHP.Raw < 0 ? ControlState.Selected
            : change.ChangingHP.Raw > 0 ? ControlState.Pressed : ControlState.Normal;
        return Clock.Time + FlashDuration;
    }

    public void Show(float player, float opponent)
    {
        var reach = Rect.Width / 2 / (float)BattleRange.ArenaRadius;
        playerPoint.Rect.Shift = new(player * reach, 0);
        opponentPoint.Rect.Shift = new(opponent * reach, 0);
        if (Clock.Time > playerEnd)
            playerPoint.State = ControlState.Normal;
        if (Clock.Time > opponentEnd)
            opponentPoint.State = ControlState.Normal;
    }
}
