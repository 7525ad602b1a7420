/*
 * Holds one inbox message with its text, rewards, link and sender, and answers whether it is still
 * open and whether it brings equipment. The message id serves as its key in the player's inbox.
 */
namespace Quenvar.Lirra.Data;

public enum InboxTag { None, Subscription, Redeem, Event, Clan, Bug, Referral, Website }
public enum InboxItemType { Text, Reward, Link, Website }

/// <summary>A message to the player, from the game or from a clan.</summary>
public sealed class PlayerInboxItem : PlayerRecord
{
    [JsonPropertyName("message_id")] public string MessageID { get; set; } = "";
    [JsonPropertyName("message_tag")] public InboxTag Tag { get; set; }
    [JsonPropertyName("message_type")] public InboxItemType Type { get; set; }
    [JsonPropertyName("message_link")] public GameLocation? Location { get; set; }
    [JsonPropertyName("start_date")] public DateTime StartDate { get; set; }
    [JsonPropertyName("end_date")] public DateTime EndDate { get; set; }
    [JsonPropertyName("rewards")] public RewardData[] Rewards { get; set; } = [];

    /// <summary>The text key. In a clan message, {0} is the sender's name and {1} the clan's; in any other, {0} is the amount.</summary>
    [JsonPropertyName("localization_message")] public string Message { get; set; } = "";
    /// <summary>
    /// Null means that no amount was sent, which differs from an amount of 0.
    /// </summary>
    [JsonPropertyName("amount")] public long? Amount { get; set; }
    [JsonPropertyName("external_link")] public string ExternalLink { get; set; } = "";
    [JsonPropertyName("sender_player_id")] public string SenderPlayerId { get; set; } = "";
    [JsonPropertyName("sender_player_name")] public string SenderPlayerName { get; set; } = "";
    [JsonPropertyName("sender_clan_id")] public string SenderClanId { get; set; } = "";
    [JsonPropertyName("sender_clan_name")] public string SenderClanName { get; set; } = "";

    /// <summary>
    /// The inbox removes messages by this value, so it must stay the same as the id that claim and
    /// delete requests send.
    /// </summary>
    protected internal override string Key => MessageID;

    /// <summary>
    /// The end is exclusive: a message ending at 12:00 is gone at 12:00 sharp. StartDate plays no
    /// part. DateTime comparison ignores the kind, so now must be in the same time zone as EndDate.
    /// </summary>
    public bool IsAvailable(DateTime now) => EndDate > now;
    /// <summary>
    /// False for a message without rewards; one piece among other rewards is enough.
    /// </summary>
    public bool HasEquipment() => Rewards.Any(reward => reward.Type == RewardType.Equipment);
}
