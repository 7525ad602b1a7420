namespace Quenvar.Lirra.Data;

/// <summary>Reports that the fighters have met and the match begins. The game does not wait for the reply.</summary>
public sealed class StartRoundRequest(string roomID) : GameRequest<NoData>("start_round")
{
    [Parameter("room_id")] public string RoomID => roomID;
}

/// <summary>Reports a ladder match that was decided.</summary>
public sealed class EndPVPMatchRequest(BattleResult result)
    : GameRequest<EndPVPMatchData>("end_pvp_match"), IBattleReport
{
    [Parameter("match_res")] public int WinState => (int)result.WinState;
    [Parameter("battle_stats")] public BattleResult Result => result;

    // Flags are sent as 1 and 0.
    [Parameter("is_ai")] public int IsAI { get; init; }
    [Parameter("is_force_disconnected")] public int IsForceDisconnected { get; init; }
    [Parameter("is_custom_match")] public int IsCustomMatch { get; init; }

    // Only with a computer opponent.
    [Parameter("ai_pvp_rating")] public int? AIPVPRating { get; init; }
    [Parameter("is_practice")] public int? IsPractice { get; init; }

    /// <summary>Null in a tutorial fight.</summary>
    [Parameter("room_id")] public string? RoomID { get; init; }
}

/// <summary>Reports a fight between members of one clan.</summary>
public sealed class EndFriendlyMatchRequest(string opponentID, int winState) : GameRequest<NoData>("end_friendly_match")
{
    [Parameter("opponent_id")] public string OpponentID => opponentID;
    [Parameter("match_res")] public int WinState => winState;

    /// <summary>1 when the player left, or lost the connection, before the match was decided.</summary>
    [Parameter("player_disconnected")] public int PlayerDisconnected { get; init; }
}

/// <summary>Reports a match of a tournament.</summary>
/// <param name="pointsEarned">The points that the player has earned by the tournament's rules.</param>
public sealed class EndTournamentMatchRequest(string roomID, BattleResult result, int pointsEarned)
    : GameRequest<EndTournamentMatchData>("end_tournament_match"), IBattleReport
{
    [Parameter("room_id")] public string RoomID => roomID;
    [Parameter("match_res")] public int WinState => (int)result.WinState;
    [Parameter("battle_stats")] public BattleResult Result => result;
    [Parameter("points_earned")] public int PointsEarned => pointsEarned;
}

public sealed class EndTournamentMatchData : PlayerResponse
{
    [JsonPropertyName("rewards")] public BattleRewards Rewards { get; init; } = new();

    /// <summary>Of the player's whole clan in this tournament.</summary>
    [JsonPropertyName("clan_total_score")] public long ClanTotalScore { get; init; }
}

public sealed class EndPVPMatchData : PlayerResponse
{
    /// <summary>False when the match changed nothing about the player.</summary>
    [JsonPropertyName("data_updated")] public bool DataUpdated { get; init; }
    [JsonPropertyName("rewards")] public BattleRewards Rewards { get; init; } = new();
    [JsonPropertyName("player_stats")] public PlayerStatistics? PlayerStats { get; init; }
    [JsonPropertyName("unlock_background")] public PlayerBackground? UnlockBackground { get; init; }

    public override void Apply(PlayerData player, GameData data)
    {
        if (!DataUpdated)
            return;
        if (PlayerStats != null)
            player.PlayerStats.Stats = PlayerStats;
        if (UnlockBackground != null)
            player.Backgrounds.Put(UnlockBackground);
        base.Apply(player, data);
    }
}

/// <summary>Pushed when the server has corrected the rewards of a finished match.</summary>
public sealed class MatchCorrectedEvent : PlayerResponse
{
    public const string Name = "MATCH_CORRECTED";

    [JsonPropertyName("quests"), UpdatesPlayer] public PlayerQuest[] Quests { get; init; } = [];
    [JsonPropertyName("daily_quests"), UpdatesPlayer] public PlayerDailyQuest[] DailyQuests { get; init; } = [];
    [JsonPropertyName("achievements"), UpdatesPlayer] public PlayerAchievement[] Achievements { get; init; } = [];
    [JsonPropertyName("player_stats"), UpdatesPlayer] public PlayerStatisticsContainer? PlayerStats { get; init; }
    [JsonPropertyName("season_pass_progression"), UpdatesPlayer] public PlayerSeasonPassProgression? SeasonPassProgression { get; init; }
}

/// <summary>The rewards of a battle.</summary>
public class BattleRewards : RewardResponseData
{
    [JsonPropertyName("soft_currency")] public long SoftCurrency { get; set; }

    /// <summary>By how much a lucky hour has multiplied <see cref="SoftCurrency"/>.</summary>
    [JsonPropertyName("lucky_hour_multiplier")] public int LuckyHourMultiplier { get; set; } = 1;

    /// <summary>The change of the rating.</summary>
    [JsonPropertyName("pvp_rating")] public long PVPRating { get; set; }

    /// <summary>In a tournament.</summary>
    [JsonPropertyName("points_earned")] public long PointsEarned { get; set; }
}
