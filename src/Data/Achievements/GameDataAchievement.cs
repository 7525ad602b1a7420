namespace Quenvar.Lirra.Data;

/// <summary>The groups of achievements.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<AchievementType>))]
public enum AchievementType { PVP, Clan, Card, Equipment }

/// <summary>One step of a ladder of achievements.</summary>
public sealed record GameDataAchievement
{
    [JsonPropertyName("slot_no")] public int SlotNo { get; init; }
    [JsonPropertyName("achievement_level")] public int AchievementLevel { get; init; }
    [JsonPropertyName("achievement_id")] public string AchievementId { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("localization_desc"), Text] public string LocalizationDesc { get; init; } = "";
    [JsonPropertyName("achievement_objective")] public string AchievementObjective { get; init; } = "";
    [JsonPropertyName("achievement_type")] public AchievementType AchievementType { get; init; }
    [JsonPropertyName("achievement_icon"), Picture] public string AchievementIcon { get; init; } = "";
    [JsonPropertyName("achievement_objective_value")] public int AchievementObjectiveValue { get; init; }
    [JsonPropertyName("hard_currency_reward")] public int HardCurrencyReward { get; init; }
    [JsonPropertyName("soft_currency_reward")] public int SoftCurrencyReward { get; init; }

    public RewardData[] GetRewardData() =>
        [new(RewardType.HardCurrency, Amount: HardCurrencyReward), new(RewardType.SoftCurrency, Amount: SoftCurrencyReward)];

    [Asset] public string GetSpritePath() => $"AssetBundles/UI/Achievement/{AchievementType}/{AchievementIcon}";
}
