namespace Quenvar.Lirra.Data;

/// <summary>A match that was found: who fights whom, and where.</summary>
public sealed class MatchmakingData : ResponseData
{
    public const string ActionName = "START_MATCH";
    public const string TournamentActionName = "START_TOURNAMENT_MATCH";

    /// <summary>Pushed when the opponent has left before reaching the relay. It has no content.</summary>
    public const string DisconnectionEvent = "OPPONENT_DISCONNECTED";

    [JsonPropertyName("player_id")] public string PlayerId { get; init; } = "";
    [JsonPropertyName("opponent_id")] public string OpponentId { get; init; } = "";

    /// <summary>Both fighters, by their player ids.</summary>
    [JsonPropertyName("data")] public Dictionary<string, MatchmakingUserData> Data { get; init; } = [];
    [JsonPropertyName("room_id")] public string RoomId { get; init; } = "";

    /// <summary>The ticket with which this player alone can enter the relay room.</summary>
    [JsonPropertyName("relay_ticket")] public string RelayTicket { get; init; } = "";
    [JsonPropertyName("tournament_id")] public string TournamentId { get; init; } = "";

    /// <summary>The match follows from a challenge in a clan, not from a search or a lobby room.</summary>
    [JsonPropertyName("is_friendly")] public bool IsFriendly { get; init; }

    /// <summary>The opponent is a resident: the computer plays that fighter on the player's machine, and there is no relay room.</summary>
    [JsonPropertyName("is_resident")] public bool IsResident { get; init; }

    /// <summary>The receiver only watches.</summary>
    [JsonPropertyName("is_observer")] public bool Observer { get; init; }
    [JsonPropertyName("observer_delay")] public int ObserverDelay { get; init; }

    /// <summary>The relay's region, known from the lobby room or the clan's challenge; null when it does not matter.</summary>
    [JsonIgnore] public string? Region { get; set; }

    [JsonIgnore] public MatchmakingUserData PlayerData => Data[PlayerId];
    [JsonIgnore] public MatchmakingUserData OpponentData => Data[OpponentId];
}

/// <summary>The data of one fighter in a match.</summary>
public sealed class MatchmakingUserData
{
    [JsonPropertyName("user")] public LirraUser User { get; init; } = new();
    [JsonPropertyName("cards")] public IReadOnlyList<PlayerCard> Cards { get; init; } = [];
    [JsonPropertyName("equipment")] public IReadOnlyList<PlayerEquipment> Equipments { get; init; } = [];
    [JsonPropertyName("equipment_skin")] public IReadOnlyList<PlayerEquipmentSkin> EquipmentSkins { get; init; } = [];
    [JsonPropertyName("full_body_skin_set_id")] public string FullBodySkinSetID { get; init; } = "";

    /// <summary>The body of a boss; empty for everybody else.</summary>
    [JsonPropertyName("skeleton")] public string Skeleton { get; init; } = "";
    [JsonPropertyName("presets")] public Dictionary<int, EquipmentPresetElement[]> EquipmentPresets { get; init; } = [];
    [JsonPropertyName("card_presets")] public Dictionary<int, CardPresetElement[]> CardPresets { get; init; } = [];
    [JsonPropertyName("intro_banner")] public PlayerIntroBanner? IntroBanner { get; init; }

    /// <summary>Null without a clan.</summary>
    [JsonPropertyName("clan_info")] public ClanSearchResultData? ClanInfo { get; set; }

    /// <summary>When the fighter entered a lobby room; the first one is its host.</summary>
    [JsonPropertyName("join_time")] public DateTime JoinTime { get; init; }

    /// <summary>The computer plays this fighter.</summary>
    [JsonIgnore] public AIBattleData? AIBattleData { get; set; }

    /// <summary>Some full-body sets have a gender of their own.</summary>
    public string GetAvatarGender(GameData data) => GetFullBodySkinSet(data) is { FixedGender: true } set ? set.Gender : User.Gender;

    /// <summary>The pieces of the worn full-body set, then the single skins.</summary>
    public IEnumerable<string> GetSkinIDs(GameData data) =>
        [.. GetFullBodySkinSet(data)?.ArmorSkins ?? [], .. EquipmentSkins.Select(skin => skin.CosmeticID)];

    GameDataFullBodySkinSet? GetFullBodySkinSet(GameData data) =>
        FullBodySkinSetID == "" ? null : data.GetGameDataFullBodySkinSetByID(FullBodySkinSetID);
}
