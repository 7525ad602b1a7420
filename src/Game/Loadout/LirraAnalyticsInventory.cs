/*
 * Builds the analytics events for opening and closing the inventory, selecting a preset, and
 * expanding, upgrading, enhancing, overcharging or selling. The Prepare methods copy balances and
 * other old values into locals or a ready array, and the action they return subtracts those from
 * the values current when it runs. A caller must therefore call Prepare before the request and the
 * action after it succeeds; otherwise the differences come out as zero. The static properties
 * compute their fields anew on each access, so where they are read decides which moment they
 * describe.
 */
namespace Quenvar.Lirra.Analytics;

/// <summary>What made the player want a larger inventory.</summary>
public sealed class ExpansionSource : QVStringEnum<ExpansionSource>
{
    public static readonly ExpansionSource BuyDailyOffer = new("BUY_DAILY_OFFER");
    public static readonly ExpansionSource OpenLootBox = new("OPEN_LOOT_BOX");
    public static readonly ExpansionSource InventoryExpandButton = new("INVENTORY_EXPAND_BUTTON");
    public static readonly ExpansionSource ClaimInbox = new("CLAIM_INBOX");

    /// <summary>
    /// Private, so the fields above are the only instances that can be made.
    /// </summary>
    ExpansionSource(string value) : base(value) { }
}

/// <summary>
/// What the player does with his loadout. A "Prepare" method runs before the request and records the values of that moment; the action
/// that it returns logs the event after a success.
/// </summary>
public sealed class LirraAnalyticsInventory : BaseLirraAnalyticsModule<LirraAnalyticsInventory>
{
    /// <summary>
    /// Limits the materials described inside one overcharge event. Enhancement has no such limit,
    /// since it logs a separate event for each material.
    /// </summary>
    const int MaxLogMaterials = 5;

    static LirraUser User => Player.User;
    static Preset ActivePreset => CurrentPlayer.PresetManager.ActivePreset;
    static int Capacity => CurrentPlayer.EquipmentManager.GetInventoryCapacity();

    static Field[] Counts =>
        [("equipmentCount", Player.Equipments.Count), ("cardCount", Player.Cards.Count), ("emoteCount", Player.Emotes.Count)];
    /// <summary>
    /// The keys say "prev", so this must be read before the request, as the Prepare methods do when
    /// they fill their arrays.
    /// </summary>
    static Field[] Currencies => [("prevSoftCurrency", User.SoftCurrency), ("prevHardCurrency", User.HardCurrency)];
    static Field[] EquipmentCounts =>
        CountByRarity("equip", "equipmentCount", Player.Equipments.Select(piece => piece.GetGameData().Rarity));

    /// <summary>
    /// The cards at maximum level are counted a second time here: they are also part of their
    /// rarity's count and of the total.
    /// </summary>
    static Field[] CardCounts =>
    [
        .. CountByRarity("card", "cardCount", Player.Cards.Select(card => card.GetGameData().Rarity)),
        ("cardMaxCount", Player.Cards.Count(card => card.IsMaximumLevel())),
    ];

    /// <summary>The ids of what a preset wears, as "equipHelmetID" and so on.</summary>
    public static Field[] DescribeWorn(Preset preset, EquipmentSlotType? without = null) =>
    [
        .. from piece in preset.Equipments
           let slot = piece.GetSlotType()
           where slot != without
           orderby slot
           select ($"equip{LirraAnalyticsCosmetic.GetEquipPartName(slot)}ID", piece.GameDataID),
    ];

    public void LogInventoryOpen() =>
        Log("inventoryOpen", () => [Rating, Level, ("presetID", ActivePreset.ID), ("inventorySize", Capacity), .. Counts]);

    public void LogInventoryClose(string nextDialogName) =>
        Log("inventoryClose", () => [Rating, Level, ("presetID", ActivePreset.ID), .. Counts, ("nextDialog", nextDialogName)]);

    /// <summary>
    /// The cards are numbered from one in deck order, so the first becomes cardID1.
    /// </summary>
    public void LogPresetSelect() => Log("presetSelect", () =>
    [
        ("presetID", ActivePreset.ID), .. DescribeWorn(ActivePreset),
        .. ActivePreset.Cards.Select((card, place) => ($"cardID{place + 1}", card.GameDataID)),
    ]);

    /// <summary>
    /// The local capacity is the old size, while the Capacity property read in the action gives the
    /// new one. The top dialog is also taken now, because another may be on top by the time of
    /// success. With 500 hard currency before and 400 after, the cost is 100 and the change -100.
    /// </summary>
    public Action PrepareInventoryExpand(ExpansionSource? source)
    {
        var soft = User.SoftCurrency;
        var hard = User.HardCurrency;
        var capacity = Capacity;
        var dialog = DialogManager.Instance.GetTopDialog() as LirraDialog;
        return () => Log("inventoryExpand", () =>
        [
            ("hardCurrencyCost", hard - User.HardCurrency), ("prevInventorySize", capacity), ("inventorySize", Capacity), Rating, Level,
            ("softCurrency", soft), ("prevHardCurrency", hard), ("equipmentCount", Player.Equipments.Count),
            ("prevInventoryFull", Player.Equipments.Count >= capacity),
            DialogSession(dialog?.SessionID), ("dialogID", dialog?.DialogID),
            // Without the total, which stands above.
            ("hardCurrencyChange", User.HardCurrency - hard), .. EquipmentCounts.Skip(1), ("inventoryExpandSource", source?.Value),
        ]);
    }

    public Action PrepareCardUpgrade(PlayerCard card, long cost)
    {
        var soft = User.SoftCurrency;
        var adviser = NPCData.Of(NPC.WeaponMaster);
        // An array rather than a lazy query, so the values are fixed here. The duplicates are read
        // from the same card object before and after, so the second reading relies on that object
        // having been updated.
        Field[] before =
        [
            .. PlayerInfo, ("upgradedCardID", card.GameDataID), ("upgradedCardDuplicatesBeforeUpgrading", card.Amount),
            ("upgradedCardRarity", card.GetGameData().Rarity.Value), .. CardCounts, .. Currencies, .. EquipmentCounts,
        ];
        return () => Log("cardUpgrade", () =>
        [
            .. before, .. DescribeGain(adviser), ("cardLevel", card.Level), ("upgradedCardDuplicatesAfterUpgrading", card.Amount),
            ("softCurrencyChange", User.SoftCurrency - soft), ("softCurrencyCost", cost), GetLevelAfter(adviser),
        ]);
    }

    /// <param name="enhanceID">The session of the dialog; it ties the events of the materials to that of the enhancement.</param>
    public Action PrepareEquipmentEnhance(PlayerEquipment equipment, PlayerEquipment[] materials, long cost, int enhanceID)
    {
        var soft = User.SoftCurrency;
        var xp = equipment.XP;
        var adviser = NPCData.Of(NPC.Blacksmith);
        Field[] before =
            [("equipOldLevel", equipment.Level), ("equipOldStat", equipment.GetTotalStats()), .. Currencies, .. EquipmentCounts];
        // Three materials give four events: three materialUsed and then one equipmentEnhanced, all
        // with the same enhanceID. At least one material is needed, as Min and Max throw on an
        // empty array.
        return () =>
        {
            // The materials are described from the objects passed in, not looked up in the
            // inventory, so they need not be there any more.
            foreach (var material in materials)
                Log("materialUsed", () => [("enhanceID", enhanceID), .. Standing, .. Describe(material)]);
            Log("equipmentEnhanced", () =>
            [
                .. before, .. DescribeGain(adviser), ("equipXPGained", equipment.XP - xp), .. Describe(equipment),
                ("materialCount", materials.Length), ("softCurrencyChange", User.SoftCurrency - soft), Rating, Level,
                GetLevelAfter(adviser), ("softCurrencyCost", cost), ("enhanceStatBonus", equipment.BonusStats),
                ("overchargeStatBonus", equipment.OverchargeStats), ("minMaterialLevel", materials.Min(material => material.Level)),
                ("maxMaterialLevel", materials.Max(material => material.Level)), ("enhanceID", enhanceID), Rank,
            ]);
        };
    }

    public Action PrepareEquipmentOvercharged(PlayerEquipment equipment, PlayerEquipment[] materials, float percent, long cost)
    {
        var soft = User.SoftCurrency;
        var overcharge = User.OverchargeCurrency;
        var adviser = NPCData.Of(NPC.Blacksmith);
        Field[] before =
        [
            .. PlayerInfo, ("duplicatesCount", Player.Equipments.Count(piece => piece.GameDataID == equipment.GameDataID)),
            ("equipOldStat", equipment.GetTotalStats()), ("prevSoftCurrency", soft), ("prevOverchargeCurrency", overcharge),
        ];
        // The percent becomes a fraction, 25 being logged as 0.25. Materials are numbered from
        // one, giving equip1ID to equip5ID; a sixth is left out.
        return () => Log("equipmentOvercharged", () =>
        [
            .. before, .. DescribeGain(adviser), ("softCurrencyChange", User.SoftCurrency - soft),
            ("overchargeCurrencyChange", User.OverchargeCurrency - overcharge), ("perkChance", percent / 100), .. Describe(equipment),
            .. materials.Take(MaxLogMaterials).SelectMany((material, index) => Describe(material, $"{index + 1}")),
            ("blueprintUsed", false), GetLevelAfter(adviser), ("overchargeCurrencyCost", cost),
            ("overchargeStatBonus", equipment.OverchargeStats), ("enhanceStatBonus", equipment.BonusStats),
        ]);
    }

    public Action PrepareEquipmentSell(PlayerEquipment equipment)
    {
        var soft = User.SoftCurrency;
        // Taken before the sale, so the counts still include the piece if it is in the inventory.
        Field[] before = [.. Currencies, .. EquipmentCounts, .. CardCounts];
        return () => Log("equipmentSell", () =>
            [.. before, Rating, Level, ("softCurrencyChange", User.SoftCurrency - soft), .. Describe(equipment)]);
    }

    /// <summary>
    /// Each member of Rarity gets a field, with 0 where nothing was counted. The total must stay
    /// first, because PrepareInventoryExpand drops it with Skip(1).
    /// </summary>
    static Field[] CountByRarity(string prefix, string totalKey, IEnumerable<Rarity> rarities)
    {
        var counts = rarities.CountBy(rarity => rarity).ToDictionary();
        return
        [
            (totalKey, counts.Values.Sum()),
            .. Rarity.Members!.Select(rarity => ($"{prefix}{rarity.Value}Count", counts.GetValueOrDefault(rarity))),
        ];
    }

    /// <summary>
    /// An empty number gives keys such as equipID, and "2" gives equip2ID. One perk is reported,
    /// the first key found, or null if there is none; its value is added just for an unnumbered
    /// piece.
    /// </summary>
    static Field[] Describe(PlayerEquipment equipment, string number = "")
    {
        var key = $"equip{number}";
        var perkID = equipment.PerkFPs.Keys.FirstOrDefault();
        return
        [
            ($"{key}ID", equipment.GameDataID), ($"{key}Level", equipment.Level), ($"{key}OverchargeLevel", equipment.OverchargeLevel),
            ($"{key}Rarity", equipment.GetGameData().Rarity), ($"{key}Stat", equipment.GetTotalStats()),
            ($"{key}Slot", equipment.GetSlotType()), ($"{key}PerkID", perkID),
            ("randomPerkStat", perkID != null && number.Length == 0 ? (float)equipment.GetPerkValue(perkID) : null),
        ];
    }

    static Field GetLevelAfter(NPCData before) => ("npcLevelAfterAction", NPCData.Of(before.NPC).Level);

    /// <summary>
    /// Looks the NPC up again and subtracts the earlier Exp: 120 before and 150 now gives a gain of
    /// 30.
    /// </summary>
    static Field[] DescribeGain(NPCData before) =>
    [
        ("npcTitle", before.NPC.TitleLocalizationKey.Get()), ("npcLevelBeforeAction", before.Level),
        ("npcXPGainedFromAction", NPCData.Of(before.NPC).Exp - before.Exp),
    ];
}
