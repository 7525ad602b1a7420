namespace Quenvar.Lirra.Data;

/// <summary>Where a tournament stands on the server's clock.</summary>
public enum TournamentPhase { None, WaitingToStart, Start, Processing, End }

/// <summary>A clan tournament: its days, rewards, rules and arena.</summary>
public sealed record TournamentDataLiveOps : IClanEvent
{
    [JsonPropertyName("tournament_id")] public string TournamentID { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("localization_story"), Text] public string LocalizationStory { get; init; } = "";
    [JsonPropertyName("tournament_banner")] public string BannerURL { get; init; } = "";
    [JsonPropertyName("tournament_banner_black")] public string BannerBlackURL { get; init; } = "";
    [JsonPropertyName("tournament_start_date"), EventStart] public DateTime StartDate { get; init; }
    [JsonPropertyName("tournament_end_date"), EventEnd] public DateTime EndDate { get; init; }
    [JsonPropertyName("reward_receive_deadline")] public int RewardReceiveDeadline { get; init; }
    [JsonPropertyName("clan_reward"), CommaText, RowOf("tournament_clan_reward_liveops")] public string[] ClanRewards { get; init; } = [];
    [JsonPropertyName("player_reward"), CommaText, RowOf("tournament_player_reward_liveops")]
    public string[] PlayerRewards { get; init; } = [];
    [JsonPropertyName("rules"), CommaText, RowOf("tournament_rule_liveops")] public string[] RulesID { get; init; } = [];
    [JsonPropertyName("special_mode"), CommaText, RowOf("tournament_special_mode_liveops")]
    public string[] SpecialModesID { get; init; } = [];
    [JsonPropertyName("scene"), RowOf("battle_scene", none: "Random")] public PVPScene Scene { get; init; }

    string IClanEvent.ID => TournamentID;

    /// <summary>The phase at a moment; the last minutes are left for counting.</summary>
    public TournamentPhase GetTournamentPhase(DateTime now, int processingMinutes) =>
        now < StartDate ? TournamentPhase.WaitingToStart
        : now >= EndDate ? TournamentPhase.End
        : now >= EndDate.AddMinutes(-processingMinutes) ? TournamentPhase.Processing
        : TournamentPhase.Start;

    /// <summary>The time until a phase ends, negative once it has. The last phase ends when the next tournament starts.</summary>
    public TimeSpan GetPhaseTimeRemaining(TournamentPhase phase, GameData data, DateTime now) => phase switch
    {
        TournamentPhase.WaitingToStart => StartDate,
        TournamentPhase.Start => EndDate.AddMinutes(-data.GameConfig.TournamentProcessingTime),
        TournamentPhase.Processing => EndDate,
        TournamentPhase.End => data.TournamentDataLiveOps.GetNext(now)?.StartDate ?? now,
        _ => now,
    } - now;

    public DateTime GetRewardingEndDate() => EndDate.AddDays(RewardReceiveDeadline);

    /// <summary>The clan rewards, the best places first.</summary>
    public TournamentClanRewardLiveOps[] GetClanRewards(GameData data) =>
        [.. ClanRewards.Select(data.GetTournamentClanRewardDataByID).OfType<TournamentClanRewardLiveOps>()
            .OrderBy(reward => reward.LeaderboardRankMin)];

    public TournamentPlayerRewardLiveOps[] GetPlayerRewards(GameData data) =>
        [.. PlayerRewards.Select(data.GetTournamentPlayerRewardDataByID).OfType<TournamentPlayerRewardLiveOps>()
            .OrderBy(reward => reward.LeaderboardRankMin)];

    /// <summary>The scoring rules in the order of their showing.</summary>
    public TournamentRuleLiveops[] GetTournamentRulesLiveOps(GameData data) =>
        [.. RulesID.Select(data.GetTournamentRuleLiveOpsByID).OfType<TournamentRuleLiveops>().OrderByDescending(rule => rule.SortOrder)];

    /// <summary>The set of skins that the clans fight for, if there is one.</summary>
    public GameDataEquipmentSkinSet? GetSkinSetReward(GameData data) =>
        ClanRewards.Select(data.GetTournamentClanRewardDataByID)
            .FirstOrDefault(reward => reward?.SkinSetReward is { Length: > 0 }) is { } reward
            ? data.GetGameDataEquipmentSkinSetById(reward.SkinSetReward)
            : null;
}
