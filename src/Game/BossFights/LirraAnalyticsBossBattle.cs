namespace Quenvar.Lirra.BossFights;

/// <summary>Reports the battles of a boss fight, its claims and its recharges.</summary>
public sealed class LirraAnalyticsBossBattle : BaseLirraAnalyticsModule<LirraAnalyticsBossBattle>
{
    static Field[] Participant => [("bossEventID", BossFightManager.CurrentEventData?.BossEventID), ("playerName", Player.User.Name)];

    public void LogBossMilestoneReward(RewardResponseData rewards) => LogReward("bossMilestoneReward", rewards);
    public void LogBossClaimEndedReward(RewardResponseData rewards) => LogReward("bossClaimEndedReward", rewards);

    public void LogBossEnergyAttempt(int currentEnergy, int prevEnergy, long prevHardCurrency) => Log("bossEnergyAttempt", () =>
    [
        ("currentEnergy", currentEnergy), ("energyChange", currentEnergy - prevEnergy),
        ("hardCurrencyChange", Player.User.HardCurrency - prevHardCurrency),
        ("hardCurrencyCost", BossFightManager.CurrentEventData?.RechargePrice), Rank, Rating, ("seasonID", SeasonID), .. Participant,
        ("playerLevel", Player.User.Level), SeasonLevel,
    ]);

    internal void LogBossBattleEnd(BattleReport battle, BossInfo boss) => Log("bossBattleLog", () =>
    {
        var fight = BossFightManager.Instance;
        var state = battle.Data.Result.WinState;
        var timeLeft = battle.Rounds[^1].TimeLeft;
        var result = fight.CurrentBattleResult?.IsTooLate() == true ? "VOID"
            : state == BattleWinState.Lose && timeLeft == 0 ? "TIMEOUT" : $"{state}".ToUpperInvariant();
        var wonAgainst = result == "WIN" ? fight.CurrentBossSet?.GetBossIDs() : null;
        Field[] season = SeasonID == null ? []
            : [("seasonID", SeasonID), ("seasonXPGainedActionID", ""), ("seasonXPGainedAmount", 0), SeasonLevel];
        return
        [
            .. LirraAnalyticsBattle.DescribeEnd(battle), ("battleResult", result), .. season, .. battle.Mine.DescribeEnd(battle.Rounds),
            .. battle.Enemy.DescribeBossEnd(battle.Rounds), battle.Mine.Level, ("timeLeft", timeLeft),
            ("clanScore", fight.CurrentClanRecord.ClanScore), ("personalScore", fight.CurrentPlayerRecord.PlayerScore),
            ("scoreChange", fight.CurrentBattleResult?.DamageDealt), ("bossID", FormattableString.Invariant($"{boss.Id}")),
            battle.Enemy.Level, ("bossEventID", fight.CurrentEventInfo?.BossEventID), ("bossSetID", fight.CurrentBossSet?.BossSetID),
            ("isFirstBoss", wonAgainst?.First().Equals(boss.Id)), ("isLastBoss", wonAgainst?.Last().Equals(boss.Id)),
        ];
    });

    static void LogReward(string eventName, RewardResponseData rewards)
    {
        var clan = BossFightManager.Instance.CurrentClanRecord;
        var own = BossFightManager.Instance.CurrentPlayerRecord;
        Log(eventName, () =>
        [
            ("clanID", Player.User.ClanID == "" ? null : clan.ClanID), ("clanRank", clan.Rank), ("clanScore", clan.ClanScore),
            ("clanStrength", (int)clan.CurrentClanStrength), ("personalRank", own.Rank), ("personalScore", own.PlayerScore),
            .. RewardSlotData.GetParametersWithSkins(rewards), ("softCurrencyChange", rewards.SoftCurrencyAdded),
            ("hardCurrencyChange", rewards.HardCurrencyAdded), ("overchargeCurrencyChange", rewards.OverchargeCurrencyAdded),
            Rank, Rating, .. Participant,
        ]);
    }
}
