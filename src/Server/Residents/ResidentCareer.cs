namespace Quenvar.Lirra.Server;

/// <summary>A resident's level, rating and career figures: those that fit his level at first, and what each day adds.</summary>
static class ResidentCareer
{
    /// <summary>They rise slowly, and by one level only, since their ratings stay where they are.</summary>
    const int MaxFightsPerDay = 6, XPPerFight = 15;

    public static void Begin(Resident resident, PlayerData player, GameData data)
    {
        var stats = player.PlayerStats.Stats;
        var level = resident.Level;
        var chance = resident.GetChance("career");
        var fights = About(level * 6 + level * level / 2.0);
        foreach (var weapon in WeaponType.Members!)
            AddFights(stats, weapon, weapon == resident.Weapon ? fights : chance.Next(fights / 4), chance);
        var health = data.GetCharacterHp(level);
        stats.DamageDoneHigh = About(2.5 * health);
        stats.DamageAvoidedHigh = About(1.2 * health);
        var rank = player.User.GetPVPRank(data)?.Rank;
        stats.CardsFound = Math.Max(player.Cards.Count, About(0.8 * data.Cards.Count(card => card.UnlockRank <= rank)));
        stats.EquipmentFound = player.Equipments.Count + About(level * 5);
        stats.TotalDonations = resident.ClanID == "" ? 0 : About(resident.Donates * level * 2);
        stats.PvpRatingHigh = resident.UsualRating + chance.Next(20, 120);

        int About(double figure) => (int)(figure * (0.85 + 0.3 * chance.NextDouble()));
    }

    /// <summary>Adds the days after <paramref name="from"/>. The result does not depend on how many steps lead to a day.</summary>
    public static void Advance(Resident resident, PlayerData player, GameData data, DateTime from, DateTime to)
    {
        var stats = player.PlayerStats.Stats;
        var maxXP = data.GetMinimumXPRequireToLevelUp(resident.Level + 1);
        for (var day = from; day <= to; day = day.AddDays(1))
        {
            var chance = resident.GetChance("fights", DateOnly.FromDateTime(day).DayNumber);
            var fights = day == from ? 0 : chance.Next(1, MaxFightsPerDay + 1);
            AddFights(stats, resident.Weapon, fights, chance);
            player.User.XP = Math.Min(player.User.XP + fights * XPPerFight, maxXP);
            player.User.PVPRating = resident.GetRating(day);
            stats.PvpRatingHigh = (int)Math.Max(stats.PvpRatingHigh, player.User.PVPRating);
        }
        SetLevel(data.GetPlayerLevelByXP(player.User.XP)!.PlayerLevel, player, data);
    }

    /// <summary>His equipment follows his level, also down: earlier versions let residents rise without end.</summary>
    static void SetLevel(int level, PlayerData player, GameData data)
    {
        var gained = level - player.User.Level;
        if (gained == 0)
            return;
        player.User.Level = level;
        foreach (var piece in player.Equipments)
        {
            var kind = piece.GetGameData(data)!;
            var row = data.GetEquipmentLevelByLevelAndRarity(kind.Rarity, Math.Max(1, piece.Level + gained), fallbackToMaxLevel: true)!;
            var least = kind.GetStatRange(row).Min;
            (piece.Level, piece.XP) = ((int)row.Level, row.XPRequired);
            // A new level never lowers them.
            piece.Stats = gained > 0 ? Math.Max(piece.Stats, least) : least;
        }
    }

    static void AddFights(PlayerStatistics stats, WeaponType weapon, int count, Random chance)
    {
        for (var fight = 0; fight < count; fight++)
        {
            var isWin = chance.NextDouble() < 0.55;
            stats.CountFight(weapon, isWin);
            stats.Flawless += isWin && chance.NextDouble() < 0.08 ? 1 : 0;
            stats.CloseCall += isWin && chance.NextDouble() < 0.15 ? 1 : 0;
        }
    }
}
