namespace Quenvar.Lirra.Data;

/// <summary>Something that can be given as a reward.</summary>
public interface IRewardable
{
    RewardType GetRewardType();

    /// <summary>The id of the item's record in the game data.</summary>
    string GetItemGameDataID();

    /// <summary>The server's id of this item, for kinds of which a player can own several alike.</summary>
    string? GetItemDatabaseID();

    /// <summary>Compares the item with what the player owns. Called before the item is added.</summary>
    void UpdateAdditionalRewardData(PlayerData player, GameData data);
}

/// <summary>Something that a player owns.</summary>
public abstract class PlayerItem : PlayerRecord, IRewardable
{
    [JsonPropertyName("player_id")] public string PlayerID { get; set; } = "";

    /// <summary>The player has not looked at it yet.</summary>
    [JsonPropertyName("is_new")] public bool IsNew { get; set; }

    /// <summary>As a reward: the player had nothing of the kind.</summary>
    [JsonIgnore] public bool IsNewReward { get; protected set; }

    public abstract RewardType GetRewardType();
    public abstract string GetItemGameDataID();
    public virtual string? GetItemDatabaseID() => null;
    public abstract void UpdateAdditionalRewardData(PlayerData player, GameData data);
}
