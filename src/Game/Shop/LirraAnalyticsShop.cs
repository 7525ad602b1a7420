namespace Quenvar.Lirra.Analytics;

/// <summary>From where the shop was opened.</summary>
public enum ShopEnterType { ShopButton, CurrencyButton, Redirect, LootBox, News }

/// <summary>What the player wanted to pay for.</summary>
public enum PurchaseType
{
    BuySoftCurrency, CustomizeCharacter, BuyEmote, BuyCard, BuyEquipment, BuyLootBox, UpgradeInventory, UpgradeCard, CreateClan,
    EnhanceEquipment, OverchargeEquipment, QuestFastForward, BuySeasonPassLevel, BuySkinSet, Subscription, CampaignEnergy,
    ReclaimDailyLogin, RechargeBossFightAttempt, ResetShop,
}

// The shop's events about its screens, and about purchases with the game's currencies. "before" is the profile before the purchase.
public sealed partial class LirraAnalyticsShop
{
    /// <summary>How often the shop was opened in this run.</summary>
    public int ShopViewCount { get; private set; }

    /// <summary>Real money was spent in this run.</summary>
    public bool IsPaidSession { get; private set; }

    IEnumerable<Field> ShopVisits => [("shopViewCount", ShopViewCount), ("isPaidSession", IsPaidSession)];

    public void LogOpenShop(ShopEnterType enterType, PurchaseType? purchaseType = null)
    {
        Log("shopOpen", () => [("prevScreen", enterType.ToString()), ("purchaseType", purchaseType?.ToString())]);
        ShopViewCount++;
    }

    /// <summary>A screen is the name of a tab, followed by "/" and the name of its sub-menu when it has one.</summary>
    public void LogSwitchTab(int sessionID, string? previousScreen, string currentScreen) =>
        Log("switchTab", () => [.. DescribeScreen(sessionID, currentScreen), Level, Rating, ("prevScreen", previousScreen)]);

    public void LogShopTabEvent(int sessionID, string? previousScreen, string currentScreen, string buttonName) => Log("shopTab", () =>
        [.. DescribeScreen(sessionID, currentScreen), Rating, ("buttonName", buttonName), ("prevScreen", previousScreen)]);

    static Field[] DescribeScreen(int sessionID, string current) =>
        [DialogSession(sessionID), ("currentScreen", current), Rank];

    public void LogNotEnoughCurrency(PurchaseType purchaseType, string? productID, long price, CurrencyID currency) =>
        Log("notEnoughCurrency", () =>
        [
            ("purchaseType", purchaseType.ToString()), ("isPaidSession", IsPaidSession), ("productID", productID),
            ($"{KeyOf(currency)}Cost", price),
        ]);

    public void LogBuyDailyOfferEquipment(PlayerEquipment piece, EquipmentShopItem offer, LirraUser before) =>
        Log("buyDailyOfferEquipment", () =>
        [
            ("equipID", piece.GameDataID), ("equipSlot", piece.GetSlotType()),
            ("equipStat", piece.GetTotalStats()), ("equipLevel", piece.Level), .. DescribeDailyOffer(offer, before),
            ("equipPerkID", piece.Perks.Keys.FirstOrDefault()),
        ]);

    public void LogBuyDailyOfferCard(PlayerCard card, SkillShopCardItemData offer, bool isNewCard, LirraUser before) =>
        Log("buyDailyOfferCard", () =>
        [
            ("cardID", card.GameDataID), ("cardAmount", card.GetGameData().NPCRandomAmount), ("cardDuplicateAmount", card.Amount),
            .. DescribeDailyOffer(offer, before, isNewCard),
        ]);

    Field[] DescribeDailyOffer(BaseDailyOfferItemData offer, LirraUser before, bool? isNewCard = null) =>
    [
        ("softCurrencyCost", offer.SoftCurrencyPrice), ("isNewCard", isNewCard), .. ShopVisits,
        .. DescribeChange(before), ("hardCurrencyCost", offer.HardCurrencyPrice),
    ];

    public void LogBuyLootBox(GameDataLootbox box, long amount, Price price, LirraUser before) => Log("buyLootBox", () =>
    [
        ("lootBoxID", box.Id), ("lootBoxCategory", box.Category?.Value), ("lootBoxAmount", amount), .. ShopVisits,
        .. DescribePayment(price, before),
    ]);

    public void LogBuySoftCurrency(GameDataSoftCurrencyShop pack, long received, bool isFirstTime, LirraUser before) =>
        Log("buySoftCurrency", () =>
        [
            ("productID", pack.ItemID), ("softCurrencyChange", received), ("hardCurrencyCost", pack.Price), ("isFirstTime", isFirstTime),
            .. ShopVisits, ("hardCurrencyChange", Player.User.HardCurrency - before.HardCurrency),
        ]);

    public void BuyItem(string productID, PurchaseType purchaseType, long amount, Price price, LirraUser before) => Log("buyItem", () =>
    [
        ("productID", productID), ("purchaseType", purchaseType.ToString()), ("itemAmount", (int)amount),
        Rank, Rating, Level, .. ShopVisits, .. DescribePayment(price, before),
        ("seasonID", SeasonID),
    ]);

    static Field[] DescribePayment(Price price, LirraUser before)
    {
        var currency = price.Currency;
        if (currency != CurrencyID.SoftCurrency && currency != CurrencyID.HardCurrency)
            return [];
        return
        [
            ($"{KeyOf(currency)}Cost", price.Amount),
            ($"{KeyOf(currency)}Change", Player.User.GetCurrency(currency) - before.GetCurrency(currency)),
        ];
    }

    static string KeyOf(CurrencyID currency) => currency != CurrencyID.CampaignEnergy
        ? currency.Symbol : throw new ArgumentException("Invalid Currency", nameof(currency));

    /// <summary>Reports the experience that the two advisers have gained since the last report.</summary>
    public void OnUserDataChanged()
    {
        var cache = LirraAnalyticsCache.Instance;
        var user = Player.User;
        var before = (cache.Data.NPCBlacksmithXP, cache.Data.NPCWeaponMasterXP);
        cache.Data.NPCBlacksmithXP = LogNPCGainXP(NPC.Blacksmith, before.NPCBlacksmithXP, user.BlacksmithNpcXp);
        cache.Data.NPCWeaponMasterXP = LogNPCGainXP(NPC.WeaponMaster, before.NPCWeaponMasterXP, user.WeaponMasterNpcXp);
        if (before != (cache.Data.NPCBlacksmithXP, cache.Data.NPCWeaponMasterXP))
            SafeInvoke.Invoke(cache.Save);
    }

    /// <summary>Returns the experience that has been reported so far.</summary>
    static int LogNPCGainXP(NPC npc, int reported, int now)
    {
        if (now > reported)
            Log("npcGainXP", () => [("npcID", npc.Value), ("npcXPGainedFromAction", now - reported)]);
        return Math.Max(reported, now);
    }
}
