using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;
using Quenvar.Json;
using Quenvar.Relay;

namespace Quenvar.Lirra.DebugUI;

/// <summary>
/// Other servers to use while the tools are on. The overrides are kept in the preferences of the home folder, also while the game plays
/// in the folder of a joined server.
/// </summary>
public sealed class OverrideServerSettings : Singleton<OverrideServerSettings>
{
    const string PreferenceKey = "overrideServerSettigns";

    string homeFolder = "";
    Overrides overrides = new();

    /// <summary>Another game server needs another data folder, so the program must restart the game.</summary>
    public event Action? GameServerChanged;

    public string? GameServer => overrides.GameServer;
    public string? RelayServer => Join(overrides.RelayAddress, overrides.RelayPort);

    public void Initialize(string homeFolder) => (this.homeFolder, overrides) = (homeFolder, Read(homeFolder));
    public static string? ReadGameServer(string homeFolder) => Read(homeFolder).GameServer;

    public void SetGameServerAddress(string address, int port) => Save(overrides with { GameAddress = address, GamePort = port });

    /// <param name="tcp">Only stored: the relay speaks UDP.</param>
    public void SetRelayServerAddress(string address, int port, bool tcp) =>
        Save(overrides with { RelayAddress = address, RelayPort = port, RelayTCP = tcp });

    public void Reset() => Save(new());

    /// <summary>The relay of the remote configuration, unless the tools name another.</summary>
    public static RelaySettings Apply(RelaySettings relay) => HasInstance && Instance is { RelayServer: not null, overrides: var set }
        ? relay with
        {
            Address = set.RelayAddress!, Port = set.RelayPort!.Value.ToString(CultureInfo.InvariantCulture),
            Regions = [], UseBestRegion = false,
        }
        : relay;

    /// <summary>Null unless both are there and valid.</summary>
    public static string? Join(string? host, int? port) =>
        Uri.CheckHostName(host) is UriHostNameType.Dns or UriHostNameType.IPv4 && port is > 0 and <= ushort.MaxValue
            ? $"{host}:{port}" : null;

    void Save(Overrides changed)
    {
        var before = GameServer;
        overrides = changed;
        AtHome(homeFolder, () =>
        {
            Preferences.SetString(PreferenceKey, JsonText.Write(changed));
            Preferences.Save();
        });
        if (GameServer != before)
            GameServerChanged?.Invoke();
    }

    static Overrides Read(string homeFolder)
    {
        var json = "";
        AtHome(homeFolder, () => json = Preferences.GetString(PreferenceKey));
        try
        {
            return json == "" ? new() : JsonText.Read<Overrides>(json) ?? new();
        }
        catch (JsonException failure)
        {
            EngineLog.Warning($"The server overrides cannot be read: {failure.Message}");
            return new();
        }
    }

    static void AtHome(string homeFolder, Action usePreferences)
    {
        if (Session.HasCurrent && Session.Current.DataFolder == homeFolder)
        {
            usePreferences();
            return;
        }
        using var home = new Session { DataFolder = homeFolder };
        using (home.Enter())
            usePreferences();
    }

    sealed record Overrides
    {
        [JsonPropertyName("gameServerAddressKey")] public string? GameAddress { get; init; }
        [JsonPropertyName("gameServerPortKey")] public int? GamePort { get; init; }
        [JsonPropertyName("relayServerAddressKey")] public string? RelayAddress { get; init; }
        [JsonPropertyName("relayServerPortKey")] public int? RelayPort { get; init; }
        [JsonPropertyName("relayServerProtocolKey")] public bool? RelayTCP { get; init; }
        [JsonIgnore] public string? GameServer => Join(GameAddress, GamePort);
    }
}
