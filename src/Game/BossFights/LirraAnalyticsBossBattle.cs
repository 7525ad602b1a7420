namespace Quenvar.Lirra.BossFights;

/// <summary>What the game reports of boss fights besides their battles: claims and recharges.</summary>
public sealed class LirraAnalyticsBossBattle : BaseLirraAnalyticsModule<LirraAnalyticsBossBattle>
{
    static (string, object?)[] Participant =>
    [
        ("pvpRank", Player.User.GetPVPRank()?.Rank), ("pvpRating", Player.User.PVPRating),
        ("bossEventID", BossFightManager.CurrentEventData?.BossEventID), ("playerName", Player.User.Name),
    ];

    public void LogBossMilestoneReward(RewardResponseData rewards) => LogReward("bossMilestoneReward", rewards);
    public void LogBossClaimEndedReward(RewardResponseData rewards) => LogReward("bossClaimEndedReward", rewards);

    public void LogBossEnergyAttempt(int currentEnergy, int prevEnergy, long prevHardCurrency) => Log("bossEnergyAttempt", () =>
    [
        ("currentEnergy", currentEnergy), ("energyChange", currentEnergy - prevEnergy),
        ("hardCurrencyChange", Player.User.HardCurrency - prevHardCurrency),
        ("hardCurrencyCost", BossFightManager.CurrentEventData?.RechargePrice), ("seasonID", SeasonID), .. Participant,
        ("playerLevel", Player.User.Level), SeasonLevel,
    ]);

    static void LogReward(string eventName, RewardResponseData rewards)
    {
        var (clan, own) = (BossFightManager.Instance.CurrentClanRecord, BossFightManager.Instance.CurrentPlayerRecord);
        Log(eventName, () =>
        [
            ("clanID", Player.User.ClanID == "" ? null : clan.ClanID), ("clanRank", clan.Rank), ("clanScore", clan.ClanScore),
            ("clanStrength", (int)clan.CurrentClanStrength), ("personalRank", own.Rank), ("personalScore", own.PlayerScore),
            .. RewardSlotData.GetParametersWithSkins(rewards), ("softCurrencyChange", rewards.SoftCurrencyAdded),
            ("hardCurrencyChange", rewards.HardCurrencyAdded), ("overchargeCurrencyChange", rewards.OverchargeCurrencyAdded),
            .. Participant,
        ]);
    }
}
