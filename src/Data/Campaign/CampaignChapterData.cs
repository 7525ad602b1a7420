/*
 * Describes the fights of the campaign, their challenges and random rewards, and what a player has
 * achieved in them. A chapter refers to its challenges and its reward pool by id, and other rows
 * have to be looked up with those ids. CompletedChapterData ties the player to a chapter through
 * the same chapter id, and compares the challenges met with the ids that the chapter lists.
 */
namespace Quenvar.Lirra.Data;

/// <summary>How a chapter looks on the map.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<CampaignChapterType>))]
public enum CampaignChapterType { Normal, Large, Boss, Special }

/// <summary>A fight of the campaign, with its story and its rewards.</summary>
[Notes("opponent", "wants")]
public sealed record CampaignChapterData
{
    /// <summary>
    /// Episodes and branches list chapters by this id, and the player's wins are recorded under it,
    /// so changing it in the data cuts a chapter off from its existing wins.
    /// </summary>
    [JsonPropertyName("chapter_id")] public string ChapterID { get; init; } = "";
    [JsonPropertyName("recommended_power")] public int RecommendedPower { get; init; }
    [JsonPropertyName("node_name")] public string NodeName { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("localization_desc"), Text] public string LocalizationDesc { get; init; } = "";
    [JsonPropertyName("localization_story"), Text] public string LocalizationStory { get; init; } = "";
    [JsonPropertyName("localization_tips"), Text] public string LocalizationTips { get; init; } = "";
    [JsonPropertyName("reward_id")] public string RewardID { get; init; } = "";
    [JsonPropertyName("reward_type"), RewardKind("reward_id")] public RewardType? RewardType { get; init; }
    [JsonPropertyName("reward_amount")] public int RewardAmount { get; init; }
    [JsonPropertyName("ai_number"), RowOf("ai_equipment")] public int AINumber { get; init; }
    [JsonPropertyName("story_dialog"), Text] public string StoryDialog { get; init; } = "";
    [JsonPropertyName("xp_reward")] public int XpReward { get; init; }
    [JsonPropertyName("chapter_type")] public CampaignChapterType ChapterType { get; init; }
    [JsonPropertyName("campaign_energy_required")] public int EnergyRequired { get; init; }
    /// <summary>
    /// Names a whole group of CampaignRewardPoolData rows, not a single one, because several rows
    /// can share a pool id.
    /// </summary>
    [JsonPropertyName("random_reward_pool"), RowOf("campaign_reward_pool")] public string RandomRewardPoolID { get; init; } = "";
    [JsonPropertyName("skin_set_id")] public string SkinSetID { get; init; } = "";
    /// <summary>
    /// Null when the row names no scene, so readers have to handle that; the Scene of an episode is
    /// not nullable.
    /// </summary>
    [JsonPropertyName("scene"), RowOf("battle_scene")] public PVPScene? Scene { get; init; }
    [JsonPropertyName("challenge_1_id"), RowOf("campaign_mode_challenges")] public string FirstChallengeID { get; init; } = "";
    [JsonPropertyName("challenge_2_id"), RowOf("campaign_mode_challenges")] public string SecondChallengeID { get; init; } = "";
    [JsonPropertyName("challenge_3_id"), RowOf("campaign_mode_challenges")] public string ThirdChallengeID { get; init; } = "";

    /// <summary>The text that ends the campaign, shown after the first win; only the last chapter has one.</summary>
    [JsonPropertyName("localization_ending"), Text] public string LocalizationEnding { get; init; } = "";

    /// <summary>Where the chapter stands on the map: x, and y upwards.</summary>
    [JsonPropertyName("stage_location"), CommaText] public int[] StageLocation { get; init; } = [0, 0];

    /// <summary>
    /// Covers the fixed reward from the three reward columns; the random pool and XpReward are not
    /// part of it.
    /// </summary>
    public RewardData GetRewardData() => new(RewardType, RewardID, RewardAmount);

    /// <summary>
    /// Builds a new array at each read, in the order of the three columns. HasChallengesCompleted
    /// goes through it to decide whether all goals are met.
    /// </summary>
    [JsonIgnore] public string[] ChallengeIDs => [FirstChallengeID, SecondChallengeID, ThirdChallengeID];
}

/// <summary>What a challenge asks for.</summary>
public sealed class ChallengeType : QVStringEnum<ChallengeType>
{
    public static readonly ChallengeType MustUse = new("must_use");
    public static readonly ChallengeType FinalHit = new("final_hit");
    public static readonly ChallengeType WithIn = new("within");
    public static readonly ChallengeType MustHave = new("must_have");
    public static readonly ChallengeType MustNotUse = new("must_not_use");

    /// <summary>
    /// Private, so other classes cannot create further kinds with "new"; another kind needs its own
    /// field above, with the text that stands for it in the data.
    /// </summary>
    ChallengeType(string value) : base(value) { }
}

/// <summary>One of the three optional goals of a chapter.</summary>
public sealed record CampaignChallengeData
{
    [JsonPropertyName("challenge_id")] public string ChallengeID { get; init; } = "";
    [JsonPropertyName("localization_desc"), Text] public string Description { get; init; } = "";
    [JsonPropertyName("reward_id")] public string RewardID { get; init; } = "";
    [JsonPropertyName("reward_type"), RewardKind("reward_id")] public RewardType? RewardType { get; init; }
    [JsonPropertyName("reward_amount")] public int RewardAmount { get; init; }
    [JsonPropertyName("challenge_objective")] public ChallengeType? ObjectiveType { get; init; }
    /// <summary>
    /// Stays text whatever the ObjectiveType is, so code that needs a number has to parse it.
    /// </summary>
    [JsonPropertyName("challenge_objective_value")] public string ObjectValue { get; init; } = "";

    public RewardData GetRewardData() => new(RewardType, RewardID, RewardAmount);
}

/// <summary>A random reward of a chapter; entries with the same pool id form one pool.</summary>
public sealed record CampaignRewardPoolData
{
    /// <summary>
    /// Not unique: a search that stops at the first match would find one entry instead of the pool.
    /// </summary>
    [JsonPropertyName("pool_id")] public string PoolID { get; init; } = "";
    [JsonPropertyName("reward_id")] public string RewardID { get; init; } = "";
    [JsonPropertyName("reward_type"), RewardKind("reward_id", "reward_type_id")] public RewardType? RewardType { get; init; }
    /// <summary>
    /// A second column that RewardKind is given beside reward_id; the chapters' and challenges'
    /// rewards have no counterpart.
    /// </summary>
    [JsonPropertyName("reward_type_id")] public string RewardTypeID { get; init; } = "";
    [JsonPropertyName("min_reward_amount")] public int MinRewardAmount { get; init; }
    [JsonPropertyName("max_reward_amount")] public int MaxRewardAmount { get; init; }
    [JsonPropertyName("weight")] public int Weight { get; init; }
}

/// <summary>A chapter that the player has won, with the challenges met.</summary>
public sealed class CompletedChapterData : PlayerRecord
{
    [JsonPropertyName("chapter_id")] public string ChapterID { get; set; } = "";
    /// <summary>
    /// Holds challenge ids as they stand in CampaignChapterData.ChallengeIDs; an empty array is a
    /// win without any goal met.
    /// </summary>
    [JsonPropertyName("challenges")] public string[] Challenges { get; set; } = [];

    /// <summary>
    /// Makes the chapter id the key of the record, which is what ChapterNodeData.IsCompleted asks
    /// for.
    /// </summary>
    protected internal override string Key => ChapterID;

    /// <summary>
    /// With the goals a, b and c, a record of c and a fails at b, while c, b and a passes: order
    /// and additional ids do not matter. It does not compare ChapterID, so the caller must pass the
    /// chapter that this record belongs to.
    /// </summary>
    public bool HasChallengesCompleted(CampaignChapterData chapter) => chapter.ChallengeIDs.All(Challenges.Contains);
}
