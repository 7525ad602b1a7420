/*
 * Keeps the running totals of a player as JSON data and advances those that one fight affects.
 * CountFight raises the win total, the streak and one of three weapon counters, and TotalFights is
 * added up from those counters on each read. The remaining values are plain storage that
 * CountFight leaves alone.
 */
namespace Quenvar.Lirra.Data;

/// <summary>The statistics of a player since registration.</summary>
public sealed class PlayerStatistics
{
    [JsonPropertyName("games_won")] public int GamesWon { get; set; }
    [JsonPropertyName("flawless")] public int Flawless { get; set; }
    [JsonPropertyName("close_call")] public int CloseCall { get; set; }
    [JsonPropertyName("pvp_rating_high"), Highest] public int PvpRatingHigh { get; set; }
    [JsonPropertyName("cards_found")] public int CardsFound { get; set; }
    [JsonPropertyName("lifetime_equipment_count")] public int EquipmentFound { get; set; }
    [JsonPropertyName("total_donations")] public int TotalDonations { get; set; }
    [JsonPropertyName("damage_done_high"), Highest] public int DamageDoneHigh { get; set; }
    [JsonPropertyName("damage_avoided_high"), Highest] public int DamageAvoidedHigh { get; set; }
    [JsonPropertyName("sword_shield_fights")] public int SwordShieldFights { get; set; }
    [JsonPropertyName("long_sword_fights")] public int LongSwordFights { get; set; }
    [JsonPropertyName("great_weapon_fights")] public int GreatWeaponFights { get; set; }
    [JsonPropertyName("total_ai_matches")] public int TotalAIMatches { get; set; }
    [JsonPropertyName("current_consecutive_wins")] public int ConsecutiveWin { get; set; }

    /// <summary>
    /// Derived on each read and kept out of the JSON, so it cannot drift from the three counters:
    /// 3, 2 and 1 fights give 6. Lost fights are included.
    /// </summary>
    [JsonIgnore] public int TotalFights => SwordShieldFights + LongSwordFights + GreatWeaponFights;

    /// <summary>
    /// Call once per fight, since nothing here recognises a repeat. A weapon that is neither of the
    /// two named ones counts as a great weapon, so a newly added kind would land there too.
    /// </summary>
    public void CountFight(WeaponType weapon, bool isWin)
    {
        GamesWon += isWin ? 1 : 0;
        // A loss sets the streak back to zero: win, win, loss, win gives 1, 2, 0, 1.
        ConsecutiveWin = isWin ? ConsecutiveWin + 1 : 0;
        if (weapon == WeaponType.SwordAndShield)
            SwordShieldFights++;
        else if (weapon == WeaponType.LongSword)
            LongSwordFights++;
        else
            GreatWeaponFights++;
    }
}

public sealed class PlayerStatisticsContainer
{
    [JsonPropertyName("stats")] public PlayerStatistics Stats { get; set; } = new();
}
