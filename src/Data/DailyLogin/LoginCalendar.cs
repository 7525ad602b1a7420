namespace Quenvar.Lirra.Data;

/// <summary>One day of a calendar, for one player and at one moment.</summary>
/// <param name="IsLatestDay">Today: the one day that is free.</param>
/// <param name="IsMissed">Past and not claimed.</param>
/// <param name="IsBeforeAccount">Past before the player's account was created, so neither claimed nor missed.</param>
public sealed record DailyLoginRewardData(
    GameDataDailyLoginReward RewardData, bool IsClaimed, bool IsLatestDay, bool IsMissed, bool IsBeforeAccount)
{
    public int Day => RewardData.Day;
}

/// <summary>A running campaign with the player's record of it, and its days in order.</summary>
public sealed record LoginCalendar(GameDataDailyLoginCampaign Campaign, PlayerDailyLoginReward Record, DailyLoginRewardData[] Days)
{
    /// <summary>Today's day while it is not claimed.</summary>
    public DailyLoginRewardData? PendingDay => Array.Find(Days, day => day is { IsLatestDay: true, IsClaimed: false });

    /// <summary>The earliest missed day: the only one that can be bought.</summary>
    public DailyLoginRewardData? ReclaimDay => Campaign.ReClaimCurrencyType == null ? null : Array.Find(Days, day => day.IsMissed);

    public bool IsClaimedAllReward => Array.TrueForAll(Days, day => day.IsClaimed);

    /// <summary>Whether another day follows today.</summary>
    public bool HasNextDay => Days is [.., { IsLatestDay: false, IsMissed: false, IsClaimed: false }];

    /// <summary>The last date that has a reward: that of the last day, unless the campaign ends before.</summary>
    public DateTime LastDate => Record.CreatedDate.Date.AddDays(Campaign.Duration - 1) is var last
        && (Campaign.CampaignType == DailyLoginRewardType.NewPlayer || last < Campaign.EndDate)
            ? last : Campaign.EndDate.AddSeconds(-1).Date;
}

public sealed partial class GameData
{
    /// <summary>
    /// The active calendars of a player, in the order of the player's records. A month's days begin at 00:00 UTC, others with the limits.
    /// </summary>
    public LoginCalendar[] GetLoginCalendars(PlayerData player, DateTime now) =>
    [
        .. from record in player.DailyLoginRewards
           join campaign in DailyLoginCampaigns on record.DailyLoginCampaignId equals campaign.Id
           where campaign.IsActive(now, GetDayStart(record.CreatedDate))
           select new LoginCalendar(campaign, record, GetDays(campaign, record, player.User.CreatedDate, now)),
    ];

    /// <summary>The monthly and seasonal campaigns that run, but of which the player has no record yet.</summary>
    public IEnumerable<GameDataDailyLoginCampaign> GetUnbegunCampaigns(PlayerData player, DateTime now) =>
        DailyLoginCampaigns.Where(campaign => campaign.IsActive(now, null) && !player.DailyLoginRewards.Has(campaign.Id));

    DailyLoginRewardData[] GetDays(
        GameDataDailyLoginCampaign campaign, PlayerDailyLoginReward record, DateTime? accountCreated, DateTime now)
    {
        var isMonthly = campaign.CampaignType == DailyLoginRewardType.Monthly;
        var reset = isMonthly ? 0 : GameConfig.LimitResetTime;
        var (today, dayCount) = isMonthly
            ? (now.Day, DateTime.DaysInMonth(now.Year, now.Month)) : (DaysSince(record.CreatedDate) + 1, campaign.Duration);
        var firstDay = today - DaysSince(accountCreated);
        return
        [
            .. from reward in DailyLoginReward
               where campaign.Rewards.Contains(reward.Id) && reward.Day <= dayCount
               orderby reward.Day
               let isClaimed = record.ClaimedDate.Contains(reward.Day)
               let isBeforeAccount = !isClaimed && reward.Day < firstDay
               let isMissed = !isClaimed && !isBeforeAccount && reward.Day < today
               select new DailyLoginRewardData(reward, isClaimed, reward.Day == today, isMissed, isBeforeAccount),
        ];

        int? DaysSince(DateTime? begun) => (now.AddHours(-reset).Date - begun?.AddHours(-reset).Date)?.Days;
    }
}
