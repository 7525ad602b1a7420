namespace Quenvar.Lirra.Data;

/// <summary>Opens a battle of the campaign; it costs energy.</summary>
public sealed class StartCampaignMatchRequest(string chapterID) : GameRequest<PlayerResponse>("start_campaign_battle")
{
    [Parameter("chapter_id")] public string ChapterID => chapterID;
}

/// <summary>Reports a battle of the campaign that was decided.</summary>
public sealed class EndCampaignMatchRequest(string chapterID, string episodeID, WeaponType weapon, BattleResult result)
    : GameRequest<EndCampaignMatchData>("end_campaign_battle"), IBattleReport
{
    [Parameter("chapter_id")] public string ChapterID => chapterID;
    [Parameter("episode_id")] public string EpisodeID => episodeID;
    [Parameter("battle_stats")] public BattleResult Result => result;
    [Parameter("weapon_type")] public WeaponType Weapon => weapon;
}

/// <summary>Grants a chapter's repeatable rewards without a fight. All of its challenges must be met.</summary>
public sealed class AutoCompletedCampaignBattleRequest(string chapterID, string episodeID, WeaponType weapon)
    : GameRequest<RewardResponseData>("auto_completed_campaign_battle")
{
    [Parameter("chapter_id")] public string ChapterID => chapterID;
    [Parameter("episode_id")] public string EpisodeID => episodeID;
    [Parameter("weapon_type")] public WeaponType Weapon => weapon;
}

/// <summary>Buys a bar of campaign energy for hard currency.</summary>
public sealed class PurchaseEnergyRequest() : GameRequest<PlayerResponse>("purchase_energy");

public sealed class EndCampaignMatchData : BattleRewards
{
    [JsonPropertyName("is_first_clear")] public bool IsFirstClear { get; set; }
    [JsonPropertyName("unlock_background")] public PlayerBackground? UnlockBackground { get; set; }
    [JsonPropertyName("current_daily_login_reward")] public PlayerDailyLoginReward[] DailyLoginRewards { get; init; } = [];
    [JsonPropertyName("completed_chapters")] public CompletedChapterData[] CompletedChapters { get; set; } = [];

    public override void Apply(PlayerData player, GameData data)
    {
        if (UnlockBackground != null)
            player.Backgrounds.Put(UnlockBackground);
        player.DailyLoginRewards.Put(DailyLoginRewards);
        player.CompletedChapters.Replace(CompletedChapters);
        base.Apply(player, data);
    }
}
