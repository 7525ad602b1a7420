using Quenvar.Engine;
using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Battles;

/// <summary>Stands where the player's own hand is in a fight: both hands, and what a viewer can do.</summary>
public sealed class BattlePanelReplay : Component
{
    [Element] CardPanel playerBattleCard = null!;
    [Element] CardPanel opponentBattleCard = null!;
    [Element] StaminaBar playerStamina = null!;
    [Element] StaminaBar opponentStamina = null!;

    [Element] public ReplayControllerPanel ReplayControllerPanel { get; private set; } = null!;

    public void Init(PlayerController player, PlayerController opponent)
    {
        playerBattleCard.IsWatched = opponentBattleCard.IsWatched = true;
        playerBattleCard.InitCards(player);
        opponentBattleCard.InitCards(opponent);
        playerStamina.Init(player);
        opponentStamina.Init(opponent);
    }
}
