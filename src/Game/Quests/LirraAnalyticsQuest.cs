namespace Quenvar.Lirra.Quests;

/// <summary>Reports the progress of quests, their boxes, and the sponsors' coupons.</summary>
public sealed class LirraAnalyticsQuest : BaseLirraAnalyticsModule<LirraAnalyticsQuest>
{
    public void LogQuestActivated(PlayerQuest quest) =>
        Log("questActivated", () => [.. Describe(quest), ("questActivation", QuestActivationType.Initial.Value), .. Standing, TotalBattle]);

    public void LogQuestProgressed(PlayerQuest quest, int previousProgress) => Log("questProgressed", () =>
    [
        ("questID", GetID(quest)), ("prevQuestProgress", (float)previousProgress / quest.GetData()!.QuestTypeAmount),
        ("questProgress", quest.GetProgress()), EndingRoomID,
    ]);

    public void LogQuestCompleted(PlayerQuest quest) => Log("questCompleted", () => [("questID", GetID(quest)), TotalBattle, EndingRoomID]);

    public void LogQuestLootBoxUnlock(PlayerQuest quest) => Log("questLootBoxUnlock", () =>
    [
        .. DescribeReward(quest, quest.GetData()!.XPReward), TotalBattle, BoxesAvailable, GetRemainingTime(quest),
        .. DescribeBox(quest.GetData()!.LootBoxID),
    ]);

    public void LogLootBoxClaim(PlayerQuest quest, long xpEarned, PlayerLootBox? box) => Log("questLootBoxClaim", () =>
        [.. DescribeReward(quest, xpEarned), TotalBattle, BoxesAvailable, .. DescribeBox(box?.LootBoxGameDataID ?? "")]);

    public void LogQuestLootBoxFastForward(PlayerQuest quest, int cost) => Log("questLootBoxFastForwarded", () =>
    [
        .. DescribeReward(quest, quest.GetData()!.XPReward), ("hardCurrencyCost", cost), ("hardCurrencyChange", -cost),
        GetRemainingTime(quest), .. DescribeBox(quest.GetData()!.LootBoxID),
    ]);

    public void LogQuestReroll(PlayerQuest quest, PlayerQuest old) => Log("questRerolled", () =>
    [
        .. Describe(old, "prevQuest", old.GetProgress()), .. Describe(quest), Rank, Rating, Level, TotalBattle,
        .. DescribeBox(quest.GetData()!.LootBoxID), .. DescribeBox(old.GetData()!.LootBoxID, "prevLootBoxID", "prevLootBoxPvpRank"),
    ]);

    public void LogCouponViewed(SponsorCouponData[] coupons) =>
        Log("couponViewed", () => [.. CouponHead, ("rewardAvailable", coupons.Length), .. ListDeals(coupons)]);

    public void LogCouponSelected(SponsorCouponData[] coupons, SponsorCouponData selected, PlayerQuest quest) =>
        Log("couponSelected", () => [.. CouponHead, .. ListDeals(coupons), ("dealSelected", selected.Deal), ("questID", quest.GameDataID)]);

    public void LogCouponClaimed(SponsorCouponData coupon) =>
        Log("couponClaimed", () => [.. CouponHead, ("dealID", coupon.Deal), ("timeLeft", (coupon.ExpiredTime - ServerTime)?.TotalSeconds)]);

    public void LogGoToRazEze(string actionKey) => Log("goToRazEze", () => [("action", actionKey)]);

    static IEnumerable<Field> CouponHead =>
    [
        Rank, Rating, Level, SeasonLevel, ("publisherID", Player.User.IsSocialLoggedIn() ? Player.User.PublisherID : null),
    ];

    static Field BoxesAvailable =>
        ("lootBoxAvailable", Player.Quests.Count(quest => quest.GetQuestState() == QuestState.Completed));

    static string GetID(PlayerQuest quest) => $"{quest.GameDataID}_{quest.CreateAt:s}";
    static Field GetRemainingTime(PlayerQuest quest) => ("remainingTime", quest.GetUnlockRemainingTime().TotalSeconds);

    static IEnumerable<Field> Describe(PlayerQuest quest, string prefix = "quest", float? progress = null) =>
    [
        ($"{prefix}ID", GetID(quest)), ($"{prefix}Level", quest.GetData()!.QuestLevel),
        ($"{prefix}Progress", progress),
        ($"{prefix}Type", quest.GetData()!.QuestType switch { QuestType.Regular => "REGULAR", QuestType.Event => "TUTORIAL", _ => null }),
    ];

    static IEnumerable<Field> DescribeReward(PlayerQuest quest, long xp) =>
        [("maxSlot", GameData.Current.GameConfig.QuestSlotLimit), .. Describe(quest), ("xpEarned", xp), .. Standing];

    static IEnumerable<Field> DescribeBox(string id, string idKey = "lootBoxID", string rankKey = "lootBoxPVPRank") =>
        id == "" ? [] : [(idKey, id), (rankKey, GameData.Current.GetGameDataLootBoxByID(id)?.PvpRank)];

    static Field[] ListDeals(SponsorCouponData[] coupons) =>
        [.. coupons.Select((coupon, index) => ($"rewardIDSlot{index + 1}", coupon.Deal))];
}
