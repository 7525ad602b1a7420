using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.BattleUI;

/// <summary>Both fighters' hands and stamina, for somebody who only watches.</summary>
public sealed class WatchedHands : Component
{
    [Element] CardPanel playerBattleCard = null!;
    [Element] CardPanel opponentBattleCard = null!;
    [Element] StaminaBar playerStamina = null!;
    [Element] StaminaBar opponentStamina = null!;

    public void Init(PlayerController player, PlayerController opponent)
    {
        playerBattleCard.IsWatched = opponentBattleCard.IsWatched = true;
        playerBattleCard.InitCards(player);
        opponentBattleCard.InitCards(opponent);
        playerStamina.Init(player);
        opponentStamina.Init(opponent);
    }
}
