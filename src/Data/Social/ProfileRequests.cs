namespace Quenvar.Lirra.Data;

/// <summary>Asks for anybody's profile: here <see cref="GameRequest.PlayerID"/> is the viewed player, not the sender.</summary>
public sealed class GetProfileStatsRequest() : GameRequest<GetProfileStatsResult>("get_profile_stats");

/// <summary>What others may know of a player.</summary>
public sealed class GetProfileStatsResult : ResponseData
{
    [JsonPropertyName("user")] public LirraUser User { get; init; } = new();
    [JsonPropertyName("stats")] public PlayerStatistics Stats { get; init; } = new();
    [JsonPropertyName("equipment_preset")] public Dictionary<int, PlayerEquipment[]> EquipmentPresets { get; init; } = [];
    [JsonPropertyName("card_preset")] public Dictionary<int, CardPresetElement[]> CardPresets { get; init; } = [];
    [JsonPropertyName("equipment_skin_preset")] public Dictionary<string, string[]> SkinPresets { get; init; } = [];
    [JsonPropertyName("full_body_skin_set_preset")] public Dictionary<string, string> FullBodySkinPresets { get; init; } = [];

    /// <summary>Player data with just the profile, loadouts, skins and statistics.</summary>
    public PlayerData ToPlayerData()
    {
        var player = new PlayerData
        {
            User = User, CardPresets = CardPresets, SkinPresets = SkinPresets, FullBodySkinPresets = FullBodySkinPresets,
        };
        player.PlayerStats.Stats = Stats;
        player.Cards.Put([.. CardPresets.Values.SelectMany(deck => deck).Select(card => new PlayerCard(card.GameDataID, card.Level))]);
        player.EquipmentSkins.Put(
            [.. SkinPresets.Values.SelectMany(skins => skins).Select(id => new PlayerEquipmentSkin { CosmeticID = id })]);
        player.FullBodySkinSets.Put(
            [.. FullBodySkinPresets.Values.Where(id => id != "").Select(id => new PlayerFullBodySkinSet { CosmeticID = id })]);
        foreach (var (id, worn) in EquipmentPresets)
        {
            player.Equipments.Put(worn);
            player.EquipmentPresets[id] =
            [
                .. worn.Select(piece => new EquipmentPresetElement { EquipmentDbId = piece.EquipmentDbId, GameDataId = piece.GameDataID }),
            ];
        }
        return player;
    }
}

/// <summary>Pushed when figures of the player's career change outside a match.</summary>
public sealed class PlayerStatsEvent : PlayerResponse
{
    public const string ActionName = "UPDATED_PLAYER_STATS";

    [JsonPropertyName("player_stats"), UpdatesPlayer] public PlayerStatisticsContainer? PlayerStats { get; init; }
}
