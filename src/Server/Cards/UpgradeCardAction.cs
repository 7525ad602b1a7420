/*
 * Raises one of a player's cards by a level, paid in soft currency and in the card's own amount,
 * and returns the gifts that the adviser's XP brings.
 */
namespace Quenvar.Lirra.Server;

sealed class UpgradeCardAction : GameAction<UpgradeCardRequest, UpgradeCardResponse>
{
    protected override UpgradeCardResponse Answer(UpgradeCardRequest request, Account player)
    {
        if (player.Data.Cards.Find(request.CardID) is not { } card)
            throw new Refused(ErrorCode.NotFound);
        if (!card.IsUpgradable(GameData))
            throw new Refused(ErrorCode.BadRequest, "refused/card-not-upgradable");
        // Looked up once before the level rises, so price, cards and XP come from the same entry.
        var level = card.GetLevelByRarity(GameData)!;
        player.Pay(CurrencyID.SoftCurrency, level.SoftCurrencyRequired);
        card.Amount -= level.CardRequired;
        card.Level++;

        var gifts = Feature<Advisers>().AddXP(player, NPC.WeaponMaster, level.NpcXpGain);
        Report(player, new CardUpgraded(card));
        return new() { User = player.Data.User, UpgradedCard = card, RewardLootBoxes = gifts };
    }
}
