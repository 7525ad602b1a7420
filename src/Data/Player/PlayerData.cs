namespace Quenvar.Lirra.Data;

/// <summary>Everything that a player owns and has done, as it is sent at sign-in.</summary>
public sealed partial class PlayerData
{
    [JsonPropertyName("utils")] public PlayerUtils Utils { get; set; } = new();
    [JsonPropertyName("user")] public LirraUser User { get; set; } = new();

    /// <summary>The same player with other keys: the server adds them to a reply and never stores them with the rest.</summary>
    public PlayerData With(PlayerUtils utils)
    {
        var copy = (PlayerData)MemberwiseClone();
        copy.Utils = utils;
        return copy;
    }
}

/// <summary>What only the player's own machine may know.</summary>
public sealed class PlayerUtils
{
    [JsonPropertyName("crypt")] public PlayerCrypt Crypt { get; set; } = new();

    /// <summary>Proves at the next sign-in that it is this player; sent once, at registration.</summary>
    [JsonPropertyName("secret")] public string? Secret { get; set; }
}

/// <summary>Ciphers the player's local files; the same for his whole life. Both are Base64.</summary>
public sealed class PlayerCrypt
{
    [JsonPropertyName("key")] public string Key { get; set; } = "";
    [JsonPropertyName("IV")] public string IV { get; set; } = "";
}
