namespace Quenvar.Lirra.Data;

/// <summary>What a reply or a pushed event of the server carries.</summary>
public abstract class ResponseData;

/// <summary>Records that the server pushes when they change; the name of the event tells their type.</summary>
public sealed class UpdatedData<T> : ResponseData
{
    [JsonPropertyName("updated_data")] public T? Data { get; init; }
}

/// <summary>The names of the events that carry an <see cref="UpdatedData{T}"/>.</summary>
public static class LiveOpsEvent
{
    /// <summary>A whole <see cref="Data.GameConfigLive"/>.</summary>
    public const string GameConfig = "LIVEOPS_UPDATED_GAME_CONFIG";

    /// <summary>A list of <see cref="EventLootBoxData"/>.</summary>
    public const string LootBoxes = "LIVEOPS_UPDATED_GACHA_LOOTBOX";

    /// <summary>A list of <see cref="LuckyHourData"/>.</summary>
    public const string LuckyHours = "LIVEOPS_UPDATED_LUCKY_HOUR";

    /// <summary>A list of <see cref="NewsData"/>.</summary>
    public const string News = "LIVEOPS_UPDATED_NEWS";

    /// <summary>A list of <see cref="GameProduct"/>.</summary>
    public const string GameProducts = "LIVEOPS_UPDATED_GAME_PRODUCT";

    /// <summary>A list of <see cref="UserSegmentData"/>.</summary>
    public const string UserSegments = "LIVEOPS_UPDATED_USER_SEGMENT";

    /// <summary>An <see cref="EventCalendar"/>.</summary>
    public const string Events = "LIVEOPS_UPDATED_EVENTS";
}

/// <summary>A reply with changes of the player's data. The game applies them before the caller gets the reply.</summary>
public class PlayerResponse : ResponseData
{
    [JsonPropertyName("user")] public virtual LirraUser? User { get; set; }

    /// <summary>Updates the player's document: the profile, and all marked <see cref="UpdatesPlayerAttribute"/>.</summary>
    public virtual void Apply(PlayerData player, GameData data)
    {
        UpdatesPlayerAttribute.Apply(this, player);
        if (User == null)
            return;
        player.User = User;
        player.RaiseUserDataChanged();
    }
}

/// <summary>A request whose success changes the player's data in a way that its reply does not contain.</summary>
public interface IPlayerChange
{
    void Apply(PlayerData player);
}
