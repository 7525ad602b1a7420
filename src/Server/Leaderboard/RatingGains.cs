namespace Quenvar.Lirra.Server;

/// <summary>By how much one person's rating changed on each of the last days. Stored under the player id.</summary>
[Stored("rating_gains")]
sealed class RatingGains
{
    /// <summary>The length in days of each interval for which there is a board.</summary>
    public static readonly IReadOnlyDictionary<string, int> Windows = new Dictionary<string, int>
    {
        [GetGlobalLeaderboard.Daily] = 1, [GetGlobalLeaderboard.Weekly] = 7, [GetGlobalLeaderboard.Monthly] = 30,
    };

    /// <summary>
    /// Has a group for each window and each day on which the stored gains still count. So the boards move on at midnight without
    /// any document being touched.
    /// </summary>
    public static readonly DocumentIndex<RatingGains, NoData> ByWindow = new(gains =>
        from days in Windows.Values
        from later in Enumerable.Range(0, days)
        let day = gains.Days.Keys.LastOrDefault().AddDays(later)
        let sum = gains.GetSum(day, days)
        where sum > 0
        select new IndexEntry<NoData>(new()) { Group = GetGroup(day, days), Score = sum, TieBreak = gains.Level });

    [JsonPropertyName("days")] public SortedDictionary<DateTime, long> Days { get; init; } = [];

    /// <summary>The player's level, which decides between equal gains.</summary>
    [JsonPropertyName("level")] public int Level { get; set; }

    public static string GetGroup(DateTime day, int days) => $"{DateOnly.FromDateTime(day).DayNumber}/{days}";

    public void Add(DateTime changedDay, long change, DateTime today)
    {
        Days[changedDay] = Days.GetValueOrDefault(changedDay) + change;
        foreach (var day in Days.Keys.Where(day => day <= today.AddDays(-Windows.Values.Max())).ToList())
            Days.Remove(day);
    }

    /// <summary>The net change of a day and those before it.</summary>
    public long GetSum(DateTime lastDay, int days) =>
        Days.Where(gain => gain.Key <= lastDay && (lastDay - gain.Key).Days < days).Sum(gain => gain.Value);
}
