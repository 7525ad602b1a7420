namespace Quenvar.Lirra.Data;

/// <summary>A card that a player owns, with his copies and its level.</summary>
public sealed partial class PlayerCard
{
    [JsonPropertyName("amount")] public int Amount { get; set; }
    [JsonPropertyName("card_code")] public string GameDataID { get; set; } = "";
    [JsonPropertyName("level")] public int Level { get; set; }
    [JsonPropertyName("player_id")] public string PlayerId { get; set; } = "";
    [JsonPropertyName("is_new")] public bool IsNew { get; set; }

    public PlayerCard() { }

    /// <summary>A card of a computer opponent, the tutorial or a boss.</summary>
    public PlayerCard(string gameDataID, int level)
    {
        GameDataID = gameDataID;
        Level = level;
    }
}
