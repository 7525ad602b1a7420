namespace Quenvar.Lirra.Data;

public enum JoinRequestStatus { Joined, Sent, Declined }

/// <summary>A player's application to a clan, and its status.</summary>
public sealed class PlayerClanJoinRequest : PlayerRecord
{
    [JsonPropertyName("player_id")] public string PlayerID { get; set; } = "";
    [JsonPropertyName("clan_id")] public string ClanID { get; set; } = "";
    [JsonPropertyName("clan_name")] public string ClanName { get; set; } = "";
    [JsonPropertyName("request_status")] public JoinRequestStatus RequestStatus { get; set; }

    protected internal override string Key => ClanID;
}
