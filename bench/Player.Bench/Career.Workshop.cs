namespace Quenvar.Bench;

// Upgrades the player's cards and equipment.
sealed partial class Career
{
    const int RoomWanted = 6, MaterialsAtOnce = 5, HardCurrencyKept = 100;

    /// <summary>The share by which a level of a card raises its damage, and roughly that of a rarity.</summary>
    const double CardLevelWorth = .04, CardRarityWorth = .08;

    readonly WeaponType favourite = WeaponType.Members![seed % WeaponType.Members!.Count];

    WeaponType Weapon => PresetRules.GetWeaponType(User.ActivePreset);

    void Improve()
    {
        foreach (var weapon in WeaponType.Members!.Where(weapon => Data.HasWeapon(weapon, GameData)).OrderBy(weapon => weapon != favourite))
        {
            Equip(weapon);
            foreach (var piece in player.Worn)
            {
                Overcharge(piece);
                Enhance(piece.EquipmentDbId);
            }
        }
        Equip(favourite);
        UpgradeCards();
        SpendHardCurrency();
        SpendSoftCurrency();
    }

    /// <summary>Takes a weapon with the best armour and the best deck: five attacks, two defences and a support.</summary>
    /// <param name="banned">A type of card that is left out; more attacks take its place.</param>
    /// <param name="required">A card that must be among them.</param>
    void Equip(WeaponType weapon, CardType? banned = null, string required = "")
    {
        var preset = Enumerable.Range(1, GameData.GameConfig.Presets).First(id => PresetRules.GetWeaponType(id) == weapon);
        if (User.ActivePreset != preset)
            player.Ask(new MarkActivePresetRequest(preset));
        var worn = Data.Equipments.Where(piece => piece.GetWeaponType(GameData) is not { } other || other == weapon)
            .GroupBy(piece => piece.Slot)
            .Select(slot => slot.MaxBy(piece => PlayerStatsCalculator.GetEquipmentStat(GameData, piece))!).ToArray();
        var cards = Data.Cards.Where(card => card.GetGameData(GameData)!.WeaponType == weapon)
            .OrderByDescending(card => card.GameDataID == required ? double.MaxValue
                : card.Level * CardLevelWorth + card.GetGameData(GameData)!.Rarity.RarityLevel * CardRarityWorth)
            .ToLookup(card => card.GetGameData(GameData)!.CardType);
        PlayerCard[] others = [.. cards[CardType.Defense].Take(2).Concat(cards[CardType.Support].Take(1))
            .Where(card => card.GetGameData(GameData)!.CardType != banned)];
        var size = GameData.GameConfig.PresetCardAmount;
        // Other cards fill the gaps: the great weapon's first deck has only four attacks.
        PlayerCard[] deck =
            [.. cards[CardType.Attack].Take(size - others.Length).Union(others).Union(cards.SelectMany(kind => kind)).Take(size)];
        if (worn.Except(player.Worn).Any() || deck.Except(player.Deck).Any())
            player.Ask(new UploadPresetRequest(preset, [.. deck.Select(card => card.GameDataID)],
                [.. worn.Select(piece => piece.EquipmentDbId)]));
    }

    void Overcharge(PlayerEquipment piece)
    {
        if (!piece.CanOvercharge(GameData))
            return;
        var count = piece.GetNextOvercharge(GameData)!.EquipmentRequired;
        var price = count * piece.GetEquipmentLevel(GameData)!.OverchargeCurrencyRequiredPerItem;
        var twins = player.Spares.Where(spare => spare.GameDataID == piece.GameDataID).Take(count)
            .Select(spare => spare.EquipmentDbId).ToArray();
        if (twins.Length == count && User.OverchargeCurrency >= price)
            player.Ask(new OverchargeEquipmentRequest(piece.EquipmentDbId, twins));
    }

    void Enhance(string id)
    {
        while (Data.Equipments.Find(id) is { } piece && piece.CanEnhance(GameData, User.Level))
        {
            var (balance, materials) = (User.SoftCurrency, new List<string>());
            foreach (var spare in player.Spares.Where(spare => spare.Slot == piece.Slot
                && spare.GetGameData(GameData)!.Rarity.CompareTo(Rarity.Rare) < 0).Take(MaterialsAtOnce))
                if ((balance -= spare.GetEquipmentLevel(GameData)!.SoftCurrencyRequiredPerItem) >= 0)
                    materials.Add(spare.EquipmentDbId);
            if (materials.Count == 0)
                return;
            player.Ask(new UpgradeEquipmentRequest(id, [.. materials]));
        }
    }

    /// <summary>Upgrades the deck first, and other cards only for a small share of the soft currency.</summary>
    void UpgradeCards()
    {
        while ((FindUpgrade(player.Deck, share: 1) ?? FindUpgrade(Data.Cards, share: .2)) is { } card)
            player.Ask(new UpgradeCardRequest(card.GameDataID));

        PlayerCard? FindUpgrade(IEnumerable<PlayerCard> cards, double share) => cards
            .Where(card => card.IsUpgradable(GameData)
                && card.GetLevelByRarity(GameData)!.SoftCurrencyRequired <= User.SoftCurrency * share)
            .MinBy(card => card.GetLevelByRarity(GameData)!.SoftCurrencyRequired);
    }

    /// <summary>Sells the cheapest spares, so that a box can be opened.</summary>
    void MakeRoom()
    {
        while (Data.GetInventoryFreeSpace(GameData) < RoomWanted && player.Spares.FirstOrDefault() is { } spare)
            player.Ask(new SellEquipmentRequest(spare.EquipmentDbId));
    }

    /// <summary>Buys card boxes for hard currency.</summary>
    void SpendHardCurrency()
    {
        var offer = GameData.ShopLootBox.First(offer => offer is { IsCardBox: true, LootBoxAmount: 1 });
        while (offer.IsFree(User) || User.HardCurrency >= offer.PriceHardCurrency + HardCurrencyKept)
        {
            player.Ask(new PurchaseLootBoxSkillShopRequest(GetBoxID(LootBoxCategory.WeaponMasterSale), 1));
            CollectRewards();
        }
    }

    /// <summary>Buys the cards of the daily offers, then equipment boxes, for soft currency that no upgrade needs.</summary>
    void SpendSoftCurrency()
    {
        var offer = GameData.ShopLootBox.First(offer => offer.Category == LootBoxCategory.BlacksmithSale && offer.PriceSoftCurrency > 0);
        if (User.SoftCurrency < offer.PriceSoftCurrency)
            return;
        if (player.Ask(new GetDailyOfferShopRequest()).CardItems.FirstOrDefault(card => !card.Bought && card.SoftCurrencyPrice > 0
            && card.SoftCurrencyPrice < User.SoftCurrency / 2) is { } card)
            player.Ask(new PurchaseCardRequest(card.ItemId));
        else if (User.SoftCurrency >= 2 * offer.PriceSoftCurrency)
            player.Ask(new PurchaseEquipmentLootBoxRequest(GetBoxID(LootBoxCategory.BlacksmithSale), 1, CurrencyID.SoftCurrency));
        else
            return;
        CollectRewards();
        Improve();
    }

    string GetBoxID(LootBoxCategory category) => GameData.GetGameDataLootBoxByCategoryAndRank(category, player.Rank.Rank)!.Id;
}
