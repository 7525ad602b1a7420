namespace Quenvar.Lirra.Rewards;

/// <summary>Names, rarities and amounts of rewards as the player reads them.</summary>
public static class RewardTexts
{
    extension(RewardData reward)
    {
        /// <summary>A box that is given by its category becomes the one that the player would get now.</summary>
        public RewardData Resolve() => GameData.Current.Resolve([reward], CurrentPlayer.Profile).FirstOrDefault(reward);

        /// <summary>The record of an item; currencies and experience have none.</summary>
        public ISeasonPassUIInfo? GetItem() => GameData.Current.GetItem(reward.Type, reward.ID);

        /// <summary>Null for boxes, currencies and experience.</summary>
        public Rarity? GetRarity() => reward.Type == RewardType.LootBox ? null : reward.GetItem()?.Rarity;

        public string GetName() => (reward.GetItem()?.LocalizationName
            ?? (reward.Type == RewardType.XpBoost ? GameData.Current.GetGameDataXpBoostByID(reward.ID)?.LocalizationName : null)
            ?? reward.Type?.NameLocalizationKey)?.Get() ?? "";

        /// <summary>"x4"; nothing for cosmetics.</summary>
        public string GetAmount() => reward.Type?.Category is null or RewardCategory.Cosmetic ? "" : $"x{reward.Amount.ToText()}";

        /// <summary>The amount in a small cell: "400" for what is counted like money, "x4" for pieces, nothing for cosmetics.</summary>
        public string GetShortAmount() =>
            reward.Type?.Category is RewardCategory.Currency or RewardCategory.EXP && reward.Type != RewardType.CampaignEnergy
                ? reward.Amount.ToText() : reward.GetAmount();
    }
}
