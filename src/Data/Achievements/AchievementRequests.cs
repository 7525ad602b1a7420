namespace Quenvar.Lirra.Data;

public sealed class ClaimAchievement(string achievementID) : GameRequest<ClaimAchievementResult>("claim_achievement"), IPlayerChange
{
    [Parameter("achievement_id")] public string AchievementID => achievementID;

    public void Apply(PlayerData player)
    {
        player.Achievements.Find(AchievementID)?.IsClaimed = true;
        player.Achievements.RaiseChanged();
    }
}

public sealed class ClaimAchievementResult : PlayerResponse
{
    /// <summary>The next level of the slot, with the progress so far; null after the last.</summary>
    [JsonPropertyName("achievement"), UpdatesPlayer] public PlayerAchievement? Achievement { get; init; }
    [JsonPropertyName("completed")] public bool Completed => Achievement == null;
}

public sealed class AchievementProgressionResponse : ResponseData
{
    public const string ActionName = "ACHIEVEMENT_PROGRESSION";

    [JsonPropertyName("achievementId")] public string AchievementId => AchievementUpdated.AchievementId;
    [JsonPropertyName("slot_id")] public int SlotId => AchievementUpdated.SlotId;
    [JsonPropertyName("achievement_progress")] public int AchievementProgress => AchievementUpdated.AchievementProgress;
    [JsonPropertyName("achievement_updated")] public Progress AchievementUpdated { get; init; } = new("", 0, 0);

    public sealed record Progress(
        [property: JsonPropertyName("achievement_id")] string AchievementId,
        [property: JsonPropertyName("slot_id")] int SlotId,
        [property: JsonPropertyName("achievement_progress")] int AchievementProgress);
}
