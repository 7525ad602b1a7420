namespace Quenvar.Lirra.Data;

// The one rule for days, weeks and lucky hours, shared by game and server. All times are UTC.
public sealed partial class GameData
{
    /// <summary>When the daily limits last began anew.</summary>
    public DateTime GetDayStart(DateTime now) => now.AddHours(-GameConfig.LimitResetTime).Date.AddHours(GameConfig.LimitResetTime);

    public DateTime GetNextDayStart(DateTime now) => GetDayStart(now).AddDays(1);

    /// <summary>Weeks begin with the start of Monday.</summary>
    public DateTime GetWeekStart(DateTime now)
    {
        var today = GetDayStart(now);
        return today.AddDays(-((today.DayOfWeek - DayOfWeek.Monday + 7) % 7));
    }

    /// <summary>The highest multiplier of the lucky hours of a type that run now; 1 without one.</summary>
    /// <param name="npc">For the types that concern one NPC.</param>
    public int GetLuckyMultiplier(LuckyHourType type, DateTime now, NPC? npc = null) => LuckyHourDataArray
        .Where(hour => hour.IsActive && hour.LuckyHourType == type && hour.StartDate <= now && now < hour.EndDate)
        .Where(hour => npc == null || hour.IsNPCMatched(npc))
        .Select(hour => hour.Multiplier).Append(1).Max();
}
