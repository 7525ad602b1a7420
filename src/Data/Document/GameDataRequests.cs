namespace Quenvar.Lirra.Data;

/// <summary>Asks for the version of the server's game data.</summary>
public sealed class GetDataVersionRequest() : GameRequest<DataVersionModel>("get_data_version");

public sealed class DataVersionModel : ResponseData
{
    [JsonPropertyName("version")] public string Version { get; init; } = "";
}

/// <summary>The whole document of game data.</summary>
public sealed class GetGameDataRequest(string platform = "android") : GameRequest<GameData>("get_game_data")
{
    [Parameter("platform")] public string Platform => platform;

    /// <summary>Null for a damaged document, so that the game can go on with its last good one.</summary>
    public override object? ReadModel(ReadOnlySpan<byte> json) => GameData.Read(json, inForce: null);
}
