namespace Quenvar.Lirra.Server;

sealed class UpgradeCardAction : GameAction<UpgradeCardRequest, UpgradeCardResponse>
{
    protected override UpgradeCardResponse Answer(UpgradeCardRequest request, Account player)
    {
        if (player.Data.Cards.Find(request.CardID) is not { } card)
            throw new Refused(ErrorCode.NotFound, "The player does not own this card");
        if (!card.IsUpgradable(GameData))
            throw new Refused(ErrorCode.BadRequest, "There are not enough copies, or no further level");
        var level = card.GetLevelByRarity(GameData)!;
        player.Pay(CurrencyID.SoftCurrency, level.SoftCurrencyRequired);
        card.Amount -= level.CardRequired;
        card.Level++;

        var user = player.Data.User;
        var before = user.WeaponMasterNpcXp;
        user.WeaponMasterNpcXp += level.NpcXpGain;
        var gifts = player.GetFriendshipGifts(before, user.WeaponMasterNpcXp, LootBoxCategory.WeaponMaster, GameData);
        return new() { User = user, UpgradedCard = card, RewardLootBoxes = gifts };
    }
}
