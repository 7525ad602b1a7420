namespace Quenvar.Lirra.Data;

/// <summary>Everything that a player owns and has done, as it is sent at sign-in.</summary>
public sealed partial class PlayerData
{
    [JsonPropertyName("utils")] public PlayerUtils Utils { get; set; } = new();
    [JsonPropertyName("user")] public LirraUser User { get; set; } = new();

    /// <summary>A copy with these keys. The server adds them to a reply and never stores them with the player's data.</summary>
    public PlayerData With(PlayerUtils utils)
    {
        var copy = (PlayerData)MemberwiseClone();
        copy.Utils = utils;
        return copy;
    }
}

/// <summary>Secrets that only the player's own machine gets.</summary>
public sealed class PlayerUtils
{
    [JsonPropertyName("crypt")] public PlayerCrypt Crypt { get; set; } = new();

    /// <summary>Authenticates the player at the next sign-in; sent once, at registration.</summary>
    [JsonPropertyName("secret")] public string? Secret { get; set; }
}

/// <summary>Encrypts the player's local files and never changes. Both values are Base64.</summary>
public sealed class PlayerCrypt
{
    [JsonPropertyName("key")] public string Key { get; set; } = "";
    [JsonPropertyName("IV")] public string IV { get; set; } = "";
}
