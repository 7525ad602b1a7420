namespace Quenvar.Lirra.Data;

/// <summary>The days of a login calendar that a player has claimed.</summary>
public sealed class PlayerDailyLoginReward : PlayerRecord
{
    [JsonPropertyName("campaign_id")] public string DailyLoginCampaignId { get; set; } = "";
    [JsonPropertyName("day_claimed")] public int[] ClaimedDate { get; set; } = [];
    [JsonPropertyName("created_at")] public DateTime CreatedDate { get; set; }

    protected internal override string Key => DailyLoginCampaignId;
}
