namespace Quenvar.Lirra.Achievements;

/// <summary>Follows the progress of the player's achievements and announces the completed ones.</summary>
public sealed class AchievementsManager : GameFeature<AchievementsManager>
{
    public static PlayerRecords<PlayerAchievement> Achievements => CurrentPlayer.Data.Achievements;

    /// <summary>The lowest unclaimed level of each slot: those to claim first, then by slot.</summary>
    public static IReadOnlyList<PlayerAchievement> VisibleAchievements =>
    [
        .. from held in Achievements
           let data = held.GetAchievementGameData()
           where !held.IsClaimed && data != null
           orderby data.AchievementLevel
           group held by data.SlotNo into slot
           orderby !slot.First().IsCompleted(), slot.Key
           select slot.First(),
    ];

    protected override void OnSignedIn() => Listen<AchievementProgressionResponse>(AchievementProgressionResponse.ActionName, news =>
    {
        if (Achievements.Find(news.AchievementUpdated.AchievementId) is not { } held)
            return;
        var wasCompleted = held.IsCompleted();
        held.AchievementProgress = news.AchievementUpdated.AchievementProgress;
        Achievements.RaiseChanged();
        if (wasCompleted || !held.IsCompleted())
            return;
        InGameNotificationManager.Instance.EnqueueNotification(InGameNotification.Achievement(held.GetAchievementGameData()!));
        LirraAnalyticsAchievement.Instance.LogAchievementCompleted(held.GetAchievementGameData()!);
    });
}

public sealed class LirraAnalyticsAchievement : BaseLirraAnalyticsModule<LirraAnalyticsAchievement>
{
    public void LogAchievementCompleted(GameDataAchievement achievement) => Log("achievementCompleted", () =>
    [
        ("achievementID", achievement.AchievementId), ("achievementType", achievement.AchievementType),
        ("screenLocation", ScreenLocation), TotalBattle, EndingRoomID,
    ]);

    public void LogAchievementClaimed(GameDataAchievement achievement, LirraUser before) => Log("achievementClaimed", () =>
    [
        ("achievementID", achievement.AchievementId), TotalBattle,
        .. DescribeChange(before),
    ]);
}
