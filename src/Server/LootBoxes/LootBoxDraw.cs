namespace Quenvar.Lirra.Server;

/// <summary>Draws the contents of one box, as its contents dialog promises them, for the rank and level at which it was earned.</summary>
sealed class LootBoxDraw(GameData data, Random chance, GameDataLootbox record, PlayerLootBox box)
{
    public RewardData[] Draw() =>
        record.IsFixedRewardsLootBox ? [.. record.GetFixedRewardsData().Select(Fixed)]
        : record.RewardPool.HasItems ? [.. Repeat(record.SlotCount, DrawFromPool)]
        :
        [
            .. Slots(RewardType.Card, record.RandomRarityCardCount).Select(DrawCard),
            .. Slots(RewardType.Equipment, record.RandomRarityEquipmentCount).Select(DrawEquipment),
            new(RewardType.SoftCurrency, Amount: Between(record.SoftCurrencyMin, record.SoftCurrencyMax)),
            new(RewardType.HardCurrency, Amount: Between(record.HardCurrencyMin, record.HardCurrencyMax)),
        ];

    static RewardData Fixed(LootBoxFixedRewardData reward) =>
        new(RewardType.FromString(reward.Type?.Value ?? ""), reward.Id, (int)reward.Amount);

    RewardData DrawFromPool()
    {
        var pool = record.RewardPool;
        var item = Pick([.. pool.Cards, .. pool.Equipment], item => item.Weight);
        return new(pool.Cards.Contains(item) ? RewardType.Card : RewardType.Equipment, item.ID, item.Amount);
    }

    /// <summary>The rarity of each guaranteed and each random slot. The rarest come last, so that the reveal builds up to them.</summary>
    IEnumerable<LootBoxByRarity> Slots(RewardType type, long randomCount)
    {
        var rarities = record.GetRarities(type, data);
        return rarities.SelectMany(slot => Repeat(slot.Count, () => slot))
            .Concat(Repeat(randomCount, () => Pick(rarities, slot => slot.Weight))).OrderBy(slot => slot.Rarity);
    }

    RewardData DrawCard(LootBoxByRarity slot)
    {
        var cards = Unlocked(data.Cards.Where(card => card.Rarity == slot.Rarity && card.LootBoxWeight > 0), card => card.UnlockRank);
        return new(RewardType.Card, Pick(cards, card => card.LootBoxWeight).ID, Between(slot.MinAmount, slot.MaxAmount));
    }

    RewardData DrawEquipment(LootBoxByRarity slot)
    {
        var pieces = Unlocked(data.Equipments.Where(piece => piece.Rarity == slot.Rarity && piece.LootBoxWeight > 0),
            piece => piece.UnlockRank);
        var level = box.PlayerLevel;
        (long Weight, long Lowest, long Highest)[] bands =
        [
            (record.EquipmentUnderLevelWeight, level - record.EquipmentUnderLevelRange, level - 1),
            (record.EquipmentSameLevelWeight, level, level),
            (record.EquipmentOverLevelWeight, level + 1, level + record.EquipmentOverLevelRange),
        ];
        var (_, lowest, highest) = Pick(bands, band => band.Weight);
        var inBand = Array.FindAll(pieces, piece => data.GetStartingLevel(piece) is var start && start >= lowest && start <= highest);
        return new(RewardType.Equipment, Pick(inBand.Length > 0 ? inBand : pieces, piece => piece.LootBoxWeight).ID);
    }

    /// <summary>Those that the box's rank has unlocked; when there are none, those that unlock first.</summary>
    T[] Unlocked<T>(IEnumerable<T> items, Func<T, int> rankOf)
    {
        T[] all = [.. items];
        var rank = Math.Max(box.PVPRank, all.Min(rankOf));
        return Array.FindAll(all, item => rankOf(item) <= rank);
    }

    /// <summary>One item by its share of the weights; without any weight, the first.</summary>
    T Pick<T>(T[] items, Func<T, long> weightOf)
    {
        var draw = chance.NextInt64(items.Sum(weightOf));
        return items.FirstOrDefault(item => (draw -= weightOf(item)) < 0, items[0]);
    }

    int Between(long min, long max) => (int)chance.NextInt64(min, max + 1);

    static IEnumerable<T> Repeat<T>(long count, Func<T> make) => Enumerable.Range(0, (int)count).Select(_ => make());
}
