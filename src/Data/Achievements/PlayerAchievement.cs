/*
 * Holds a player's progress on one achievement, keyed by achievement id, and looks up the goal in
 * the game data.
 */
namespace Quenvar.Lirra.Data;

/// <summary>How far a player is with an achievement.</summary>
public sealed class PlayerAchievement : PlayerRecord
{
    [JsonPropertyName("player_id")] public string PlayerID { get; set; } = "";
    [JsonPropertyName("achievement_id")] public string AchievementId { get; set; } = "";
    [JsonPropertyName("achievement_progress")] public int AchievementProgress { get; set; }
    [JsonPropertyName("is_claimed")] public bool IsClaimed { get; set; }
    [JsonPropertyName("created_at")] public string CreatedAt { get; set; } = "";

    protected internal override string Key => AchievementId;

    public GameDataAchievement? GetAchievementGameData(GameData data) =>
        data.Achievements.FirstOrDefault(row => row.AchievementId == AchievementId);
    /// <summary>
    /// An id without a row in the game data gives a null goal, and a comparison with null is false,
    /// so it counts as not completed.
    /// </summary>
    public bool IsCompleted(GameData data) => AchievementProgress >= GetAchievementGameData(data)?.AchievementObjectiveValue;
}
